// Trades for an account as a busy client does: places orders near the market, changes some and cancels others. For
// tests that need a full order book or a day's traffic.
#pragma once

#include <QTimer>

#include <random>

class PracticeMarket;
struct Account;

class BusyClient {
 public:
  explicit BusyClient(PracticeMarket& market);

  // Begins to place, change and cancel orders: `actions` in all.
  void start(Account& account, int actions, double perSecond);
  void stop() { acting_.stop(); }
  bool isRunning() const { return acting_.isActive(); }

 private:
  void act();
  void placeOrder();
  int upTo(int most) { return std::uniform_int_distribution<int>(1, most)(random_); }

  PracticeMarket& market_;
  Account* account_ = nullptr;
  int actionsLeft_ = 0;
  std::mt19937 random_{7};
  QTimer acting_;
};
