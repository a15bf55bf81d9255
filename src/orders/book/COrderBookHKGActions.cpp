// What the user does to his orders from the book: by its buttons, its keys, its menu and the buttons in its rows.
#include <cmath>

#include "model/requests/AlgoRequests.h"
#include "model/requests/OrderActions.h"
#include "model/requests/PadRequests.h"
#include "orders/book/COrderBookHKG.h"
#include "orders/book/OrderAttention.h"
#include "orders/change/OrderLookups.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/CurrentOptions.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CMessageDlg.h"

namespace {

// Those that are still there and still allow it: the user may have been asked in between.
void keepPossible(std::vector<COrders*>& orders, bool COrders::*isPossible) {
  std::erase_if(orders, [=](const COrders* order) { return !order->isLinked() || !(order->*isPossible); });
}

// It stands for all the orders that a big one was split into.
bool isWhole(const COrders& order) { return order.IsGroupSummary || (order.IsCombinedMember && !order.IsGroupChild); }

// Tells the user, too.
bool isHeldByAlgo(const COrders& order) {
  if (theApp().m_bAllowAlgoModify || !order.GetActiveAlgo()) return false;
  CAlertDlg::Show(Text::AlgoRunningNoModify);
  return true;
}

}  // namespace

void COrderBookHKG::OnDetails() {
  if (const COrders* order = GetSelectedOrder()) theApp().OpenOrderDetail(zoomType(), *order);
}

void COrderBookHKG::OnAverage() { showAverageFills(zoomType()); }

void COrderBookHKG::CopyOrder(const COrders* order) {
  if (order) theApp().OpenOrderFromOrderBook(*order);
}

void COrderBookHKG::OnHidden() {
  if (!hideOrders(selectedOrders(), shownTab() != COrders::HiddenTab, endsWholes_, *this))
    CAlertDlg::Show(kNothingSent);
}

void COrderBookHKG::OnRelease() {
  std::vector<COrders*> orders = selectedOrders();
  const bool several = orders.size() > 1;
  keepPossible(orders, &COrders::CanRelease);
  if (orders.empty()) return;
  if (currentOptions().confirmRelease &&
      !CMessageDlg::Ask(Text::ReleaseOrder,
                        several ? Text::ConfirmReleaseSelectedOrders : Text::ConfirmReleaseOneOrder))
    return;
  keepPossible(orders, &COrders::CanRelease);
  if (orders.empty()) return;
  const COrders& first = *orders.front();
  if (several)
    sendChange(BuildOrdersHeldToNewMultiple(numbersOf(orders)));
  else if (endsWholes_ && first.IsCombinedMember)
    sendChange(BuildOrdersHeldToNewSingleGroup(first.OrderNo));
  else
    sendChange(BuildOrdersHeldToNewSingle(first.OrderNo));
}

void COrderBookHKG::OnCancel() {
  std::vector<COrders*> orders = selectedOrders();
  if (orders.size() == 1) return CancelOneOrder(*orders.front());
  if (orders.empty() ||
      (currentOptions().confirmCancel && !CMessageDlg::Ask(Text::RequestCancel, Text::ConfirmCancelSelected)))
    return;
  keepPossible(orders, &COrders::CanCancel);
  if (!orders.empty() && !theApp().isConnected()) return CAlertDlg::Show(kNothingSent);  // once for all of them
  for (const COrders* order : orders)
    sendCancel(*order, order->IsGroupSummary && currentOptions().combineLargeOrder && endsWholes_);
}

void COrderBookHKG::CancelOneOrder(COrders& order) {
  if (const COrdersAlgo* algo = order.GetActiveAlgo()) {
    if (!theApp().m_bAllowAlgoModify) return CAlertDlg::Show(Text::AlgoExistsNoCancel);
    if (sendChange(BuildOrdersAlgoCancel(algo->OrderNo, algo->SeqNo))) cancelsAfterAlgo_ << algo->OrderNo;
    return;
  }
  const bool whole = endsWholes_ && isWhole(order);
  if (!whole && !order.CanCancel) return;
  if (currentOptions().confirmCancel)
    changeOrder(order, {.what = OrderChange::Cancel, .wholeGroup = whole});
  else
    sendCancel(order, whole);
}

void COrderBookHKG::sendCancel(const COrders& order, bool whole) {
  sendChange(whole ? theApp().MakeGroupOrderActionRequest(order.OrderNo, true, 0, 0)
                   : theApp().MakeOrderActionRequest(order.OrderNo, true, {}, 0, 0));
}

void COrderBookHKG::ModifyOrder(OrderChange::What first) {
  COrders* order = GetSelectedOrder();
  if (!order || isHeldByAlgo(*order)) return;
  const bool whole = changesWholes_ && isWhole(*order);
  if (whole ? first == OrderChange::Price : order->CanModify) changeOrder(*order, {.what = first, .wholeGroup = whole});
}

void COrderBookHKG::OnAlgo() {
  COrders* order = GetSelectedOrder();
  if (order && order->CanAddAlgo && !(changesWholes_ && isWhole(*order))) changeAlgo(*order);
}

void COrderBookHKG::OnModifyAlgo() {
  if (COrders* order = GetSelectedOrder(); order && order->CanModifyAutoAlgo) changeAutoAlgo(*order);
}

void COrderBookHKG::ModifyBySpread(bool up) {
  if (COrders* order = GetSelectedOrder()) StepOrderPriceWithSymbol(*order, symbolOf(*order), up);
}

void COrderBookHKG::StepOrderPriceWithSymbol(COrders& order, const CSymbol* symbol, bool up) {
  if (lock_.isLocked() || !symbol || !isPriceChangeable(order)) return;
  lock_.lock();
  if (isHeldByAlgo(order)) return lock_.release();
  ModifyOrderToPrice(order, up ? symbol->TickUp(order.Price, 1) : symbol->TickDown(order.Price, 1));
}

// The server's answer moves the price.
void COrderBookHKG::modifyToBest(bool bid) {
  const COrders* order = GetSelectedOrder();
  if (!order || !isPriceChangeable(*order) || order->GetActiveAlgo()) return;
  bestPrice_ = {bestPrice_.tag + 1, order->OrderNo, bid};
  if (!SendRequestWithContext(BuildMarketPriceQueryRequest(order->Symbol, order->Exchange), bestPrice_.tag))
    CAlertDlg::Show(kNothingSent);
}

void COrderBookHKG::ModifyOrderToPrice(COrders& order, double price) {
  const bool whole = changesWholes_ && isWhole(order);
  if (currentOptions().confirmPlace) {
    const bool sent = changeOrder(order, {.what = OrderChange::Price, .wholeGroup = whole, .price = price});
    return sent ? lock_.releaseLater() : lock_.release();
  }
  sendChange(whole ? theApp().MakeGroupOrderActionRequest(order.OrderNo, false, order.OrderQty, price)
                   : theApp().MakeOrderActionRequest(order.OrderNo, false, {}, order.OrderQty, price));
  lock_.releaseLater();
}

int COrderBookHKG::lotToStep() const {
  const COrders* order = GetSelectedOrder();
  return order && order->CanModify && !lock_.isLocked() ? lotSizeOf(*order) : 0;
}

void COrderBookHKG::IncreaseLot() {
  const int lot = lotToStep();
  if (!lot || !isQuantityIncreaseAllowed()) return;
  COrders& order = *GetSelectedOrder();
  modifyOrderToQuantity(order, std::floor(order.OrderQty) + lot);
}

void COrderBookHKG::DecreaseLot() {
  const int lot = lotToStep();
  if (!lot) return;
  COrders& order = *GetSelectedOrder();
  const double now = std::floor(order.OrderQty), less = now - lot;
  modifyOrderToQuantity(order, less > 0 && less >= order.CumQty ? less : now);
}

void COrderBookHKG::modifyOrderToQuantity(COrders& order, double quantity) {
  if (isHeldByAlgo(order)) return;
  const bool whole = changesWholes_ && order.IsGroupSummary;
  if (currentOptions().confirmPlace) {
    changeOrder(order, {.what = OrderChange::Quantity, .wholeGroup = whole, .quantity = quantity});
    return;
  }
  sendQuantity(order, quantity, whole);
  lock_.lock();
  lock_.releaseLater();
}

void COrderBookHKG::sendQuantity(const COrders& order, double quantity, bool whole) {
  const CombinedOrder* group = whole ? theApp().m_mainStorage.orders.GetOrderGroup(order.ROrderNo) : nullptr;
  if (!group) {
    sendChange(theApp().MakeOrderActionRequest(order.OrderNo, false, {}, quantity, order.Price));
    return;
  }
  const QString skill = TraderSkill{userLevel_}.letter();
  const auto plan = quantity > order.OrderQty ? group->PlanQtyIncrease(quantity) : group->PlanQtyReduction(quantity);
  for (const QtyPlanEntry& part : plan)
    if (!sendChange(part.newQuantity > 0 ? BuildOrdersRequestModify(part.OrderNo, skill, part.newQuantity, part.price)
                                         : BuildOrdersRequestCancel(part.OrderNo, skill)))
      return;
}
