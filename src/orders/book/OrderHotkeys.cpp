#include "orders/book/OrderHotkeys.h"

#include "model/options/CurrentOptions.h"
#include "model/records/WholeOrder.h"
#include "orders/book/OrderBookView.h"
#include "orders/book/OrderColumns.h"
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
bool areOrdersThere(bool awaitsFigures = false) {
  if (!theModel().orders.isLoading()) return true;
  tellNothingWasDone(textOf(Text::OrdersStillLoading), awaitsFigures);
  return false;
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

// True for windows with orders of their own: "Cancel" is then not for the order selected in the order book.
bool listsOtherOrders(const CChildFrame& frame) {
  using enum WindowKind;
  constexpr WindowKind kinds[] = {OrderBookAlert, AIOrdersController, AIOrdersDetailView, OrdersHistoryView};
  return std::ranges::count(kinds, frame.row().kind) > 0;
}

}  // namespace

OrderHotkeys::OrderHotkeys(CHalvexClientApp& app) : changes_(app.mainFrame(), RequestSubject::OrderChange) {
  Hotkeys& keys = app.m_hotkeys;
  keys.add("MODIFYLASTORDERPRICE", [this] { modifyLast(OrderChange::Price); });
  keys.add("MODIFYLASTORDERQTY", [this] { modifyLast(OrderChange::Quantity); });
  keys.add("CANCELLASTORDER", [this] { cancelLast(); });
  keys.add("CANCELFIRSTORDER", [this] { cancelFirst(); });
  keys.add("RELEASELASTORDER", [this] { releaseLast(); });
  keys.add("CANCELALLORDERS", [this] { cancelMany(All); });
  keys.add("CANCELALLBUYORDERS", [this] { cancelMany(Buying); });
  keys.add("CANCELALLSELLORDERS", [this] { cancelMany(Selling); });
  keys.add("CANCEL", cancelsInOrderBook, [this] { cancelSelected(); });
}

COrders* OrderHotkeys::orderFor(Key key, const MeantOrder& meant, bool opensDialog) {
  const bool isSecondPress = key == lastKey_ && platform::pressedAt() - actedAt_ < platform::kTimeToSee;
  if (!meant.order || isSecondPress) return nullptr;
  const bool isNamed = named_.order && key == lastKey_ && meant.lastSent == named_.lastSent;
  const bool isCertain = isNamed ? meant.order == named_.order : meant.isChoiceCertain;
  if (!isCertain || !opensDialog) {
    lastKey_ = key;
    actedAt_ = platform::steadyNow();
  }
  if (named_.order) CInformationDlg::EndAside(named_.order->OrderNo);
  named_ = isCertain ? MeantOrder() : meant;
  if (key != CancelFirst) noteKnownResults(*meant.order);
  if (isCertain) return meant.order;
  const QString text = orderAndPrice(*meant.order) + u'\n' + textOf(Text::PressAgainForOrder);
  tellNothingWasDone(text, key == ModifyLast, meant.order->OrderNo);
  return nullptr;
}

COrders* OrderHotkeys::lastOrderFor(Key key, bool COrders::*may, bool opensDialog) {
  if (!areOrdersThere(key == ModifyLast)) return nullptr;
  const Zone zone = theApp().GetZone();
  const MeantOrder last = lastOrder(zone, may);
  if (last.isChoiceCertain || !isOrderOnItsWay(zone, last.order)) return orderFor(key, last, opensDialog);
  tellNothingWasDone(textOf(Text::LastOrderOnItsWay), key == ModifyLast);
  return nullptr;
}

void OrderHotkeys::modifyLast(OrderChange::What what) {
  if (COrders* last = lastOrderFor(ModifyLast, &COrders::CanModify, true)) changeOrder(*last, {.what = what});
}

void OrderHotkeys::cancelLast() {
  if (COrders* last = lastOrderFor(CancelLast, &COrders::CanCancel, currentOptions().confirmCancel)) cancel(*last);
}

void OrderHotkeys::cancelFirst() {
  if (!areOrdersThere()) return;
  COrders* first = orderFor(CancelFirst, firstOrder(theApp().GetZone()), currentOptions().confirmCancel);
  if (first) cancel(*first);
}

void OrderHotkeys::cancel(COrders& order) {
  if (currentOptions().confirmCancel) {
    changeOrder(order, {.what = OrderChange::Cancel});
  } else if (theApp().mainFrame().requestWatch().isCancelling(order)) {
    tellNothingWasDone(textOf(Text::OrderIsBeingCancelled));
  } else if (const auto request = cancelRequest(order)) {
    changes_.send(*request);
  }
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
  if (order && OrderBookView::isOpenTo(*order, &COrders::CanCancel)) cancel(*order);
}

void OrderHotkeys::releaseLast() {
  const bool isAsked = currentOptions().confirmRelease;
  COrders* last = lastOrderFor(ReleaseLast, &COrders::CanRelease, isAsked);
  if (!last || (isAsked && !askToRelease({last}, Text::ConfirmReleaseOneOrder))) return;
  // While the user was asked, the order may have gone.
  if (isAllowed(*last, &COrders::CanRelease) && isHeld(last)) changes_.send(releaseRequest({last}));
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
  if (isOneMissing) tellNothingWasDone(textOf(Text::LastOrderOnItsWay));
}
