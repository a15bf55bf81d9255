#include "orders/book/OrderBookView.h"

#include <cmath>

#include "controls/edit/SteppedNumber.h"
#include "model/requests/OrderActions.h"
#include "model/requests/Requests.h"
#include "model/routing/ReplyTable.h"
#include "orders/book/OrderAttention.h"
#include "orders/book/OrderColumns.h"
#include "orders/change/ChangeRequests.h"
#include "orders/change/OrderLookups.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/CurrentOptions.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/views/CChildFrame.h"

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

OrderBookView::OrderBookView(BookDescription description)
    : OrderBookCore(std::move(description)),
      account_(book_.zone.tradingAccount()),
      userLevel_(theApp().m_nUserLevel),
      lock_(book_.stepLock, [this](bool locked) { grid_->setActionsLocked(locked); }) {}

std::vector<OrderBookCore::Action> OrderBookView::commonActions() {
  const auto copySelected = [this] {
    if (const COrders* order = GetSelectedOrder()) CopyOrder(*order);
  };
  return {
      {"REFRESH", Text::RefreshButton, look::Icon::Refresh, [this] { requestOrders(); }},
      {"DETAIL", Text::DetailButton, look::Icon::Detail, [this] { ShowOrderDetail(); }},
      {"RELEASE", Text::ReleaseButton, look::Icon::Release, [this] { ReleaseOrders(); }},
      {"CANCEL", Text::CancelButton, look::Icon::Cancel, [this] { CancelOrders(); }},
      {"MODIFYPRICE", Text::ModifyButton, look::Icon::Modify, [this] { ModifyOrderPrice(); }},
      {"HIDDEN", Text::HiddenButton, look::Icon::Hide, [this] { HideOrders(); }},
      {"AVERAGE", Text::AvgPriceButton, look::Icon::Average, [this] { showAverageFills(book_.zone, zoomType()); }},
      {"NOTED", Text::NotedButton, look::Icon::Noted, [this] { OnNoted(); }},
      {"MODIFYQTY", 0, {}, [this] { ModifyOrder(OrderChange::Quantity); }},
      {"COPYORDER", 0, {}, copySelected},
      {"MODIFYINCSPD", 0, {}, [this] { ModifyBySpread(true); }},
      {"MODIFYDECSPD", 0, {}, [this] { ModifyBySpread(false); }},
      {"MODIFYDECLOT", 0, {}, [this] { DecreaseLot(); }},
      {"CHANGETAB", 0, {}, [this] { showNextTab(); }},
  };
}

void OrderBookView::OnGridClick(COrders& order, int column) {
  switch (column) {
    case OrderColumn::Copy:
      return CopyOrder(order);
    case OrderColumn::Cancel:
      return CancelOneOrder(order);
    case OrderColumn::PriceUp:
    case OrderColumn::PriceDown:
      return StepOrderPrice(order, column == OrderColumn::PriceUp);
  }
}

void OrderBookView::requestOrders() {
  if (account_) SendRequest(BuildOrdersListByAccountId(account_->AccountID, account_->AccountType, book_.zone));
}

void OrderBookView::OnApiReply(const CApiReplyData& reply) {
  if (reply.API == u"ORDERS_LISTBYACCOUNTID") return RebuildList();  // of a refused list, the shell tells
  if (!isRefusal(reply) || theApp().m_bSilentPadErrors) return;
  showRefusal(reply.API == u"ORDERS_REQUEST_CANCEL"   ? Text::CancelOrderTitle
              : reply.API == u"ORDERS_REQUEST_MODIFY" ? Text::ModifyOrderTitle
                                                      : Text::OrderBookTitle,
              reply);
}

void OrderBookView::showRefusal(int heading, const CApiReplyData& reply) {
  CAlertDlg alert;
  alert.m_nHeadingId = heading;
  alert.SetReply(reply.element);
  alert.DoModal();
}

void OrderBookView::ShowOrderDetail() {
  const COrders* order = GetSelectedOrder();
  if (!order) return;
  book_.zone.isGlobal() ? theApp().OpenOrderDetailGlobal(zoomType(), *order)
                        : theApp().OpenOrderDetail(zoomType(), *order);
}

void OrderBookView::HideOrders() {
  const std::vector<COrders*> orders = selectedOrders();
  if (!orders.empty() && !sendHide(orders, shownTab() != COrders::HiddenTab)) MoneyRequests::tellNothingWasSent();
}

void OrderBookView::OnNoted() {
  COrders* order = GetSelectedOrder();
  if (shownTab() == COrders::AlertTab && order && noteOrder(*order)) rebuildBooks();
}

void OrderBookView::rebuildBooks() const {
  for (const CChildFrame* frame : orderBooksOf(book_.zone).frames())
    if (auto* book = dynamic_cast<OrderBookCore*>(frame->GetActiveView())) book->RebuildList();
}

void OrderBookView::ReleaseOrders() {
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
  else if (book_.endsWholes && first.IsCombinedMember)
    sendChange(BuildOrdersHeldToNewSingleGroup(first.OrderNo));
  else
    sendChange(BuildOrdersHeldToNewSingle(first.OrderNo));
}

void OrderBookView::CancelOrders() {
  std::vector<COrders*> orders = selectedOrders();
  if (orders.size() == 1) return CancelOneOrder(*orders.front());
  if (orders.empty() ||
      (currentOptions().confirmCancel && !CMessageDlg::Ask(Text::RequestCancel, Text::ConfirmCancelSelected)))
    return;
  keepPossible(orders, &COrders::CanCancel);
  if (!orders.empty() && !theApp().isConnected()) return MoneyRequests::tellNothingWasSent();  // once for all of them
  for (const COrders* order : orders)
    sendChange(cancelRequest(*order, order->IsGroupSummary && currentOptions().combineLargeOrder && book_.endsWholes));
}

void OrderBookView::CancelOneOrder(COrders& order) {
  const bool whole = book_.endsWholes && isWhole(order);
  if (!whole && !order.CanCancel) return;
  if (currentOptions().confirmCancel)
    changeOrder(order, {.what = OrderChange::Cancel, .wholeGroup = whole});
  else
    sendChange(cancelRequest(order, whole));
}

bool OrderBookView::isChangedWhole(const COrders& order) const { return book_.changesWholes && isWhole(order); }

void OrderBookView::ModifyOrder(OrderChange::What first) {
  COrders* order = GetSelectedOrder();
  if (!order || isHeldByAlgo(*order)) return;
  const bool whole = isChangedWhole(*order);
  if (whole ? first == OrderChange::Price : order->CanModify) changeOrder(*order, {.what = first, .wholeGroup = whole});
}

void OrderBookView::ModifyBySpread(bool up) {
  if (COrders* order = GetSelectedOrder()) StepOrderPrice(*order, up);
}

void OrderBookView::StepOrderPrice(COrders& order, bool up) {
  const CSymbol* symbol = symbolOf(order);
  if (lock_.isLocked() || !symbol || !isPriceChangeable(order)) return;
  lock_.lock();
  if (isHeldByAlgo(order)) return lock_.release();
  ModifyOrderToPrice(order, steppedPrice(symbol, order.Price, up));
}

void OrderBookView::ModifyOrderToPrice(COrders& order, double price) {
  const bool whole = isChangedWhole(order);
  if (currentOptions().confirmPlace) {
    const bool sent = changeOrder(order, {.what = OrderChange::Price, .wholeGroup = whole, .price = price});
    return sent ? lock_.releaseLater() : lock_.release();
  }
  sendTerms(order, order.OrderQty, price, whole);
  lock_.releaseLater();
}

int OrderBookView::lotToStep() const {
  const COrders* order = GetSelectedOrder();
  return order && order->CanModify && !(book_.locksLotSteps && lock_.isLocked()) ? lotSizeOf(*order) : 0;
}

void OrderBookView::DecreaseLot() {
  const int lot = lotToStep();
  if (!lot) return;
  COrders& order = *GetSelectedOrder();
  const double now = std::floor(order.OrderQty), less = now - lot;
  modifyOrderToQuantity(order, less > 0 && less >= order.CumQty ? less : now);
}

void OrderBookView::modifyOrderToQuantity(COrders& order, double quantity) {
  if (isHeldByAlgo(order)) return;
  const bool whole = book_.changesWholes && order.IsGroupSummary;
  if (currentOptions().confirmPlace) {
    changeOrder(order, {.what = OrderChange::Quantity, .wholeGroup = whole, .quantity = quantity});
    return;
  }
  whole ? sendQuantityOfParts(order, quantity) : sendTerms(order, quantity, order.Price, false);
  if (!book_.locksLotSteps) return;
  lock_.lock();
  lock_.releaseLater();
}

// A change names whole shares: a step of the price must not round an order for a fraction up, nor down to nothing.
void OrderBookView::sendTerms(const COrders& order, double quantity, double price, bool whole) {
  if (quantity < 1 || quantity != std::floor(quantity)) return CAlertDlg::Show(Text::NotWholeLots);
  sendChange(modifyRequest(order, quantity, price, whole));
}

void OrderBookView::sendQuantityOfParts(const COrders& summary, double quantity) {
  const CombinedOrder* group = theApp().m_mainStorage.orders.GetOrderGroup(summary.ROrderNo);
  if (!group) return sendTerms(summary, quantity, summary.Price, false);
  const QString skill = traderLetter();
  const auto plan = quantity > summary.OrderQty ? group->PlanQtyIncrease(quantity) : group->PlanQtyReduction(quantity);
  for (const QtyPlanEntry& part : plan)
    if (!sendChange(part.newQuantity > 0 ? BuildOrdersRequestModify(part.OrderNo, skill, part.newQuantity, part.price)
                                         : BuildOrdersRequestCancel(part.OrderNo, skill)))
      return;
}
