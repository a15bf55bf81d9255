#include "orders/book/OrderHotkeys.h"

#include "model/options/CurrentOptions.h"
#include "model/records/WholeOrder.h"
#include "orders/book/OrderBookView.h"
#include "orders/change/ChangeRequests.h"
#include "platform/windows/FrameUse.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/frame/CMainFrame.h"
#include "shell/requests/RequestWatch.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"
#include "shell/views/CProcessorView.h"
#include "shell/windows/WindowKind.h"

namespace {

const std::vector<COrders*>& ordersOnScreen() { return theModel().orders.GetZoneOrders(theApp().GetZone()); }

std::vector<COrders*> ordersThat(bool COrders::*may) {
  std::vector<COrders*> orders = ordersOnScreen();
  std::erase_if(orders, [may](const COrders* order) { return !isAllowed(*order, may); });
  return orders;
}

// False while orders are still loading, and tells the user: the newest one that has come may not be their last.
bool areOrdersThere() {
  if (!theModel().orders.isLoading()) return true;
  CAlertDlg::Show(Text::OrdersStillLoading);
  return false;
}

MeantOrder lastOnScreen(bool COrders::*may) {
  if (!areOrdersThere()) return {};
  const Zone zone = theApp().GetZone();
  const MeantOrder last = lastOrder(zone, may);
  if (!last.order && isOrderOnItsWay(zone)) tellNothingWasDone(Text::LastOrderOnItsWay, currentOptions().confirmCancel);
  return last;
}

bool cancelsInOrderBook() { return theApp().GetZone().isHongKong() && theApp().m_nUserLevel == 2; }

OrderBookCore* bookIn(const CChildFrame* frame) {
  return frame ? dynamic_cast<OrderBookCore*>(frame->GetActiveView()) : nullptr;
}

// The order book that was active last. If it still waits for the user's new order, one that has it.
OrderBookCore* bookInUse() {
  const CWindowPool& books = orderBooksOf(theApp().GetZone());
  OrderBookCore* active = bookIn(books.GetActiveWindow());
  if (!active || !active->awaitsNewOrder()) return active;
  for (const CChildFrame* frame : books.frames())
    if (OrderBookCore* book = bookIn(frame); book && !book->awaitsNewOrder()) return book;
  return active;
}

template <class Act>
bool actOnLast(const MeantOrder& last, const Act& act) {
  return askOnce(act, [&last] { noteKnownResults(last); });
}

// True for windows with orders of their own: "Cancel" is then not for the order selected in the order book.
bool listsOtherOrders(const CChildFrame& frame) {
  using enum WindowKind;
  constexpr WindowKind kinds[] = {OrderBookAlert, AIOrdersController, AIOrdersDetailView, OrdersHistoryView};
  return std::ranges::count(kinds, frame.row().kind) > 0;
}

}  // namespace

OrderHotkeys::OrderHotkeys(CHalvexClientApp& app) : changes_(app.mainFrame(), RequestSubject::OrderChange) {
  Hotkeys& keys = app.m_hotkeys;
  keys.add("MODIFYLASTORDERPRICE", [] { modifyLast(OrderChange::Price); });
  keys.add("MODIFYLASTORDERQTY", [] { modifyLast(OrderChange::Quantity); });
  keys.add("CANCELLASTORDER", [this] { cancelLast(); });
  keys.add("CANCELFIRSTORDER", [this] { cancelFirst(); });
  keys.add("RELEASELASTORDER", [this] { releaseLast(); });
  keys.add("CANCELALLORDERS", [this] { cancelMany(All); });
  keys.add("CANCELALLBUYORDERS", [this] { cancelMany(Buying); });
  keys.add("CANCELALLSELLORDERS", [this] { cancelMany(Selling); });
  keys.add("CANCEL", cancelsInOrderBook, [this] { cancelSelected(); });
}

bool OrderHotkeys::isSecondPress(Time& actedAt) {
  const bool isSecond = actedAt && platform::pressedAt() - *actedAt < platform::kTimeToSee;
  if (!isSecond) actedAt = platform::steadyNow();
  return isSecond;
}

void OrderHotkeys::modifyLast(OrderChange::What what) {
  const MeantOrder last = lastOnScreen(&COrders::CanModify);
  const OrderChange change{.what = what, .isChoiceCertain = last.isChoiceCertain};
  if (last.order) actOnLast(last, [&] { return changeOrder(*last.order, change); });
}

void OrderHotkeys::cancelLast() {
  const MeantOrder last = lastOnScreen(&COrders::CanCancel);
  if (!last.order || (!currentOptions().confirmCancel && isSecondPress(cancelsLastAt_))) return;
  actOnLast(last, [&] { return cancel(last); });
}

void OrderHotkeys::cancelFirst() {
  const MeantOrder first = areOrdersThere() ? firstOrder(theApp().GetZone()) : MeantOrder();
  if (first.order && (currentOptions().confirmCancel || !isSecondPress(cancelsFirstAt_))) cancel(first);
}

bool OrderHotkeys::cancel(const MeantOrder& meant) {
  if (currentOptions().confirmCancel || !meant.isChoiceCertain)
    return changeOrder(*meant.order, {.what = OrderChange::Cancel, .isChoiceCertain = meant.isChoiceCertain});
  if (theApp().mainFrame().requestWatch().isCancelling(*meant.order)) {
    tellNothingWasDone(Text::OrderIsBeingCancelled, false);
    return false;
  }
  const auto request = cancelRequest(*meant.order);
  return request && changes_.send(*request);
}

// Cancels the order that the active window shows; else the one selected in the order book.
void OrderHotkeys::cancelSelected() {
  const auto* frame = qobject_cast<CChildFrame*>(theApp().mainFrame().desktop().activeFrame());
  if (frame && frame->row().kind == WindowKind::OrderDetailView)
    return cancelShown(*frame->GetActiveView()->GetDocument().order);
  if (frame && listsOtherOrders(*frame)) return CAlertDlg::Show(Text::KeyIsForOrderBook);
  OrderBookCore* book = bookInUse();
  if (!book) return;
  const platform::FrameUse use(book);
  book->InvokeShortCutKey(QStringLiteral("CANCEL"));
}

void OrderHotkeys::cancelShown(const COrders& shown) {
  COrderStorage& storage = theModel().orders;
  COrders* order = shown.IsGroupSummary ? storage.GetDisplayOrder(shown.OrderNo) : storage.GetOrder(shown.OrderNo);
  if (order && OrderBookView::isOpenTo(*order, &COrders::CanCancel)) cancel({order});
}

void OrderHotkeys::releaseLast() {
  const MeantOrder last = lastOnScreen(&COrders::CanRelease);
  if (!last.order) return;
  const bool isAsked = currentOptions().confirmRelease || !last.isChoiceCertain;
  const auto isMeant = [&] {
    return isAsked ? askToRelease({last.order}, Text::ConfirmReleaseOneOrder, last.isChoiceCertain)
                   : !isSecondPress(releasesLastAt_);
  };
  if (!actOnLast(last, isMeant)) return;
  // While the user was asked, the order may have gone.
  if (isAllowed(*last.order, &COrders::CanRelease) && isHeld(last.order)) changes_.send(releaseRequest({last.order}));
}

void OrderHotkeys::cancelMany(Which which) {
  if (!areOrdersThere()) return;
  std::vector<COrders*> orders = ordersThat(&COrders::CanCancel);
  if (which != All) std::erase_if(orders, [which](const COrders* order) { return order->IsBuy != (which == Buying); });
  const bool isOneMissing = isOrderOnItsWay(theApp().GetZone());
  constexpr int questions[] = {Text::ConfirmCancelAll, Text::ConfirmCancelAllBuys, Text::ConfirmCancelAllSells};
  if (!orders.empty() && currentOptions().confirmCancel) {
    if (!CMessageDlg::Ask(Text::RequestCancel, questions[which], kOrdersOutcomes.counting(orders.size()))) return;
    keepConfirmed(orders, &COrders::CanCancel);
  }
  if (!orders.empty())
    if (const QString request = cancelManyRequest(orders); !changes_.isWaitingFor(request)) changes_.send(request);
  if (isOneMissing) tellNothingWasDone(Text::LastOrderOnItsWay, currentOptions().confirmCancel);
}
