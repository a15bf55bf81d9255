// The whole program with its order book open, and a user who works it with mouse and keyboard.
#pragma once

#include "orders/book/OrderBookView.h"
#include "program/Journey.h"
#include "support/MarketOrders.h"

class CFloatEdit;

class BookJourney : public JourneyFixture {
 protected:
  BookJourney();

  // Before `run`: what the server keeps for the user.
  void setSetting(const char* name, const char* value);
  // Logs on and does this, once the book is on the desktop.
  void run(const std::function<void()>& steps);
  // First of all, for another book than that of DEMO in Hong Kong.
  Zone zone = Zone::HongKong;
  QString logonId = QStringLiteral("DEMO"), pin = QStringLiteral("888888"), account = kDemoAccount;

  // At the market
  // Returns its number once the book knows that it is queued, or held.
  QString place(char side, const char* symbol, double quantity, double price, bool isHeld = false);
  void atMarket(const QString& number, const std::function<void(OrderDesk&, Order&)>& act);

  // What the user sees
  std::string shown() const;  // the numbers in the list, from top to bottom
  // Waits until the order's row reads so: "QUEUED 2,000 at 41.000".
  testing::AssertionResult reads(const QString& number, const char* row);
  testing::AssertionResult lists(const QStringList& numbers);
  testing::AssertionResult isTold(int textId);
  QPushButton* button(const char* word) const;
  static CFloatEdit* field(const QWidget& dialog, const char* name);

  // What the user does
  void clickCell(const QString& number, int column, Qt::KeyboardModifiers modifiers = {});
  void select(const QStringList& numbers);
  void clickButton(const char* word);
  void clickTab(const char* word);
  void press(Qt::Key key, Qt::KeyboardModifiers held = {}) { program->press(key, held); }
  void type(const char* keys) { program->type(keys); }
  static void pass(std::chrono::milliseconds time);
  // Until the program takes another action on the same order.
  static void rest();
  // Until the list has stood still for as long as it takes to see where its rows are.
  void look() const;

  std::unique_ptr<Program> program;
  OrderBookView* book = nullptr;
  CGridOrderBook* grid = nullptr;

 private:
  int rowOf(const QString& number) const;
  QString cell(int row, int column) const;
};
