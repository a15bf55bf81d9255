// Which pad takes an order or a price from outside, and what a hotkey opens.
#include <QTest>

#include "model/requests/PadRequests.h"
#include "shell/app/SessionStart.h"
#include "shell/views/ProgramDialog.h"
#include "support/AlertWatch.h"
#include "support/ShellFixture.h"
#include "trading/OrderOpeners.h"

namespace {

using K = WindowKind;

struct TakingPad : CProcessorView, OrderTarget {
  std::vector<OrderFillRequest> orders;
  int prices = 0;

  CProcessorView& GetView() override { return *this; }
  void FillOrder(const OrderFillRequest& order) override { orders.push_back(order); }
  void RequestQuotePrice(const MarketPriceRequestContext&) override { ++prices; }
  void ActivateOrderPad() override { GetParentFrame()->activate(); }
};

struct PadOpeners : ShellFixture {
  CMdiBackground& desktop = app.mainFrame().desktop();
  OrderOpeners& openers = app.m_features.keep<OrderOpeners>(app);

  PadOpeners() {
    SetUpWindowPools(app, true);
    settle();
    for (const WindowRow& row : WindowCatalogue::rows()) app.m_windows.provide<TakingPad>(row.kind);
  }

  static TakingPad& in(const platform::MdiFrame* frame) { return dynamic_cast<TakingPad&>(*frame->view()); }
  // The kind of the window in front; Count when there is none.
  K front() const {
    return desktop.activeFrame() ? static_cast<CChildFrame*>(desktop.activeFrame())->row().kind : K::Count;
  }
  void begin(bool isLocked, bool hasPad) {
    desktop.closeAll();
    app.mainFrame().SetLayoutUnlocked(true);
    if (hasPad) app.OpenWindow(K::OrderInputHKG);
    app.mainFrame().SetLayoutUnlocked(!isLocked);
  }
};

}  // namespace

TEST_F(PadOpeners, AnOrderGoesToTheTargetPadOrToANewOne) {
  enum Flag { Locked = 1, HasPad = 2, Grey = 4, Holding = 8, NewPadForHoldings = 16, Global = 32 };
  const struct {
    OrderSide side;
    int flags;
    K taker;
  } cases[] = {
      {BuySide, 0, K::OrderSimpleInputHKGBuy},
      {BuySide, Locked, K::Count},
      {BuySide, Locked | HasPad, K::OrderInputHKG},
      {BuySide, Grey, K::OrderInputGreyBuy},
      {BuySide, Grey | HasPad, K::OrderInputHKG},
      {BuySide, Global | Grey | HasPad, K::OrderSimpleInputGlobalBuy},
      {SellSide, Locked, K::OrderSimpleInputHKGSell},
      {SellSide, Grey, K::OrderInputGreySell},
      {SellSide, Holding | HasPad, K::OrderInputHKG},
      {SellSide, NewPadForHoldings | HasPad, K::OrderInputHKG},
      {SellSide, Holding | NewPadForHoldings | HasPad, K::OrderSimpleInputHKGSell},
      {SellSide, Holding | NewPadForHoldings | Grey, K::OrderInputGreySell},
      {SellSide, Holding | NewPadForHoldings | HasPad | Locked, K::Count},
  };
  for (const auto& c : cases) {
    begin(c.flags & Locked, c.flags & HasPad);
    app.m_mainStorage.accounts.SetSetting("HV_OPT_OPENSELLINPUT_SELLHOLD", c.flags & NewPadForHoldings ? "Y" : "N");
    app.m_mainStorage.options.LoadFromSettings();
    openers.FillOrderWindow({.zone = c.flags & Global ? Zone::Global : Zone::HongKong,
                             .isGrey = bool(c.flags & Grey),
                             .side = c.side,
                             .isFromHolding = bool(c.flags & Holding)});
    const bool isTaken = desktop.activeFrame() && in(desktop.activeFrame()).orders.size() == 1;
    EXPECT_EQ(isTaken ? front() : K::Count, c.taker) << "case " << &c - cases;
  }
}

TEST_F(PadOpeners, AHoldingThatALockedLayoutOpensNoPadForIsTold) {
  app.m_mainStorage.accounts.SetSetting("HV_OPT_OPENSELLINPUT_SELLHOLD", "Y");
  app.m_mainStorage.options.LoadFromSettings();
  AlertWatch alerts;
  for (const bool isLocked : {true, false}) {
    begin(isLocked, true);
    openers.OpenOrderFromHolding({.exchange = "HKG", .symbol = "00700", .quantity = 100, .side = SellSide});
    EXPECT_EQ(alerts.take(), isLocked ? QStringList(app.GetText(Text::NoPadInLockedLayout)) : QStringList());
    EXPECT_EQ(front(), isLocked ? K::OrderInputHKG : K::OrderSimpleInputHKGSell);
  }
}

TEST_F(PadOpeners, AtTheHighestLevelThePadOfTheOtherSideTakesAPrice) {
  for (const auto& [level, taker] : {std::pair{2, K::OrderSimpleInputHKGSell}, {1, K::OrderSimpleInputHKGBuy}}) {
    begin(false, false);
    app.m_nUserLevel = level;
    app.OpenWindow(K::OrderSimpleInputHKGSell);
    app.OpenWindow(K::ClockView);
    openers.ApplyPriceAction({.Side = "B"}, Zone::Global);
    EXPECT_EQ(front(), K::ClockView);
    openers.ApplyPriceAction({.Side = "B"}, Zone::HongKong);
    EXPECT_EQ(front(), taker);
    EXPECT_EQ(in(desktop.activeFrame()).prices, 1);
  }
}

TEST_F(PadOpeners, ANewcomerHasFivePadsOfAKind) {
  const CChildFrame* first = app.OpenWindow(K::OrderSimpleInputHKGBuy);
  for (int more = 0; more < 4; ++more) EXPECT_TRUE(app.OpenWindow(K::OrderSimpleInputHKGBuy));
  EXPECT_FALSE(app.OpenWindow(K::OrderSimpleInputHKGBuy));
  EXPECT_EQ(desktop.activeFrame(), first);
}

TEST_F(PadOpeners, EachHotkeyOpensThePadOfItsZone) {
  constexpr K LeftToOthers = K::Count, Swallowed = K::ClockView;
  const struct {
    const char* action;
    K hk, global;
  } cases[] = {
      {"PLACEORDER", K::OrderInputHKG, K::OrderInputGlobal},
      {"PLACEORDER2", K::OrderInputLongHKG, LeftToOthers},
      {"PLACEORDER3", K::OrderInputQuickHKG, LeftToOthers},
      {"BUYINPUT", K::OrderSimpleInputHKGBuy, K::OrderSimpleInputGlobalBuy},
      {"SELLINPUT", K::OrderSimpleInputHKGSell, K::OrderSimpleInputGlobalSell},
      {"BUYAUTO", K::OrderSimpleAutoHKGBuy, K::OrderSimpleAutoGlobalBuy},
      {"SELLAUTO", K::OrderSimpleAutoHKGSell, K::OrderSimpleAutoGlobalSell},
      {"AIORDER", K::AIOrdersInput, K::AIOrdersInput},
      {"BBESTBID", K::OrderSimpleInputHKGBuy, Swallowed},
      {"SHBESTBIDP1", LeftToOthers, LeftToOthers},
  };
  file("EXCHANGE_LISTALL", "<ANSWERS><ROW Exchange='HKG' Zone='ZoneA'/><ROW Exchange='USEX' Zone='ZoneB'/></ANSWERS>");
  for (const bool isHk : {true, false}) {
    app.mainFrame().SetZoneAccess(isHk, !isHk, true);
    for (const auto& c : cases) {
      desktop.closeAll();
      app.OpenWindow(Swallowed);
      app.m_mainStorage.accounts.SetSetting(isHk ? "HV_KEYSTROKE_WINDOWS" : "HV_KEYSTROKE_GLOBAL_WINDOWS",
                                            QLatin1String("F2,") + QLatin1String(c.action) + u';');
      app.m_mainStorage.options.LoadFromSettings();
      const bool isTaken = app.m_hotkeys.DispatchHotkey(QKeyEvent(QEvent::KeyPress, Qt::Key_F2, {}));
      EXPECT_EQ(isTaken ? front() : LeftToOthers, isHk ? c.hk : c.global) << c.action << (isHk ? "" : ", global");
    }
  }
}
