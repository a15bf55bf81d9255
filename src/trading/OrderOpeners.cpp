#include "trading/OrderOpeners.h"

#include <cmath>

#include "model/GreyMarket.h"
#include "model/options/CurrentOptions.h"
#include "platform/windows/FrameUse.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/frame/CMainFrame.h"
#include "shell/frame/MenuTree.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"
#include "shell/views/CProcessorView.h"
#include "trading/OrderBookWindow.h"
#include "trading/PriceWord.h"

namespace {

OrderTarget* open(WindowKind kind) {
  return padOf(orderOpeners().orderWindows(*WindowCatalogue::row(kind).zone).OpenWindow(kind, true));
}
WindowKind buyKind(Zone zone) {
  return zone.pick(WindowKind::OrderSimpleInputHKGBuy, WindowKind::OrderSimpleInputGlobalBuy);
}
WindowKind sellKind(Zone zone) {
  return zone.pick(WindowKind::OrderSimpleInputHKGSell, WindowKind::OrderSimpleInputGlobalSell);
}

OrderTarget* buyPad(const OrderFillRequest& order) {
  if (OrderTarget* taker = orderOpeners().orderWindows(order.zone).padFor(order)) return taker;
  if (!theApp().mainFrame().IsLayoutUnlocked()) return nullptr;
  return open(order.isGrey ? WindowKind::OrderInputGreyBuy : buyKind(order.zone));
}

OrderTarget* sellPad(const OrderFillRequest& order) {
  const WindowKind kind = order.isGrey ? WindowKind::OrderInputGreySell : sellKind(order.zone);
  if (order.isFromHolding && currentOptions().openSellInputSellHold) {
    if (!theApp().mainFrame().IsLayoutUnlocked()) return nullptr;
    if (OrderTarget* fresh = open(kind)) return fresh;
  } else if (OrderTarget* taker = orderOpeners().orderWindows(order.zone).padFor(order)) {
    return taker;
  }
  // A holding can be sold whether the layout is locked or not.
  return open(kind);
}

// Such a stock trades on the grey market only.
bool isNotListedYet(const QString& symbol) { return greyStocksOfToday().contains(symbol); }

// Runs the action, and then activates the pad, unless it was closed during a dialog of the action.
template <class Action>
void act(OrderTarget& pad, Action action) {
  const platform::FrameUse use(&pad.GetView());
  action();
  const CChildFrame* frame = pad.GetView().GetParentFrame();
  if (frame && !frame->isClosed()) pad.ActivateOrderPad();
}

void tellThatNoneTakesIt() {
  if (!theApp().mainFrame().IsLayoutUnlocked()) CAlertDlg::Show(Text::NoPadInLockedLayout);
}

// The window that the user is in; null when they are in none.
const CChildFrame* activeFrame() { return qobject_cast<CChildFrame*>(theApp().mainFrame().desktop().activeFrame()); }

}  // namespace

OrderOpeners& orderOpeners() { return theApp().m_features.get<OrderOpeners>(); }

OrderOpeners::OrderOpeners(CHalvexClientApp& app) {
  app.m_orderPadsA = &m_orderWindowsA;
  app.m_orderPadsB = &m_orderWindowsB;
  app.m_hotkeys.add("NEXTORDERWINDOW", [this] { showNextOrderWindow(theApp().GetZone()); });
  app.m_hotkeys.add("NEXTORDERBOOK", [this] { showNextOrderBook(theApp().GetZone()); });
  app.m_hotkeys.add("NEXTAIORDER", [this] { ShowNextAIOrderInput(); });
  // Outside a pad, these keys say that they do nothing: an empty pad would look as if an order had been sent.
  for (const char* word : {"ORDERBUY", "ORDERSELL", "ORDSUBMIT"})
    app.m_hotkeys.add(word, [] { return !padOf(activeFrame()); }, [] { CAlertDlg::Show(Text::PriceKeyIsForPads); });
  app.m_hotkeys.addMany([this](const QString& word) -> Hotkeys::Action {
    auto key = parsePriceWord(word);
    if (!key) return {};
    key->IsSellHold = false;  // the whole holding is sold only from within a pad
    return [this, key] { ApplyPriceAction(*key, theApp().GetZone()); };
  });
}

// Creates the pools with the first session of a run. Later sessions keep them.
void OrderOpeners::onSessionStart() {
  if (std::exchange(hasPools_, true)) return;
  // How many windows of a kind a user of level 0, 1 or 2 may have open
  constexpr int large[] = {5, 10, 99}, small[] = {20, 20, 99};
  const int level = theApp().m_nUserLevel;
  for (const WindowRow& row : WindowCatalogue::rows())
    if (row.keeper == WindowRow::OrderPads)
      orderWindows(*row.zone).CreatePool(row.kind, (row.pad.isSmall ? small : large)[level]);
  theApp().m_aiOrderInputs.CreateSlotSet(large[level], WindowKind::AIOrdersInput);
}

bool OrderOpeners::FillOrderWindow(OrderFillRequest order) {
  order.isGrey &= order.zone.isHongKong();
  OrderTarget* pad = order.side == BuySide ? buyPad(order) : sellPad(order);
  if (!pad) return false;
  act(*pad, [&] { pad->FillOrder(order); });
  return true;
}

void OrderOpeners::OpenOrderFromQuote(OrderFillRequest order) {
  order.zone = order.exchange == u"USEX" ? Zone::Global : Zone::HongKong;
  FillOrderWindow(order);
}

void OrderOpeners::OpenOrderFromHolding(OrderFillRequest order) {
  order.isFromHolding = true;
  const bool hasFraction = order.zone.isGlobal() && order.quantity != std::trunc(order.quantity);
  if (hasFraction && AreFractionalSharesOffered()) return OpenFractionalOrder(order);
  order.isGrey = isNotListedYet(order.symbol);
  OpenOrderFromRecord(order);
}

void OrderOpeners::OpenOrderFromRecord(const OrderFillRequest& order) {
  if (!FillOrderWindow(order)) tellThatNoneTakesIt();
}

void OrderOpeners::OpenFractionalOrder(const OrderFillRequest& order) {
  CHalvexClientApp& app = theApp();
  const WindowKind kind = order.side == BuySide ? WindowKind::OrderFractionalShareInputGlobalBuy
                                                : WindowKind::OrderFractionalShareInputGlobalSell;
  CChildFrame* frame = app.m_windows.find(kind);
  if (!frame && (order.isFromHolding || app.mainFrame().IsLayoutUnlocked())) frame = app.m_windows.openOrRaise(kind);
  OrderTarget* pad = padOf(frame);
  if (!pad) return tellThatNoneTakesIt();
  act(*pad, [&] { pad->FillOrder(order); });
}

void OrderOpeners::OpenOrderFromOrderBook(const COrders& order, Zone zone, bool isChoiceCertain) {
  const bool isByAmount = order.CashOrderQty > 0, hasFraction = order.OrderQty != std::trunc(order.OrderQty);
  const OrderFillRequest copy{.exchange = order.Exchange,
                              .symbol = order.Symbol,
                              .orderType = order.GetDisplayOrdType(),
                              .zone = zone,
                              .isGrey = order.IsGreyOrder && isNotListedYet(order.Symbol),
                              .quantity = isByAmount ? order.CashOrderQty : order.OrderQty,  // one field takes both
                              .price = order.Price,
                              .side = order.IsBuy ? BuySide : SellSide,
                              .isChoiceCertain = isChoiceCertain,
                              .copied = &order};
  zone.isGlobal() && (isByAmount || hasFraction) ? OpenFractionalOrder(copy) : OpenOrderFromRecord(copy);
}

void OrderOpeners::ApplyPriceAction(const MarketPriceRequestContext& key, Zone zone) {
  if (zone.isGlobal()) return;
  CHalvexClientApp& app = theApp();
  const COrderWindowRegistry& pads = orderWindows(zone);
  const OrderSide side = sideOf(key);
  OrderTarget* pad = pads.target(side);
  if (!pad && app.m_nUserLevel == 2) pad = pads.target(side == BuySide ? SellSide : BuySide);
  if (!pad && app.mainFrame().IsLayoutUnlocked()) pad = open(side == BuySide ? buyKind(zone) : sellKind(zone));
  if (pad) act(*pad, [&] { pad->RequestQuotePrice(key); });
}

void OrderOpeners::SelectTargetPad(OrderTarget& pad, OrderSide side, Zone zone) {
  orderWindows(zone).SetTargetWindow(pad, side);
}

bool OrderOpeners::SwitchOrderWindowSide(OrderTarget& pad, OrderSide from, Zone zone) {
  return orderWindows(zone).SwitchSide(pad, from);
}

void OrderOpeners::showNextOrderWindow(Zone zone) {
  const CChildFrame* active = activeFrame();
  if (!active) return;
  const COrderWindowRegistry& pads = orderWindows(zone);
  OrderTarget* pad = padOf(active) ? pads.GetNextWindow(*active) : pads.GetActiveWindow();
  if (pad) act(*pad, [] {});
}

void OrderOpeners::showNextOrderBook(Zone zone) {
  const CChildFrame* active = activeFrame();
  if (!active) return;
  const bool isHongKong = zone.isHongKong();
  const CWindowPool& books = isHongKong ? theApp().m_orderBooksHK : theApp().m_orderBooksGlobal;
  const WindowKind kind = isHongKong ? WindowKind::OrderBookHKG : WindowKind::OrderBookGlobalView;
  CChildFrame* frame = active->row().kind == kind ? books.GetNextWindow() : books.GetActiveWindow();
  if (!frame) return;
  const platform::FrameUse use(frame);
  frame->activate();
  if (auto* book = dynamic_cast<OrderBookWindow*>(frame->GetActiveView())) book->SelectLatestWorkingOrder();
}

void OrderOpeners::ShowNextAIOrderInput() {
  const CChildFrame* active = activeFrame();
  if (!active) return;
  const CWindowPool& forms = theApp().m_aiOrderInputs;
  const bool isThere = active->row().kind == WindowKind::AIOrdersInput;
  if (CChildFrame* frame = isThere ? forms.GetNextWindow() : forms.GetActiveWindow()) frame->activate();
}
