#include "orders/book/OrderHotkeys.h"

#include <QApplication>
#include <QToolTip>

#include "look/Look.h"
#include "model/records/WholeOrder.h"
#include "orders/book/JustEnded.h"
#include "orders/book/OrderBookView.h"
#include "orders/change/ChangeRequests.h"
#include "platform/windows/FrameUse.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/frame/CMainFrame.h"
#include "shell/requests/RequestWatch.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"
#include "shell/views/CProcessorView.h"

namespace {

// Order numbers count as numbers: 999 is older than 1000.
qint64 numberOf(const COrders* order) { return order->OrderNo.toLongLong(); }

const std::vector<COrders*>& ordersOnScreen() {
  return theApp().m_mainStorage.orders.GetZoneOrders(theApp().GetZone());
}

const OptionValues& options() { return theApp().m_mainStorage.options.current(); }

std::vector<COrders*> ordersThat(bool COrders::*may) {
  std::vector<COrders*> orders = ordersOnScreen();
  std::erase_if(orders, [may](const COrders* order) { return !isAllowed(*order, may); });
  return orders;
}

// After a new connection, the latest and the oldest of those that have come are not those that the user means.
bool areOrdersThere() {
  if (!theApp().m_mainStorage.orders.isLoading()) return true;
  CAlertDlg::Show(Text::OrdersStillLoading);
  return false;
}

// Whoever has confirmed that an order ends means another by the next key, though the order book may not show it yet.
// Without a question, the same key may be an impatient second press.
// One that has just been filled is still the one that the hand was reaching for.
std::vector<COrders*> ordersLeftThat(bool COrders::*may) {
  std::vector<COrders*> orders = ordersOnScreen();
  std::erase_if(orders, [may](const COrders* order) { return !isAllowed(*order, may) && !hasJustEnded(*order); });
  if (!options().confirmCancel) return orders;
  const RequestWatch& sent = theApp().mainFrame().requestWatch();
  std::erase_if(orders, [&sent](const COrders* order) { return sent.isCancelling(*order); });
  return orders;
}

bool isFromHere(const COrders* order) { return theApp().mainFrame().requestWatch().mayHavePlaced(*order); }

// One of the user's own, if there is any: what another device or an automatic sale has placed a moment ago has a higher
// number.
COrders* lastOrder(bool COrders::*may) {
  std::vector<COrders*> orders = ordersLeftThat(may);
  // A stop order could be released as well, but nobody presses that key to sell before its price.
  if (may == &COrders::CanRelease) std::erase_if(orders, std::not_fn(isHeld));
  const bool areKnown = !theApp().mainFrame().requestWatch().isOrderOverdue();
  const auto last = std::ranges::max_element(
      orders, {}, [=](const COrders* order) { return std::pair(areKnown && isFromHere(order), numberOf(order)); });
  return last == orders.end() ? nullptr : *last;
}

COrders* firstOrder(bool COrders::*may) {
  const std::vector<COrders*> orders = ordersLeftThat(may);
  const auto first = std::ranges::min_element(orders, {}, numberOf);
  return first == orders.end() ? nullptr : *first;
}

// By another device or an automatic sale, a moment ago or since the user's own: they may mean the one before it.
bool isSurprising(const COrders& order) {
  if (isFromHere(&order)) return isBeforeOtherHalf(order);
  const auto then = platform::steadyNow() - GridView::kTimeToSee;
  const auto isOlderOwn = [&](const COrders* own) { return isFromHere(own) && numberOf(own) < numberOf(&order); };
  return theApp().m_mainStorage.orders.hasComeSince(then, order) || std::ranges::any_of(ordersOnScreen(), isOlderOwn);
}

bool isStillThere(const COrders& order) {
  if (!hasJustEnded(order)) return true;
  theApp().m_mainStorage.orders.forgetEnds();
  CAlertDlg::Show(Text::OrderHasEnded);
  return false;
}

// No answer has come to the user's last order: this may be the one before it.
bool isLast(const COrders& order) {
  if (!theApp().mainFrame().requestWatch().standsForLost(order)) return true;
  CAlertDlg::Show(Text::LastOrderUnanswered);
  return false;
}

bool isLastOnItsWay() { return theApp().mainFrame().requestWatch().isOrderOnItsWay(theApp().GetZone()); }

// Until it is in the list, the last one there is another.
bool isLastKnown() {
  if (!areOrdersThere()) return false;
  if (!isLastOnItsWay()) return true;
  tellLastOnItsWay();
  return false;
}

bool cancelsInOrderBook() { return theApp().GetZone().isHongKong() && theApp().m_nUserLevel == 2; }

OrderBookCore* bookIn(const CChildFrame* frame) {
  return frame ? dynamic_cast<OrderBookCore*>(frame->GetActiveView()) : nullptr;
}

// The one that was active last, unless the new order is not in its list, but selected in another.
OrderBookCore* bookInUse() {
  const CWindowPool& books = orderBooksOf(theApp().GetZone());
  OrderBookCore* active = bookIn(books.GetActiveWindow());
  if (!active || active->newOrder() != OrderChoice::NewOrder::Elsewhere) return active;
  for (const CChildFrame* frame : books.frames())
    if (OrderBookCore* book = bookIn(frame); book && book->newOrder() == OrderChoice::NewOrder::Selected) return book;
  return active;
}

// Who presses "Cancel" among these orders does not mean the one that is selected in the order book.
bool listsOtherOrders(const CChildFrame& frame) {
  using enum WindowKind;
  constexpr WindowKind kinds[] = {OrderBookAlert, AIOrdersController, AIOrdersDetailView, OrdersHistoryView};
  return std::ranges::count(kinds, frame.row().kind) > 0;
}

}  // namespace

OrderHotkeys::OrderHotkeys(CHalvexClientApp& app)
    : changes_(app.mainFrame(), RequestSubject::OrderChange),
      cancelLast_(app.mainFrame()),
      cancelFirst_(app.mainFrame()),
      releaseLast_(app.mainFrame()) {
  Hotkeys& keys = app.m_hotkeys;
  keys.add("MODIFYLASTORDERPRICE", [this] { modifyLast(OrderChange::Price); });
  keys.add("MODIFYLASTORDERQTY", [this] { modifyLast(OrderChange::Quantity); });
  keys.add("CANCELLASTORDER", [this] {
    COrders* order = isLastKnown() ? lastOrder(&COrders::CanCancel) : nullptr;
    if (order && isLast(*order)) cancel(cancelLast_, order);
  });
  keys.add("CANCELFIRSTORDER", [this] {
    if (areOrdersThere()) cancel(cancelFirst_, firstOrder(&COrders::CanCancel));
  });
  keys.add("RELEASELASTORDER", [this] { releaseLast(); });
  keys.add("CANCELALLORDERS", [this] { cancelMany(All); });
  keys.add("CANCELALLBUYORDERS", [this] { cancelMany(Buying); });
  keys.add("CANCELALLSELLORDERS", [this] { cancelMany(Selling); });
  keys.add("CANCEL", cancelsInOrderBook, [this] { cancelSelected(); });
}

void OrderHotkeys::modifyLast(OrderChange::What what) {
  if (!isLastKnown()) return;
  COrders* order = lastOrder(&COrders::CanModify);
  if (order && isLast(*order) && isStillThere(*order)) changeOrder(*order, {.what = what});
}

OrderHotkeys::OneOrderKey::OneOrderKey(CApiProcessor& hearer) : changes_(hearer, RequestSubject::OrderChange) {
  changes_.onChange = [this] { answeredAt_ = platform::steadyNow(); };
}

bool OrderHotkeys::OneOrderKey::mayMean(const COrders& order) const {
  const bool isSeen = !changes_.isWaiting() && platform::steadyNow() - answeredAt_ > GridView::kTimeToSee;
  return isSeen || numberOf(&order) > newest_;
}

void OrderHotkeys::OneOrderKey::send(const QString& request) {
  if (changes_.send(request)) newest_ = numberOf(*std::ranges::max_element(ordersOnScreen(), {}, numberOf));
}

// Whoever has been told of it, and presses the key again, means it.
bool OrderHotkeys::isExpected(const COrders& order) {
  if (!isSurprising(order) || std::exchange(told_, &order) == &order) return true;
  CAlertDlg::Show(Text::OrderFromElsewhere);
  return false;
}

// Whoever goes through their orders with it would believe that this one is done, too. No box: they may press on.
bool OrderHotkeys::mayMean(const OneOrderKey& key, const COrders& order) {
  if (key.mayMean(order)) {
    QToolTip::hideText();  // what it says of an earlier press is no longer so
    return true;
  }
  QWidget* keyboard = QApplication::focusWidget() ? QApplication::focusWidget() : &theApp().mainFrame();
  QToolTip::showText(keyboard->mapToGlobal(QPoint(0, std::min(keyboard->height(), 2 * look::kDialogField))),
                     look::plainTip(textOf(Text::OrderBeforeUnderWay)), keyboard);
  return false;
}

void OrderHotkeys::cancel(OneOrderKey& key, COrders* order) {
  if (!order || !isStillThere(*order)) return;
  if (options().confirmCancel) {
    changeOrder(*order, {.what = OrderChange::Cancel});
  } else if (isExpected(*order) && mayMean(key, *order)) {
    if (const auto request = cancelRequest(*order)) key.send(*request);
  }
}

// From any window: in the order book, unless the window shows an order itself.
void OrderHotkeys::cancelSelected() {
  const auto* frame = qobject_cast<CChildFrame*>(theApp().mainFrame().desktop().activeFrame());
  if (frame && frame->row().kind == WindowKind::OrderDetailView)
    return cancelShown(*frame->GetActiveView()->GetDocument().order);
  if (frame && listsOtherOrders(*frame)) return CAlertDlg::Show(Text::CancelKeyIsForOrderBook);
  // There, a new order is about to be selected.
  if (options().ordBookNewOrderHighlight && !isLastKnown()) return;
  OrderBookCore* book = bookInUse();
  if (!book) return;
  const platform::FrameUse use(book);
  book->InvokeShortCutKey(QStringLiteral("CANCEL"));
}

void OrderHotkeys::cancelShown(const COrders& shown) {
  COrderStorage& storage = theApp().m_mainStorage.orders;
  COrders* order = shown.IsGroupSummary ? storage.GetDisplayOrder(shown.OrderNo) : storage.GetOrder(shown.OrderNo);
  if (!order || !isStillThere(*order) || !OrderBookView::isOpenTo(*order, &COrders::CanCancel)) return;
  if (options().confirmCancel) {
    changeOrder(*order, {.what = OrderChange::Cancel});
  } else if (const auto request = cancelRequest(*order); request && !changes_.isWaitingFor(*request)) {
    changes_.send(*request);
  }
}

void OrderHotkeys::releaseLast() {
  if (!isLastKnown()) return;
  COrders* order = lastOrder(&COrders::CanRelease);
  if (!order || !isLast(*order)) return;
  const bool isMeant = options().confirmRelease ? askToRelease({order}, Text::ConfirmReleaseOneOrder)
                                                : isExpected(*order) && mayMean(releaseLast_, *order);
  if (!isMeant) return;
  // While the user was asked, the order may have gone.
  if (isAllowed(*order, &COrders::CanRelease) && isHeld(order)) releaseLast_.send(releaseRequest({order}));
}

void OrderHotkeys::cancelMany(Which which) {
  if (!areOrdersThere()) return;
  std::vector<COrders*> orders = ordersThat(&COrders::CanCancel);
  if (which != All) std::erase_if(orders, [which](const COrders* order) { return order->IsBuy != (which == Buying); });
  const bool isOneMissing = isLastOnItsWay();
  constexpr int questions[] = {Text::ConfirmCancelAll, Text::ConfirmCancelAllBuys, Text::ConfirmCancelAllSells};
  if (!orders.empty() && options().confirmCancel) {
    if (!CMessageDlg::Ask(Text::RequestCancel, questions[which])) return;
    keepConfirmed(orders, &COrders::CanCancel);
  }
  if (!orders.empty())
    if (const QString request = cancelManyRequest(orders); !changes_.isWaitingFor(request)) changes_.send(request);
  if (isOneMissing) tellLastOnItsWay();
}
