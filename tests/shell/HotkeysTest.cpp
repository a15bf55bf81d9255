// Hotkeys as the user presses them.
#include <QTest>

#include "shell/app/SessionStart.h"
#include "shell/frame/PriceActionName.h"
#include "tests/support/ShellFixture.h"

namespace {

struct HotkeyPresses : ShellFixture {
  HotkeyPresses() {
    app.m_windows.provide<PlainView>(WindowKind::InstrumentBalanceView);
    app.m_windows.provide<PlainView>(WindowKind::InstrumentBalanceGlobalView);
    file("EXCHANGE_LISTALL",
         "<ANSWERS><ROW Exchange='HKG' Zone='ZoneA'/><ROW Exchange='USEX' Zone='ZoneB'/></ANSWERS>");
    app.mainFrame().SetZoneAccess(true, true, true);
    bind("HV_KEYSTROKE_WINDOWS", "F3,INSTRUMENTBALANCE;F4,PLACEORDER2;F7,LOCKLAYOUT;Ctrl+E,SWITCHEXCHANGE;");
    bind("HV_KEYSTROKE_GLOBAL_WINDOWS", "F4,INSTRUMENTBALANCE;Tab,LOCKLAYOUT;");
  }
  void bind(const char* group, const char* keys) {
    app.m_mainStorage.accounts.SetSetting(group, keys);
    app.m_mainStorage.options.LoadFromSettings();
  }
  void press(Qt::Key key, Qt::KeyboardModifiers modifiers = {}) {
    app.mainFrame().activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&app.mainFrame()));
    QTest::keyClick(app.mainFrame().windowHandle(), key, modifiers);
    settle();
  }
};

}  // namespace

TEST_F(HotkeyPresses, EachZoneHasKeysOfItsOwn) {
  press(Qt::Key_F3);
  EXPECT_TRUE(app.m_windows.find(WindowKind::InstrumentBalanceView));
  press(Qt::Key_E, Qt::ControlModifier);
  EXPECT_EQ(app.GetZone(), Zone::Global);
  press(Qt::Key_F4);
  EXPECT_TRUE(app.m_windows.find(WindowKind::InstrumentBalanceGlobalView));
  press(Qt::Key_Tab);  // needs a modifier to be a hotkey
  EXPECT_TRUE(app.mainFrame().IsLayoutUnlocked());
}

TEST_F(HotkeyPresses, ALockedLayoutOpensNothing) {
  press(Qt::Key_F7);
  EXPECT_FALSE(app.mainFrame().IsLayoutUnlocked());
  press(Qt::Key_F3);
  EXPECT_FALSE(app.m_windows.find(WindowKind::InstrumentBalanceView));
}

TEST(PriceActionName, ReadsSideDepthAndWhetherTheOrderIsSent) {
  const struct {
    const char* action;
    OrderSide side;
    bool isBid;
    int depth;
    bool sends;
  } known[] = {{"BBESTBID", BuySide, true, 0, false},
               {"S5THASKSEND", SellSide, false, 4, true},
               {"SH2NDBID", SellSide, true, 1, false},
               {"BBESTBIDP2", BuySide, true, -2, false},
               {"SBESTASKM1SEND", SellSide, false, -1, true}};
  for (const auto& c : known) {
    const auto price = ParsePriceAction(c.action);
    ASSERT_TRUE(price) << c.action;
    EXPECT_EQ(std::tuple(price->side, price->isBid, price->depth, price->sends),
              std::tuple(c.side, c.isBid, c.depth, c.sends))
        << c.action;
  }
  for (const char* others : {"SHBESTBIDP1", "BBESTBIDP10", "BBESTASKP1", "BUY", ""})
    EXPECT_FALSE(ParsePriceAction(others)) << others;
}

TEST_F(HotkeyPresses, EachWindowActionOpensTheWindowOfItsZone) {
  using K = WindowKind;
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
      {"ACCOUNTINFO", K::AccountInfoView, K::AccountInfoView},
      {"PRICEQUOTE", K::RealTimeQuoteView, K::QuoteGlobalView},
      {"ORDERBOOK", K::OrderBookHKG, K::OrderBookGlobalView},
      {"INTEGRATEDBALANCE", K::CashSummaryView, K::CashSummaryGlobalView},
      {"CASHBALANCE", LeftToOthers, K::CashBalanceGlobalView},
      {"INSTRUMENTBALANCE", K::InstrumentBalanceView, K::InstrumentBalanceGlobalView},
      {"MINIQUOTE", K::MiniQuoteView, LeftToOthers},
      {"CORVANMARTQUOTE", K::CorvanMartQuoteView, LeftToOthers},
      {"SSEMULTIQUOTE", K::MultiQuoteView, LeftToOthers},
      {"QUOTESSE", K::QuoteSSEView, LeftToOthers},
      {"AIORDER", K::AIOrdersInput, K::AIOrdersInput},
      {"AIORDERCONTROLLER", K::AIOrdersController, K::AIOrdersController},
      {"ODDLOT", K::OddLotEnquiryView, K::OddLotEnquiryView},
      {"BBESTBID", K::OrderSimpleInputHKGBuy, Swallowed},
      {"SHBESTBIDP1", LeftToOthers, LeftToOthers},
      {"CANCEL", LeftToOthers, LeftToOthers},
  };
  SetUpWindowPools(app, true);
  settle();
  for (const WindowRow& row : WindowCatalogue::rows()) app.m_windows.provide<PlainView>(row.kind);
  CMdiBackground& desktop = app.mainFrame().desktop();
  for (const bool isHk : {true, false}) {
    app.mainFrame().SetZoneAccess(isHk, !isHk, true);
    for (const auto& c : cases) {
      desktop.closeAll();
      app.OpenWindow(Swallowed);
      bind(isHk ? "HV_KEYSTROKE_WINDOWS" : "HV_KEYSTROKE_GLOBAL_WINDOWS", QByteArray("F2,") + c.action + ';');
      const bool isTaken = app.m_hotkeys.DispatchHotkey(QKeyEvent(QEvent::KeyPress, Qt::Key_F2, {}));
      const K front = static_cast<CChildFrame*>(desktop.activeFrame())->row().kind;
      EXPECT_EQ(isTaken ? front : LeftToOthers, isHk ? c.hk : c.global) << c.action << (isHk ? "" : ", global");
    }
  }
}

TEST_F(HotkeyPresses, NoneWorksOnTheWayOut) {
  app.m_bClosing = true;
  press(Qt::Key_F3);
  EXPECT_FALSE(app.m_windows.find(WindowKind::InstrumentBalanceView));
}
