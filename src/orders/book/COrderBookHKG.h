// The order book of Hong Kong. COrderBookHKG.cpp has the window, …Actions.cpp what only this book does to orders.
#pragma once

#include <map>

#include "orders/book/OrderAttention.h"
#include "orders/book/OrderBookView.h"

class CButtonToolTip;
class FillSummary;

class COrderBookHKG : public OrderBookView {
  Q_OBJECT

 public:
  COrderBookHKG();

  void OnApiReply(const CApiReplyData& reply) override;

 protected:
  void UpdateActionButtons() override;
  void listChanged() override;
  qintptr onMessage(platform::Message& message) override;

  QStringList GetLayoutFields() const override;
  void RestoreLayoutFields(const QStringList& fields) override;

 private:
  // The window
  void SetUpColumns() override;
  void SetUpActions();
  void OnToggleButtons();
  void showButtons(bool shown);
  void OnFilter();

  // Actions
  void hide(const std::vector<COrders*>& orders, bool hidden) override { hideOrders(orders, hidden); }
  void CancelOneOrder(COrders& order) override;
  void onAlgoCancelled(const CApiReplyData& reply);
  void OnAlgo();
  void OnModifyAlgo();
  void modifyToBest(bool bid);
  void onBestPrice(const CApiReplyData& reply);

  FillSummary* fillSummary_;
  CButtonToolTip* toggle_;
  bool buttonsShown_ = false;

  QSet<QString> cancelsAfterAlgo_;  // numbers of the orders to cancel as soon as their condition is cancelled

  // The orders to move to the best price as soon as the server has told it, by number. The key pressed last for an
  // order decides between bid and ask. An order whose price has been changed meanwhile stays as it is.
  struct BestPrice {
    qintptr tag;
    bool bid;
    double priceBefore;
    int press;  // Application::presses() at the key: when there are more by now, the user has gone on
  };
  void changeToBest(const QString& orderNo, const BestPrice& best, double price);
  // Static, since the window may be closed while this dialog is open.
  static void tellUnchanged(const std::map<QString, BestPrice>& unchanged);
  std::map<QString, BestPrice> bestPrices_;
  platform::Timer patience_;
  qintptr lastTag_ = 0;
};
