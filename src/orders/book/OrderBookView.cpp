#include "orders/book/OrderBookView.h"

#include <QToolTip>

#include <cmath>

#include "controls/edit/SteppedNumber.h"
#include "look/Look.h"
#include "model/options/CurrentOptions.h"
#include "model/records/WholeOrder.h"
#include "model/requests/Requests.h"
#include "orders/book/LastOrder.h"
#include "orders/book/OrderAttention.h"
#include "orders/book/OrderColumns.h"
#include "orders/change/ChangeRequests.h"
#include "orders/change/OrderLookups.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/MissingData.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/frame/CMainFrame.h"
#include "shell/requests/RequestWatch.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/SpokenTip.h"
#include "trading/OrderOpeners.h"

namespace {

void keepAllowed(std::vector<COrders*>& orders, bool COrders::*isPossible) {
  std::erase_if(orders, [=](const COrders* order) { return !isAllowed(*order, isPossible); });
}

// The orders to name in the requests: for parts that can only be cancelled together, their whole.
std::vector<COrders*> cancelledBy(const std::vector<COrders*>& orders) {
  std::vector<COrders*> cancelled;
  for (COrders* order : orders) {
    COrders* target = isEndedAsOne(*order) ? &wholeOf(*order) : order;
    if (std::ranges::find(cancelled, target) == cancelled.end()) cancelled.push_back(target);
  }
  return cancelled;
}

// Says that the parts of a split order can only be changed one by one. Its row has no buttons for that, but keys still
// reach it.
void tellOfParts() { CAlertDlg::Show(Text::PartsChangedSingly); }

bool lacksRight(const COrders& order, bool COrders::*action) {
  return order.isLinked() && order.*action && !isWithinRights(order, action);
}

void keepWithinRights(std::vector<COrders*>& orders, bool COrders::*action) {
  if (std::erase_if(orders, [=](const COrders* order) { return lacksRight(*order, action); })) tellOfParts();
}

// True when a running condition forbids changes of the order. Tells the user.
bool isHeldByAlgo(const COrders& order) {
  if (theApp().m_bAllowAlgoModify || !order.GetActiveAlgo()) return false;
  CAlertDlg::Show(Text::AlgoRunningNoModify);
  return true;
}

}  // namespace

bool OrderBookView::isOpenTo(const COrders& order, bool COrders::*action) {
  if (lacksRight(order, action)) tellOfParts();
  return isAllowed(order, action);
}

bool OrderBookView::isOpenToKey(const COrders& order, bool COrders::*action) const {
  if (isOpenTo(order, action)) return true;
  if (lacksRight(order, action)) return false;
  const bool isForNewOrder = awaitsNewOrder() && isOrderOnItsWay(book_.zone);
  sayAt(order, isForNewOrder                   ? Text::LastOrderOnItsWay
               : action == &COrders::CanCancel ? Text::OrderNotCancellable
                                               : Text::OrderNoLongerAllows);
  return false;
}

OrderBookView::OrderBookView(BookDescription description)
    : OrderBookCore(std::move(description)),
      account_(book_.zone.tradingAccount()),
      userLevel_(theApp().m_nUserLevel),
      lock_(book_.stepLock, [this](bool locked) { grid_->setActionsLocked(locked); }) {
  if (account_)
    explainWhileEmpty(*grid_, "ORDERS_LISTBYACCOUNTID", account_->AccountID, account_->AccountType,
                      [this] { return textOf(isFiltered() ? Text::NoOrderPassesFilter : Text::NoRecords); });
}

std::vector<OrderBookCore::Action> OrderBookView::commonActions() {
  const auto copySelected = [this] {
    if (const COrders* order = GetSelectedOrder()) CopyOrder(*order);
  };
  return {
      {"REFRESH", Text::RefreshButton, look::Icon::Refresh, [this] { requestOrders(); }, false},
      {"DETAIL", Text::DetailButton, look::Icon::Detail, [this] { ShowOrderDetail(); }},
      {"RELEASE", Text::ReleaseButton, look::Icon::Release, [this] { ReleaseOrders(); }},
      {"CANCEL", Text::CancelOrderButton, look::Icon::Cancel, [this] { CancelOrders(); }},
      {"MODIFYPRICE", Text::ModifyButton, look::Icon::Modify, [this] { ModifyOrderPrice(); }, true, true},
      {"HIDDEN", Text::HiddenButton, look::Icon::Hide, [this] { HideOrders(); }},
      {"AVERAGE", Text::AvgPriceButton, look::Icon::Average, [this] { showAverageFills(book_.zone, zoomType()); },
       false},
      {"NOTED", Text::NotedButton, look::Icon::Noted, [this] { OnNoted(); }},
      {"MODIFYQTY", 0, {}, [this] { ModifyOrder(OrderChange::Quantity); }, true, true},
      {"COPYORDER", 0, {}, copySelected},
      {"MODIFYINCSPD", 0, {}, [this] { ModifyBySpread(true); }},
      {"MODIFYDECSPD", 0, {}, [this] { ModifyBySpread(false); }},
      {"MODIFYDECLOT", 0, {}, [this] { StepQuantity(false); }},
      {"CHANGETAB", 0, {}, [this] { showNextTab(); }, false},
  };
}

// The copy is uncertain right after an order has come or ended, too: the row may have moved, and the next key places
// the copy.
void OrderBookView::CopyOrder(const COrders& order) {
  orderOpeners().OpenOrderFromOrderBook(order, book_.zone, isChoiceCertain() && !hasListJustChanged());
}

// The user's level, which decides on the columns, may have come after the window was opened.
void OrderBookView::OnLanguageChanged() {
  if (userLevel_ != theApp().m_nUserLevel) {
    userLevel_ = theApp().m_nUserLevel;
    SetUpColumns();
    RestoreColumns();
  }
  OrderBookCore::OnLanguageChanged();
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

// The model asks, since it also notes when no answer comes: the empty list then says so.
void OrderBookView::requestOrders() {
  if (account_) theModel().Ask(BuildOrdersListByAccountId(account_->AccountID, account_->AccountType, book_.zone));
  grid_->viewport()->update();
}

void OrderBookView::ShowOrderDetail() {
  const COrders* order = GetSelectedOrder();
  if (!order) return;
  book_.zone.isGlobal() ? theApp().OpenOrderDetailGlobal(zoomType(), *order)
                        : theApp().OpenOrderDetail(zoomType(), *order);
}

void OrderBookView::HideOrders() {
  if (!isMeant(Text::HiddenButton)) return;
  std::vector<COrders*> orders = selectedOrders();
  if (std::erase_if(orders, [](const COrders* order) { return !isWithinRights(*order, &COrders::CanHide); }))
    tellOfParts();
  // Orders that still work are hidden only if none of the selected ones has ended.
  if (std::ranges::any_of(orders, &COrders::CanHide)) keepAllowed(orders, &COrders::CanHide);
  for (const COrders* order : orders) grid_->doNotHold(*order);
  if (!orders.empty()) hide(orders, shownTab() != COrders::HiddenTab);
}

void OrderBookView::OnNoted() {
  COrders* order = GetSelectedOrder();
  if (shownTab() != COrders::AlertTab || !order || !noteOrder(*order)) return;
  rebuildBooks();
  grid_->chooseFirstIfNone();
}

void OrderBookView::rebuildBooks() const {
  for (const CChildFrame* frame : orderBooksOf(book_.zone).frames())
    if (auto* book = dynamic_cast<OrderBookCore*>(frame->GetActiveView())) book->RebuildList();
}

void OrderBookView::ReleaseOrders() {
  std::vector<COrders*> orders = selectedOrders();
  if (orders.size() == 1 && !isOpenToKey(*orders.front(), &COrders::CanRelease)) return;
  const int question = orders.size() > 1 ? Text::ConfirmReleaseSelectedOrders : Text::ConfirmReleaseOneOrder;
  keepWithinRights(orders, &COrders::CanRelease);
  keepAllowed(orders, &COrders::CanRelease);
  // Stop orders that wait for their price are left out if any of the others is held.
  const bool areHeld = std::ranges::any_of(orders, isHeld);
  if (areHeld) std::erase_if(orders, std::not_fn(isHeld));
  if (orders.empty()) return;
  // Stop orders that wait for their price trade at once when released, so that is always confirmed. A second click on a
  // held stop order would do it: the first has made it wait for its price.
  const bool isAsked = currentOptions().confirmRelease || !areHeld || !isChoiceCertain();
  if (isAsked && !askAboutSelected([&] { return askToRelease(orders, question, isChoiceCertain()); })) return;
  keepConfirmed(orders, &COrders::CanRelease);
  if (areHeld) std::erase_if(orders, std::not_fn(isHeld));  // released meanwhile, by an earlier click
  if (!orders.empty()) sendOnce(releaseRequest(orders));
}

void OrderBookView::CancelOrders() {
  std::vector<COrders*> orders = selectedOrders();
  if (orders.size() == 1) return CancelOneOrder(*orders.front());
  keepWithinRights(orders, &COrders::CanCancel);
  if (orders.empty()) return;
  const auto canCancel = [](const COrders* order) { return isAllowed(*order, &COrders::CanCancel); };
  const auto count = std::ranges::count_if(orders, canCancel);
  if (count == 0) return sayAt(*orders.front(), Text::OrderNotCancellable);
  const int title = Text::RequestCancel, question = Text::ConfirmCancelSelected;
  const bool isAsked = currentOptions().confirmCancel && isChoiceCertain();
  if (!(isAsked ? CMessageDlg::Ask(title, question, kOrdersOutcomes.counting(count)) : isMeant(title, question)))
    return;
  keepConfirmed(orders, &COrders::CanCancel);
  // One alert, where each request would bring its own.
  if (!orders.empty() && !theApp().isConnected()) return WatchedRequests::tellNothingWasSent();
  for (const COrders* order : cancelledBy(orders)) sendOnce(cancelRequest(*order));
}

void OrderBookView::CancelOneOrder(COrders& order) {
  if (!isOpenToKey(order, &COrders::CanCancel)) return;
  // Without this tip, a user who presses again would believe that another order is being cancelled.
  if (theApp().mainFrame().requestWatch().isCancelling(order)) return sayAt(order, Text::OrderIsBeingCancelled);
  if (currentOptions().confirmCancel || !isChoiceCertain())
    change(order, {.what = OrderChange::Cancel});
  else
    sendOnce(cancelRequest(order));
}

bool OrderBookView::change(COrders& order, OrderChange change) {
  change.isChoiceCertain = isChoiceCertain();
  return askAboutSelected([&] { return changeOrder(order, change); });
}

void OrderBookView::ModifyOrder(OrderChange::What first) {
  COrders* order = GetSelectedOrder();
  if (order && !isHeldByAlgo(*order) && isOpenToKey(*order, &COrders::CanModify)) change(*order, {.what = first});
}

void OrderBookView::ModifyBySpread(bool up) {
  if (COrders* order = GetSelectedOrder()) StepOrderPrice(*order, up);
}

void OrderBookView::StepOrderPrice(COrders& order, bool up) {
  const CSymbol* symbol = symbolOf(order);
  if (!symbol) theModel().symbols.RequestSymbol(order.Symbol, order.Exchange);  // asks again
  if (lock_.isLockedFor(order.OrderNo)) return sayAt(order, Text::OrderIsChanging);
  if (!symbol) return;
  if (!isOpenToKey(order, &COrders::CanModify) || !isPriceChangeable(order) || isStepTooEarly(order)) return;
  lock_.lock(order.OrderNo);
  if (isHeldByAlgo(order)) return lock_.release();
  ModifyOrderToPrice(order, steppedPrice(symbol, order.Price, up));
}

bool OrderBookView::asksBeforeChange() const { return currentOptions().confirmPlace || !isChoiceCertain(); }

void OrderBookView::ModifyOrderToPrice(COrders& order, double price) {
  if (asksBeforeChange()) {
    const bool sent = change(order, {.what = OrderChange::Price, .price = price});
    return sent ? lock_.releaseLater() : lock_.release();
  }
  sendOnce(modifyRequest(order, {.price = price}));
  lock_.releaseLater();
}

// True while the list does not show the order's last change: a step would start from the old price. The user gets a tip
// and no dialog, since they may press the key again.
bool OrderBookView::isStepTooEarly(const COrders& order) {
  if (!isAboutToChange(order)) return false;
  sayAt(order, Text::OrderIsChanging);
  return true;
}

bool OrderBookView::sendChange(const std::optional<QString>& request) {
  if (!request || !changes_.send(*request)) return false;
  QToolTip::hideText();  // a tip about an earlier press is outdated
  return true;
}

void OrderBookView::sayAt(const COrders& order, int text) const {
  const QPoint row =
      grid_->visualRect(grid_->model()->index(grid_->rowOf(order), grid_->currentIndex().column())).center();
  // When the user may mean another order, the tip names the one that it is about.
  const bool isNamed = !isChoiceCertain() && text != Text::LastOrderOnItsWay;
  const QString name = isNamed ? orderAndPrice(order) + u'\n' : QString();
  showSpokenTip(grid_->viewport()->mapToGlobal(row), name + textOf(text), *grid_);
}

void OrderBookView::StepQuantity(bool up) {
  COrders* order = GetSelectedOrder();
  if (!order) return;
  if (book_.locksLotSteps && lock_.isLockedFor(order->OrderNo)) return sayAt(*order, Text::OrderIsChanging);
  if (!isOpenToKey(*order, &COrders::CanModify) || isStepTooEarly(*order)) return;
  const int lot = lotSizeOf(*order);
  if (!lot || isHeldByAlgo(*order)) return;
  const COrders& changed = isChangedAsOne(*order) ? wholeOf(*order) : *order;
  const double next = std::floor(changed.OrderQty) + (up ? lot : -lot);
  const double quantity = next > 0 && next >= changed.CumQty ? next : changed.OrderQty;
  if (asksBeforeChange()) {
    change(*order, {.what = OrderChange::Quantity, .quantity = quantity});
    return;
  }
  if (const QStringList requests = quantityRequests(*order, quantity); !requests.isEmpty()) changes_.send(requests);
  if (!book_.locksLotSteps) return;
  lock_.lock(order->OrderNo);
  lock_.releaseLater();
}
