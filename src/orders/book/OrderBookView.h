// If the options say so, the user confirms an action first. What they have confirmed is what is sent, whatever has
// changed since.
#pragma once

#include "orders/book/ActionLock.h"
#include "orders/book/OrderBookCore.h"
#include "orders/change/Dialogs.h"
#include "shell/requests/WatchedRequests.h"

class OrderBookView : public OrderBookCore {
  Q_OBJECT

 public:
  // These act on the selected orders.
  void ShowOrderDetail();
  void ReleaseOrders();
  void CancelOrders();
  void ModifyOrderPrice() { ModifyOrder(OrderChange::Price); }
  void HideOrders();

  // Like isAllowed. If only the rules for split orders forbid the action, the user is told.
  static bool isOpenTo(const COrders& order, bool COrders::*action);

 protected:
  explicit OrderBookView(BookDescription description);

  // The actions that every book has, in the order of their buttons.
  std::vector<Action> commonActions();

  virtual void SetUpColumns() = 0;  // for the user's level
  // Moves the orders to the hidden tab, or back from it.
  virtual void hide(const std::vector<COrders*>& orders, bool hidden) = 0;
  virtual void CancelOneOrder(COrders& order);

  // Like isOpenTo, for a key. If the order has ended meanwhile, a tip at its row says so; or else that the user's new
  // order, which the key may be for, has not come yet.
  bool isOpenToKey(const COrders& order, bool COrders::*action) const;
  bool asksBeforeChange() const;  // the dialog comes before a change of the selected order is sent
  void ModifyOrderToPrice(COrders& order, double price);
  void StepQuantity(bool up);  // of the selected order, by one lot

  // Sends the request, if there is one: see ChangeRequests.h.
  bool sendChange(const std::optional<QString>& request);
  // The same, but not while an equal request has no answer: the server would refuse the second.
  bool sendOnce(const std::optional<QString>& request) {
    return request && !changes_.isWaitingFor(*request) && sendChange(request);
  }
  // Rebuilds all order books of the zone, since no push tells that the user has noted an order.
  void rebuildBooks() const;

  void OnLanguageChanged() override;

  const CAccountType* const account_;  // null when the user has none in this zone
  int userLevel_;

 private:
  void OnGridClick(COrders& order, int column) override;

  void CopyOrder(const COrders& order);
  void requestOrders();
  void OnNoted();
  bool change(COrders& order, OrderChange change);  // opens the dialog; true when the change was sent
  void ModifyOrder(OrderChange::What first);
  void ModifyBySpread(bool up);
  void StepOrderPrice(COrders& order, bool up);
  bool isStepTooEarly(const COrders& order);
  void sayAt(const COrders& order, int text) const;

  ActionLock lock_;
  WatchedRequests changes_{*this, RequestSubject::OrderChange};
};
