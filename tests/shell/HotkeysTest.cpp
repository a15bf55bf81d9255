// Hotkeys as the user presses them, and what leaves for the server.
#include <gmock/gmock.h>

#include <QPushButton>
#include <QTest>

#include "shell/app/SessionStart.h"
#include "shell/frame/OrderHotkeys.h"
#include "shell/frame/PriceActionName.h"
#include "tests/support/Dialogs.h"
#include "tests/support/ShellFixture.h"

using testing::ElementsAre;

namespace {

struct HotkeyPresses : ShellFixture {
  platform::TestClock clock;

  HotkeyPresses() {
    app.m_features.keep<OrderHotkeys>(app, nullptr);
    app.m_windows.provide<PlainView>(WindowKind::InstrumentBalanceView);
    app.m_windows.provide<PlainView>(WindowKind::InstrumentBalanceGlobalView);
    file("EXCHANGE_LISTALL",
         "<ANSWERS><ROW Exchange='HKG' Zone='ZoneA'/><ROW Exchange='USEX' Zone='ZoneB'/></ANSWERS>");
    app.mainFrame().SetZoneAccess(true, true, true);
    bind("HV_KEYSTROKE_WINDOWS", "F3,INSTRUMENTBALANCE;F4,PLACEORDER2;F7,LOCKLAYOUT;Ctrl+E,SWITCHEXCHANGE;");
    bind("HV_KEYSTROKE_ORDERBOOK",
         "F8,CANCELLASTORDER;F9,CANCELFIRSTORDER;F10,CANCELALLBUYORDERS;F11,RELEASELASTORDER;");
    bind("HV_KEYSTROKE_GLOBAL_WINDOWS", "F4,INSTRUMENTBALANCE;Tab,LOCKLAYOUT;");
    set("HV_OPT_CONFIRM_FLAG", "NNN");
  }
  void set(const char* setting, const char* value) {
    app.m_mainStorage.accounts.SetSetting(setting, value);
    app.m_mainStorage.options.LoadFromSettings();
  }
  void bind(const char* group, const char* keys) { set(group, keys); }
  void press(Qt::Key key, Qt::KeyboardModifiers modifiers = {}) {
    app.mainFrame().activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&app.mainFrame()));
    QTest::keyClick(app.mainFrame().windowHandle(), key, modifiers);
    settle();
  }
  void loadOrders(const QStringList& rows) {
    file("ORDERS_LISTBYACCOUNTID", ("<ANSWERS>" + rows.join(QString()) + "</ANSWERS>").toUtf8());
  }
  static QString order(int number, int status = 301, const char* side = "B") {
    const QString flags = QString(14, u'N') + u'H' + QString(45, u'N');
    return QStringLiteral("<ROW OrderNo='%1' Exchange='HKG' Status='%2' Side='%3' StatusFlag='%4' VersionNo='1'/>")
        .arg(number)
        .arg(status)
        .arg(side, flags);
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

TEST_F(HotkeyPresses, TheNewestAndTheOldestOrderThatCanBeCancelled) {
  loadOrders({order(1000), order(999), order(1001, 402)});
  press(Qt::Key_F8);
  press(Qt::Key_F9);
  ASSERT_EQ(gate.requests.size(), 2);
  EXPECT_EQ(gate.requests[0], R"(<ORDERS_REQUEST_CANCEL OrderNo="1000" Channel="1" Skill="N" Priority="5" />)");
  EXPECT_TRUE(gate.requests[1].contains("\"999\""));
}

TEST_F(HotkeyPresses, AKeyHeldDownCancelsOnce) {
  loadOrders({order(1)});
  ASSERT_TRUE(QTest::qWaitForWindowActive(&app.mainFrame()));
  for (const bool again : {false, true, true}) {
    clock.advance(std::chrono::seconds(2));
    QKeyEvent event(QEvent::KeyPress, Qt::Key_F8, Qt::NoModifier, QString(), again);
    QCoreApplication::sendEvent(app.mainFrame().windowHandle(), &event);
  }
  EXPECT_EQ(gate.requests.size(), 1);
}

TEST_F(HotkeyPresses, ManyAreCancelledAtOnceAfterAQuestion) {
  loadOrders({order(11), order(12, 301, "S"), order(13, 402), order(14)});
  set("HV_OPT_CONFIRM_FLAG", "YYY");
  inNextDialog([](QWidget& question) { static_cast<QDialog&>(question).reject(); });
  press(Qt::Key_F10);
  EXPECT_TRUE(gate.requests.isEmpty());
  inNextDialog([](QWidget& question) { question.findChild<QPushButton*>()->click(); });
  press(Qt::Key_F10);
  EXPECT_EQ(gate.requests, QStringList{R"(<ORDERS_REQUEST_BULKCANCEL OrderNoList="11,14," Channel="1" Skill="N" />)"});
}

TEST_F(HotkeyPresses, WhatCanNotBeSentIsTold) {
  loadOrders({order(1)});
  gate.connected = false;
  QString told;
  inNextDialog([&](QWidget& alert) {
    for (const QLabel* label : alert.findChildren<QLabel*>()) told += label->text();
    static_cast<QDialog&>(alert).accept();
  });
  press(Qt::Key_F8);
  EXPECT_TRUE(told.contains("Nothing was sent")) << told.toStdString();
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
  loadOrders({order(1)});
  app.m_bClosing = true;
  press(Qt::Key_F8);
  EXPECT_TRUE(gate.requests.isEmpty());
}
