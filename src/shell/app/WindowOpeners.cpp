#include "shell/app/WindowOpeners.h"

#include "core/AppMessages.h"
#include "platform/UsersTurn.h"
#include "platform/windows/FrameUse.h"
#include "platform/windows/KeyboardStays.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"
#include "shell/views/CProcessorView.h"
#include "shell/windows/DetailWindows.h"
#include "shell/windows/WindowKind.h"

namespace {

constexpr int longestMiniQuoteCode = 5;  // Hong Kong's codes; longer ones are of the mainland

// The frame itself, or the view in it.
template <class Window>
Window* as(CChildFrame* frame) {
  if (auto* window = dynamic_cast<Window*>(frame)) return window;
  return frame ? dynamic_cast<Window*>(frame->GetActiveView()) : nullptr;
}

void showOrder(WindowKind kind, const COrders& order, int zoomType) {
  WindowCatalogue& windows = theApp().m_windows;
  if (auto* open = as<OrderDetailWindow>(windows.find(kind))) open->ShowOrder(order, zoomType);
  windows.openOrRaise(kind, {.order = &order, .zoomType = zoomType});
}

// True for an item in the user's language that is new in this run: after a reconnect, unconfirmed items come again.
template <class Items, class Item>
bool isAnyNews(const Items& items, QString Item::*id, QSet<QString>& broughtUp) {
  const qsizetype before = broughtUp.size();
  for (const Item& item : items)
    if (item.LanguageIndex == theApp().GetLanguage()) broughtUp.insert(item.*id);
  return broughtUp.size() != before;
}

// Opens the list as a window that comes by itself, although it may follow from the user's own logon.
void showUnseen(WindowKind list) {
  const platform::Turn byItself(platform::Turn::Others);
  const platform::KeyboardStays stays;
  theApp().m_windows.openOrRaise(list, {.mode = true});
}

}  // namespace

CChildFrame* WindowOpeners::open(WindowKind kind, bool asTarget) {
  const WindowRow& row = WindowCatalogue::row(kind);
  if (row.keeper == WindowRow::Single) return theApp().m_windows.openOrRaise(kind);
  WindowKeeper* keeper = theApp().keeper(row);
  return keeper ? keeper->open(kind, asTarget) : nullptr;
}

CChildFrame* WindowOpeners::OpenGreyPad(OrderSide side) {
  return OpenWindow(side == BuySide ? WindowKind::OrderInputGreyBuy : WindowKind::OrderInputGreySell);
}
CChildFrame* WindowOpeners::OpenFractionalBuyPad() {
  return OpenWindow(WindowKind::OrderFractionalShareInputGlobalBuy);
}
CChildFrame* WindowOpeners::OpenFractionalSellPad() {
  return OpenWindow(WindowKind::OrderFractionalShareInputGlobalSell);
}
CChildFrame* WindowOpeners::OpenOptionsPad() { return OpenWindow(WindowKind::OrderInputOptions); }
CChildFrame* WindowOpeners::OpenSimpleOptionsBuyPad() { return OpenWindow(WindowKind::OrderSimpleInputOptionsBuy); }
CChildFrame* WindowOpeners::OpenSimpleOptionsSellPad() { return OpenWindow(WindowKind::OrderSimpleInputOptionsSell); }
CChildFrame* WindowOpeners::OpenQuotePage() { return OpenWindow(WindowKind::RealTimeQuoteView); }
CChildFrame* WindowOpeners::OpenCorvanMartQuote() { return OpenWindow(WindowKind::CorvanMartQuoteView); }
CChildFrame* WindowOpeners::OpenOddLotWindow() { return OpenWindow(WindowKind::OddLotEnquiryView); }

void WindowOpeners::OpenOrderDetail(int zoomType, const COrders& order) {
  showOrder(WindowKind::OrderDetailView, order, zoomType);
}

void WindowOpeners::OpenOrderDetailGlobal(int zoomType, const COrders& order) {
  showOrder(WindowKind::OrderDetailGlobalView, order, zoomType);
}

void WindowOpeners::OpenAIOrderDetail(const AIOrderRecord& order, int zoomType) {
  WindowCatalogue& windows = theApp().m_windows;
  if (auto* open = as<AIOrderDetailWindow>(windows.find(WindowKind::AIOrdersDetailView))) open->ShowAIOrder(order);
  windows.openOrRaise(WindowKind::AIOrdersDetailView, {.aiOrder = &order, .zoomType = zoomType});
}

void WindowOpeners::OpenAIOrderInput(const AIOrderRecord& order) {
  CHalvexClientApp& app = theApp();
  CChildFrame* frame = app.m_aiOrderInputs.target();
  if (!frame && app.mainFrame().IsLayoutUnlocked()) frame = app.m_aiOrderInputs.OpenWindowAsTarget(true);
  auto* form = as<AIOrderTarget>(frame);
  if (!form) return;
  const platform::FrameUse use(frame);
  form->FillFromAIOrder(order);
  if (!frame->isClosed()) frame->activate();
}

void WindowOpeners::OpenPLDetail(const QString& exchange, const QString& symbol, const QDate& from, const QDate& to) {
  CHalvexClientApp& app = theApp();
  const WindowKind kind = app.GetZone().isHongKong() ? WindowKind::PLDetailView : WindowKind::PLDetailViewGlobal;
  if (!app.m_windows.find(kind) && !app.mainFrame().IsLayoutUnlocked()) return;
  if (auto* window = as<PLDetailWindow>(app.m_windows.openOrRaise(kind))) window->SetQuery(exchange, symbol, from, to);
}

void WindowOpeners::OnShowNotices() {
  const auto& notices = theModel().system.Notices;
  if (isAnyNews(notices, &CNotice::NoticeID, noticesBroughtUp_)) showUnseen(WindowKind::NoticeListView);
}

void WindowOpeners::OnShowAds() {
  const auto& ads = theModel().system.Advertisements;
  if (isAnyNews(ads, &CAdvertisement::AdsID, adsBroughtUp_)) showUnseen(WindowKind::AdsListView);
}

void WindowOpeners::OpenHotPickList(bool fromIndicator) {
  theApp().m_windows.openOrRaise(WindowKind::HotPickListView, {.mode = fromIndicator});
}

void WindowOpeners::ShowSymbolInQuotes(const QString& code) {
  // The quote windows need numeric codes: a US symbol would read as 0.
  if (code.toInt() <= 0) return;
  const bool isMini = code.size() <= longestMiniQuoteCode;
  const WindowKind kind = isMini ? WindowKind::MiniQuoteView : WindowKind::MultiQuoteView;
  for (platform::MdiFrame* child : theApp().mainFrame().desktop().frames()) {
    const auto* frame = qobject_cast<CChildFrame*>(child);
    if (!frame || frame->row().kind != kind || !frame->GetActiveView()) continue;
    platform::post(frame->GetActiveView()->targetId(), isMini ? WM_APP_MINIQUOTE_SHOW_CODE : WM_APP_QUOTE_ADD_CODE,
                   code.toInt());
  }
}

void WindowOpeners::ReleaseSSEQuoteWindow(const QString& symbol) {
  if (!symbol.trimmed().isEmpty()) tellWindow(WindowKind::MultiQuoteView, WM_APP_QUOTE_ADD_CODE, symbol.toInt());
}

void WindowOpeners::tellWindow(WindowKind kind, int message, qintptr wParam, qintptr lParam) {
  const CChildFrame* frame = theApp().m_windows.find(kind);
  if (frame && frame->GetActiveView()) platform::post(frame->GetActiveView()->targetId(), message, wParam, lParam);
}
