#include "orders/book/OrderHotkeys.h"

#include "model/requests/OrderActions.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/frame/CMainFrame.h"

namespace {

COrderStorage& storedOrders() { return theApp().m_mainStorage.orders; }

// Order numbers count as numbers: 999 is older than 1000.
template <class Better>
COrders* pick(bool COrders::*isPossible, Better better) {
  COrders* best = nullptr;
  for (COrders* order : storedOrders().GetZoneOrders(theApp().GetZone()))
    if (order->isLinked() && order->*isPossible &&
        (!best || better(order->OrderNo.toLongLong(), best->OrderNo.toLongLong())))
      best = order;
  return best;
}
COrders* newest(bool COrders::*isPossible) { return pick(isPossible, std::greater<qint64>()); }
COrders* oldest(bool COrders::*isPossible) { return pick(isPossible, std::less<qint64>()); }

// Whether an order that was split is cancelled and released as one.
bool isGroupAllowed(const QString& accountId) {
  const CAccount* account = theApp().m_mainStorage.accounts.GetAccount(accountId);
  return theApp().m_mainStorage.system.CheckHvFlags2(account && account->IsAccountNature4, theApp().m_nUserLevel);
}
bool isWholeGroup(const COrders& order) {
  return order.IsGroupSummary && theApp().GetZone().isHongKong() && isGroupAllowed(order.AccountID);
}

bool cancelsInOrderBook() { return theApp().GetZone().isHongKong() && theApp().m_nUserLevel == 2; }

}  // namespace

OrderHotkeys::OrderHotkeys(CHalvexClientApp& app, std::unique_ptr<OrderBookActions> books)
    : changes_(app.mainFrame(), MoneySubject::OrderChange), books_(std::move(books)) {
  Hotkeys& keys = app.m_hotkeys;
  keys.add("MODIFYLASTORDERPRICE", [this] { modifyNewest(OrderBookActions::Price); });
  keys.add("MODIFYLASTORDERQTY", [this] { modifyNewest(OrderBookActions::Quantity); });
  keys.add("CANCELLASTORDER", [this] { cancelNewest(); });
  keys.add("CANCELFIRSTORDER", [this] { cancelOldest(); });
  keys.add("RELEASELASTORDER", [this] { releaseNewest(); });
  keys.add("CANCELALLORDERS", [this] { cancelMany(All); });
  keys.add("CANCELALLBUYORDERS", [this] { cancelMany(Buying); });
  keys.add("CANCELALLSELLORDERS", [this] { cancelMany(Selling); });
  // What is selected in the order book that was active last
  keys.add("CANCEL", cancelsInOrderBook, [this] { books_->invokeShortCutKey(QStringLiteral("CANCEL")); });
}

void OrderHotkeys::modifyNewest(OrderBookActions::Change change) {
  if (COrders* order = newest(&COrders::CanModify)) books_->change(change, *order);
}

void OrderHotkeys::cancelNewest() { cancel(newest(&COrders::CanCancel)); }
void OrderHotkeys::cancelOldest() { cancel(oldest(&COrders::CanCancel)); }

void OrderHotkeys::cancel(COrders* order) {
  if (!order) return;
  if (theApp().m_mainStorage.options.current().confirmCancel) return books_->change(OrderBookActions::Cancel, *order);
  const bool wholeGroup = isWholeGroup(*order);
  const auto request = wholeGroup ? theApp().MakeGroupOrderActionRequest(order->OrderNo, true, 0, 0)
                                  : theApp().MakeOrderActionRequest(order->OrderNo, true, {}, 0, 0);
  if (request) changes_.send(*request);
}

void OrderHotkeys::releaseNewest() {
  const COrders* order = newest(&COrders::CanRelease);
  if (!order) return;
  const bool wholeGroup = isWholeGroup(*order);
  if (theApp().m_mainStorage.options.current().confirmRelease &&
      !CMessageDlg::Ask(Text::ReleaseOrder, Text::ConfirmReleaseOneOrder))
    return;
  // While the user was asked, the order may have gone.
  if (!order->isLinked() || !order->CanRelease) return;
  changes_.send(wholeGroup ? BuildOrdersHeldToNewSingleGroup(order->OrderNo)
                           : BuildOrdersHeldToNewMultiple({order->OrderNo}));
}

void OrderHotkeys::cancelMany(Which which) {
  const bool groupsAllowed = isGroupAllowed(theApp().GetUserID());
  QStringList numbers;
  for (const COrders* order : storedOrders().GetZoneOrders(theApp().GetZone())) {
    if (!order->isLinked() || !order->CanCancel || (which != All && order->IsBuy != (which == Buying))) continue;
    const CombinedOrder* group = order->IsGroupSummary ? storedOrders().GetOrderGroup(order->OrderNo) : nullptr;
    if (!group || !groupsAllowed) {
      numbers << order->OrderNo;
      continue;
    }
    for (const COrders* child : group->Children)
      if (child->isLinked() && child->CanCancel) numbers << child->OrderNo;
  }
  if (numbers.isEmpty()) return;
  constexpr int questions[] = {Text::ConfirmCancelAll, Text::ConfirmCancelAllBuys, Text::ConfirmCancelAllSells};
  if (theApp().m_mainStorage.options.current().confirmCancel &&
      !CMessageDlg::Ask(Text::RequestCancel, questions[which]))
    return;
  changes_.send(BuildOrdersBulkCancelRequest(ListOrderNos(numbers), TraderSkill{theApp().m_nUserLevel}.letter()));
}
