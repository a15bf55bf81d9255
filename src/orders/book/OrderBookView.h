// What the user does to their orders from any book: by its buttons, its keys, its menu and the buttons in its rows.
//
// They are asked first where they want to be, and what they have confirmed is what is sent, whatever has come in
// meanwhile.
#pragma once

#include "orders/book/ActionLock.h"
#include "orders/book/OrderBookCore.h"
#include "orders/change/Dialogs.h"
#include "shell/requests/WatchedRequests.h"

class OrderBookView : public OrderBookCore {
  Q_OBJECT

 public:
  void OnApiReply(const CApiReplyData& reply) override;

  // These act on what is selected.
  void ShowOrderDetail();
  void ReleaseOrders();
  void CancelOrders();
  void ModifyOrderPrice() { ModifyOrder(OrderChange::Price); }
  void HideOrders();

  // As isAllowed. Tells the user when it is only their rights to a split order that stand in the way.
  static bool isOpenTo(const COrders& order, bool COrders::*action);

 protected:
  explicit OrderBookView(BookDescription description);

  // Those that every book has, in the order of their buttons.
  std::vector<Action> commonActions();

  virtual void SetUpColumns() = 0;  // for the user's level
  virtual void CopyOrder(const COrders& order) = 0;
  // A copy leaves with the next key: it is also in doubt when the user's own new order has just moved the rows.
  bool isSureToCopy() const;
  // To the hidden tab, or back from it. False when the link is down.
  virtual bool sendHide(const std::vector<COrders*>& orders, bool hidden) = 0;
  virtual void CancelOneOrder(COrders& order);

  // As isOpenTo, for what a key has asked for: the order may have ended since the user looked, and its row says so.
  bool isOpenToKey(const COrders& order, bool COrders::*action) const;
  void ModifyOrderToPrice(COrders& order, double price);
  void StepQuantity(bool up);  // of the selected order, by one lot

  // Nothing to send: the same order was acted on only just now.
  bool sendChange(const std::optional<QString>& request);
  // For what ends an order or lets it go: while that has no answer, the server would refuse it the second time.
  bool sendOnce(const std::optional<QString>& request) {
    return request && !changes_.isWaitingFor(*request) && sendChange(request);
  }
  void showRefusal(int heading, const CApiReplyData& reply) const;
  // All of the zone: no push tells what the user has noted.
  void rebuildBooks() const;

  void OnLanguageChanged() override;

  const CAccountType* const account_;  // null: the client has none to trade with here
  int userLevel_;

 private:
  void OnGridClick(COrders& order, int column) override;

  void requestOrders();
  void OnNoted();
  bool change(COrders& order, OrderChange change);  // in its dialog: true when that was sent
  void ModifyOrder(OrderChange::What first);
  void ModifyBySpread(bool up);
  void StepOrderPrice(COrders& order, bool up);
  bool isStepTooEarly(const COrders& order);
  void sayAt(const COrders& order, int text) const;

  ActionLock lock_;
  std::pair<QString, double> lastPrice_;  // that was asked for, and of which order
  WatchedRequests changes_{*this, RequestSubject::OrderChange};
};
