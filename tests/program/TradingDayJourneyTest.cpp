// What can happen to a session while the user sits at the desktop.
#include <QTableView>

#include "model/ModelHost.h"
#include "orders/book/COrderBookHKG.h"
#include "practice/trading/TradingSession.h"
#include "program/Journey.h"
#include "resources/Text.h"
#include "session/accounts/CEAccountDlg.h"
#include "session/guard/CLockDlg.h"
#include "session/guard/CLogout.h"
#include "session/guard/CReConnectDlg.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"
#include "support/MarketOrders.h"

using namespace std::chrono_literals;
using namespace Qt::StringLiterals;

namespace {

class TradingDayJourney : public JourneyFixture {
 protected:
  static void enter(Program& program, const QString& pin = u"888888"_s) {
    program.logOn(pin);
    if (pin == u"222222") program.press(*program.await<CEAccountDlg>(), Text::ConfirmButton);
    program.acceptRisks();
  }
  // Which windows there are, and where.
  static QStringList places(Program& program) {
    QStringList all;
    const auto add = [&](const QWidget* window) {
      QDebug(&all.emplace_back()) << static_cast<const void*>(window) << window->pos();
    };
    add(&program.app().mainFrame());
    for (const QWidget* frame : program.app().mainFrame().desktop().frames()) add(frame);
    return all;
  }

  // The client trades over the telephone.
  void tradeElsewhere(const QString& accountId, const QString& type) {
    market.run([&](PracticeMarket& m) { m.busyClient.start(*m.accounts.find(accountId, type), 20, 1000); });
    ASSERT_TRUE(Script::waits([&] { return !market.run([](PracticeMarket& m) { return m.busyClient.isRunning(); }); }));
  }
  // Until the order book on the desktop has the market's orders of this account in Hong Kong and China, and no other.
  testing::AssertionResult bookShowsOrdersOf(Program& program, const QString& accountId) {
    const auto ofMarket = [&](PracticeMarket& m) {
      QMap<QString, int> states;
      for (const Order& order : m.orders.all())
        if (order.account->id == accountId && !order.account->isGlobal) states[order.number] = int(order.status);
      return states;
    };
    QMap<QString, int> shown;
    const bool agree = Script::waits([&] {
      const auto* book = program.app().mainFrame().findChild<COrderBookHKG*>();
      const auto* grid = book ? book->findChild<CGridOrderBook*>() : nullptr;
      shown.clear();
      for (int row = 0; grid && row < grid->model()->rowCount(); ++row)
        if (const COrders* order = grid->record(row)) shown[order->OrderNo] = order->Status;
      return !shown.isEmpty() && shown == market.run(ofMarket);
    });
    QString both;
    QDebug(&both) << "book:" << shown << "\nmarket:" << market.run(ofMarket);
    return testing::AssertionResult(agree) << both.toStdString();
  }

  static QWidget& switchTo(Program& program, int row) {
    program.choose(opening(WindowKind::EAccountView));
    QWidget* window = nullptr;
    if (!Script::waits([&] { return window = program.app().m_windows.find(WindowKind::EAccountView); }))
      throw Script::Stop{"There is no window to switch accounts in"};
    window->findChildren<QTableView*>().first()->selectRow(row);
    program.press(Qt::Key_Return);
    return *window;
  }
  QString savedWindows(const QString& accountId) {
    return market.run([&](PracticeMarket& m) { return m.settings.of(accountId)[u"HV_W_Wnd"_s]; });
  }
};

TEST_F(TradingDayJourney, TwoLostLinksAndADayEnd) {
  registerFor(u"DEMO"_s);
  Program program;
  program.run([&] {
    enter(program);
    const auto before = places(program);
    ASSERT_GT(before.size(), 2);
    for (const bool isRestart : {false, true}) {
      isRestart ? market.restart() : cutLinks();
      auto& dialog = *program.await<CReConnectDlg>();
      EXPECT_TRUE(dialog.windowTitle().endsWith(program.text(Text::ConnectionBrokenTitle)));
      EXPECT_TRUE(program.says(dialog, program.text(Text::Broken)));
      EXPECT_FALSE(program.app().isConnected());
      const int logons = timesAsked("LogonReq");
      tradeElsewhere(u"880101"_s, u"M"_s);
      EXPECT_EQ(timesAsked("LogonReq"), logons) << "nothing connects by itself";

      program.press(dialog, Text::ReConnect);
      program.awaitDesktop();
      EXPECT_TRUE(bookShowsOrdersOf(program, u"880101"_s));
      tradeElsewhere(u"880101"_s, u"M"_s);  // pushes come again, too
      EXPECT_TRUE(bookShowsOrdersOf(program, u"880101"_s));
      EXPECT_EQ(places(program).join(u'\n').toStdString(), before.join(u'\n').toStdString());
    }

    // The other zone's day ends without a word.
    program.alerts.take();
    const int loads = timesAsked("CASHBALANCE_LISTSEARCH");
    market.run([](PracticeMarket& m) {
      m.trading.pushToAll(TradingServer::push("PUSH_DAYEND").attr("Zone", "ZoneB").text());
    });
    EXPECT_TRUE(isAsked("CASHBALANCE_LISTSEARCH", loads));
    EXPECT_TRUE(program.alerts.take().isEmpty());

    market.run([](PracticeMarket& m) { m.endDay(); });
    program.awaitEnd();
    EXPECT_EQ(program.alerts.take(), QStringList{program.text(Text::SystemDateChanged)});
  });
}

TEST_F(TradingDayJourney, WhatHappensWhileTheListsLoadIsNotMissed) {
  registerFor(u"DEMO"_s);
  market.run([](PracticeMarket& m) {
    Order& order = m.orders.place(demoOrder(m, 'B', "00728", 1000, 40.5));
    m.traffic.onAdded = [&m, &order](const TrafficLog::Entry& entry) {
      // This is asked right after the list of orders.
      if (entry.name != u"ORDERS_FILL_LISTBYACCOUNTID" || !order.isWorking()) return;
      m.orders.fill(order, order.quantity, order.price);
      m.trading.flushPushes();
    };
  });
  Program program;
  program.run([&] {
    enter(program);
    EXPECT_TRUE(bookShowsOrdersOf(program, u"880101"_s));
  });
}

TEST_F(TradingDayJourney, AServerThatStaysAwayIsOfferedUntilTheUserShutsDown) {
  registerFor(u"DEMO"_s);
  // No time passes for the program: it sees the loss because it is told, not because it has waited.
  stopTime();
  Program program;
  program.run([&] {
    enter(program);
    market.run([](PracticeMarket& m) { m.trading.close(); });
    cutLinks();
    program.press(*program.await<CReConnectDlg>(), Text::ReConnect);
    ASSERT_TRUE(Script::waits([&] {
      const auto* again = program.find<CReConnectDlg>();
      return again && program.says(*again, program.text(Text::CannotConnect));
    }));
    EXPECT_TRUE(program.says(*program.find<CReConnectDlg>(), textOf(linkFailureText(LinkFailure::Unreachable))));
    program.press(*program.find<CReConnectDlg>(), Text::ShutdownButton);
    program.awaitEnd();
  });
}

TEST_F(TradingDayJourney, TheServerEndsTheSessionAndNothingIsAsked) {
  registerFor(u"DEMO"_s);
  const std::tuple<const char*, int, int> ends[] = {
      {"PUSH_MON_KICKOUT", Text::LoggedOnElsewhere, Text::LoggedOnElsewhereAdvice},
      {"PUSH_MON_FORCELOGOFF", Text::LoggedOffByServer, Text::LoggedOffByServerAdvice}};
  for (const auto& [push, said, advice] : ends) {
    for (const bool isLocked : {false, true}) {
      Program program;
      program.run([&] {
        enter(program);
        if (isLocked) {
          program.choose(Command::LockApplication);
          program.await<CLockDlg>();
        }
        market.run([&](PracticeMarket& m) { m.trading.pushToAll(TradingServer::push(push).text()); });
        program.awaitEnd();
        EXPECT_EQ(program.alerts.take(), QStringList{program.text(said) + u"\n\n"_s + program.text(advice)});
      });
    }
  }
  EXPECT_EQ(timesAsked("ACCOUNTSETTINGS_UPDATE"), 0);
}

TEST_F(TradingDayJourney, ANewLinkDoesNotOpenALockedScreen) {
  registerFor(u"DEMO"_s);
  Program program;
  program.run([&] {
    enter(program);
    program.click(Command::LockApplication);  // the menu is built anew while its handler waits for the lock
    auto& lock = *program.await<CLockDlg>();
    const int loads = timesAsked("NEW_VERSION_GET_INFO");
    cutLinks();
    program.press(*program.await<CReConnectDlg>(), Text::ReConnect);
    ASSERT_TRUE(isAsked("NEW_VERSION_GET_INFO", loads));
    ASSERT_TRUE(Script::waits([&] { return program.app().m_mainStorage.AllLoaded; }));
    program.type(lock, Text::UnlockPassword, u"888888"_s);
    EXPECT_FALSE(program.app().mainFrame().isVisible());
    program.press(lock, Text::Unlock);
    program.awaitDesktop();
  });
}

TEST_F(TradingDayJourney, OtherAccountsTakeOverWithWindowsAndDataOfTheirOwn) {
  registerFor(u"TWIN"_s);
  market.run([](PracticeMarket& m) {
    m.settings.of(u"880102"_s)[u"HV_W_Wnd"_s] = u"HV_W_OrdBkHK,HV_W_Clock;Y"_s;
    m.settings.of(u"880112"_s)[u"HV_W_Wnd"_s] = u"HV_W_OrdBkHK;Y"_s;
  });
  Program program;
  CHalvexClientApp& app = program.app();
  program.run([&] {
    tradeElsewhere(u"880102"_s, u"M"_s);
    tradeElsewhere(u"880112"_s, u"U"_s);
    enter(program, u"222222"_s);
    EXPECT_TRUE(bookShowsOrdersOf(program, u"880102"_s));
    EXPECT_TRUE(app.m_windows.find(WindowKind::ClockView));

    switchTo(program, 0);  // those that the user has
    EXPECT_TRUE(Script::waits([&] { return !app.m_windows.find(WindowKind::EAccountView); }));
    EXPECT_EQ(timesAsked("E_ACCOUNT_SWITCH_LOGON_TUPLE"), 0);
    QTest::qWait(int(platform::kTimeToSee.count()));  // an Enter at once would be meant for the window that has closed

    switchTo(program, 1);
    ASSERT_TRUE(Script::waits([&] { return app.GetUserID() == u"880112"; }));
    program.awaitDesktop();
    EXPECT_TRUE(app.mainFrame().windowTitle().endsWith(u"880112"));
    EXPECT_FALSE(app.m_windows.find(WindowKind::ClockView));
    tradeElsewhere(u"880102"_s, u"M"_s);
    tradeElsewhere(u"880112"_s, u"U"_s);
    EXPECT_TRUE(bookShowsOrdersOf(program, u"880112"_s));

    cutLinks();
    program.press(*program.await<CReConnectDlg>(), Text::ReConnect);
    program.awaitDesktop();
    EXPECT_EQ(app.GetUserID(), "880112");

    program.alerts.take();
    program.choose(Command::Exit);
    program.press(*program.await<CLogout>(), Text::SaveLayoutButton);
    program.awaitEnd();
    EXPECT_EQ(program.alerts.take(), QStringList());
  });
  EXPECT_EQ(savedWindows(u"880102"_s), "HV_W_OrdBkHK,HV_W_Clock;Y");
  market.run([](PracticeMarket& m) {
    EXPECT_TRUE(m.settings.of(u"880112"_s).contains(u"HV_POS_OrdBkHK_0"_s));
    EXPECT_FALSE(m.settings.of(u"880112"_s).contains(u"HV_POS_Clock"_s));
  });
}

TEST_F(TradingDayJourney, ASwitchThatFailsLeavesTheFormerAccounts) {
  registerFor(u"TWIN"_s);
  platform::TestClock& clock = stopTime();
  Program program;
  program.run([&] {
    enter(program, u"222222"_s);
    // The server has switched, but never says so.
    ignoreNext("E_ACCOUNT_SWITCH_LOGON_TUPLE");
    QWidget& window = switchTo(program, 1);
    ASSERT_TRUE(isAsked("E_ACCOUNT_SWITCH_LOGON_TUPLE"));
    clock.advance(30s);
    program.press(*program.await<CReConnectDlg>(), Text::ReConnect);
    program.awaitDesktop();
    EXPECT_EQ(program.app().GetUserID(), "880102");
    EXPECT_TRUE(
        market.run([](PracticeMarket& m) { return m.trading.sessions().back()->account(u"880102"_s, u"M"_s); }));

    market.run([](PracticeMarket& m) {
      m.faults.answers.push_back(
          {.request = u"E_ACCOUNT_SWITCH_LOGON_TUPLE"_s, .instead = u"<ANSWER API=\"%1\" Result=\"0\" />"_s});
    });
    program.alerts.take();
    program.press(window, Text::ConfirmButton);
    EXPECT_EQ(program.hears(), QStringList{program.text(Text::AccountSwitchFailed)});
    program.press(*program.await<CLogout>(), Text::DoNotSaveLayoutButton);
    program.awaitEnd();
  });
}

}  // namespace
