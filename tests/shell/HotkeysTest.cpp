// Hotkeys as the user presses them.
#include <QTest>

#include "shell/app/SessionStart.h"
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

TEST_F(HotkeyPresses, AHeldCtrlTabGoesOnThroughTheWindows) {
  app.m_windows.provide<PlainView>(WindowKind::CashSummaryView);
  for (const WindowKind kind : {WindowKind::InstrumentBalanceView, WindowKind::CashSummaryView})
    app.m_windows.open(kind)->activate();
  press(Qt::Key_Tab, Qt::ControlModifier);
  const auto* reached = app.mainFrame().desktop().activeFrame();
  QKeyEvent repeat(QEvent::KeyPress, Qt::Key_Tab, Qt::ControlModifier, {}, true);
  QCoreApplication::sendEvent(app.mainFrame().windowHandle(), &repeat);
  EXPECT_NE(app.mainFrame().desktop().activeFrame(), reached);
}

TEST_F(HotkeyPresses, ALockedLayoutOpensNothing) {
  press(Qt::Key_F7);
  EXPECT_FALSE(app.mainFrame().IsLayoutUnlocked());
  press(Qt::Key_F3);
  EXPECT_FALSE(app.m_windows.find(WindowKind::InstrumentBalanceView));
}

TEST_F(HotkeyPresses, EachWindowActionOpensTheWindowOfItsZone) {
  using K = WindowKind;
  constexpr K LeftToOthers = K::Count, Swallowed = K::ClockView;
  const struct {
    const char* action;
    K hk, global;
  } cases[] = {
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
      {"AIORDERCONTROLLER", K::AIOrdersController, K::AIOrdersController},
      {"ODDLOT", K::OddLotEnquiryView, K::OddLotEnquiryView},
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
