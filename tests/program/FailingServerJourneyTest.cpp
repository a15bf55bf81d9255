// A server that refuses, hangs or closes at each step of the logon: the user hears of it, and can try again.
#include <QMenuBar>

#include "controls/grid/orders/CGridOrderBook.h"
#include "core/Deployment.h"
#include "model/ModelHost.h"
#include "orders/book/FillSummary.h"
#include "orders/pad/COrderTicketView.h"
#include "practice/control/Commands.h"
#include "program/Journey.h"
#include "resources/Text.h"
#include "session/accounts/CEAccountDlg.h"
#include "session/guard/CReConnectDlg.h"
#include "session/logon/CSSOLogonDlg.h"
#include "session/risk/CRiskDlg.h"
#include "shell/app/LayoutKeeper.h"
#include "shell/views/CChildFrame.h"

using namespace std::chrono_literals;
using namespace Qt::StringLiterals;

namespace {

const QString kOutOfOrder = u"Out of order"_s;
// Up to the risk notice, for a client with one account in each zone; and what is asked behind it, first and last.
constexpr const char* kLogonSteps[] = {"SSO_REQUEST_VERIFY", "SSO_PIN_VERIFY", "E_ACCOUNT_LIST_ALL",
                                       "E_ACCOUNT_LOGON_TUPLE"};
constexpr const char* kLoadSteps[] = {"ACCOUNTSETTINGS_LISTSEARCH", "NEW_VERSION_GET_INFO"};

class FailingServerJourney : public JourneyFixture {
 protected:
  static void reconnect(Program& program) { program.press(*program.await<CReConnectDlg>(), Text::ReConnect); }

  // The market has the request, and will never answer it.
  void hangAt(const char* request, const std::function<void()>& leadThere) {
    const int before = timesAsked(request);
    ignoreNext(request);
    leadThere();
    EXPECT_TRUE(isAsked(request, before)) << request;
  }
  // Of the lists of the accounts. Time must not run ahead of those that do come.
  static void awaitLastAnswer(Program& program) {
    const CMainStorage& model = program.app().m_mainStorage;
    ASSERT_TRUE(Script::waits([&] { return model.balances.GetPortfolio(u"880101"_s, u"MG"_s); }));
  }
  // In steps, for answers that were still on their way begin the wait anew.
  static bool passTimeUntil(platform::TestClock& clock, const std::function<bool()>& condition) {
    return Script::waits([&] { return condition() || (clock.advance(10s), false); });
  }
};

TEST_F(FailingServerJourney, ARefusalLeavesTheLogonDialogUsable) {
  registerFor(u"DEMO"_s);
  Program program;
  program.run([&] {
    const auto tryAndHear = [&] {
      program.logOn(u"888888"_s);
      const QStringList said = program.hears();
      market.run([](PracticeMarket& m) { m.faults = {}; });
      return said;
    };
    market.run([](PracticeMarket& m) { m.faults.refuseLogon = true; });
    EXPECT_EQ(tryAndHear(), QStringList{program.text(Text::LoginFailure)});
    // A code without a text means a wrong PIN only where the PIN was checked.
    market.run([](PracticeMarket& m) {
      m.faults.answers.push_back(
          {.request = u"E_ACCOUNT_LOGON_TUPLE"_s, .instead = u"<ANSWER API=\"%1\" Result=\"0\" FailCode=\"5\" />"_s});
    });
    EXPECT_EQ(tryAndHear(), QStringList{program.text(Text::LoginFailure)});
    for (const char* request : kLogonSteps) {
      refuseNext(request, kOutOfOrder);
      EXPECT_EQ(tryAndHear(), QStringList{kOutOfOrder}) << request;
    }

    refuseNext("ACCOUNTSETTINGS_LISTSEARCH", kOutOfOrder);
    program.logOn(u"888888"_s);
    program.acceptRisks();  // the message box offers to ask again
    EXPECT_EQ(program.alerts.take().value(0), kOutOfOrder + u'\n' + program.text(Text::SettingsNotLoaded));
  });
}

TEST_F(FailingServerJourney, ARefusalBehindTheLogonDialogOffersToConnectAnew) {
  registerFor(u"TWIN"_s);
  Program program;
  program.run([&] {
    program.logOn(u"222222"_s);
    refuseNext("E_ACCOUNT_LOGON_TUPLE", kOutOfOrder);
    program.press(*program.await<CEAccountDlg>(), Text::ConfirmButton);
    EXPECT_EQ(program.hears(), QStringList{kOutOfOrder});
    reconnect(program);
    program.press(*program.await<CEAccountDlg>(), Text::ConfirmButton);

    program.await<CRiskDlg>();
    cutLinks();
    market.run([](PracticeMarket& m) { m.faults.pinResult = u"5"_s; });
    reconnect(program);
    EXPECT_EQ(program.hears(), QStringList{program.text(Text::WrongPin)});
    program.awaitEnd();
    EXPECT_TRUE(program.app().restartArguments()) << "its logon dialog asks for the PIN";
  });
}

TEST_F(FailingServerJourney, WhatTheServerRefusesToLoadIsToldOnceAndCanBeAskedForAgain) {
  registerFor(u"DEMO"_s);
  market.run([](PracticeMarket& m) { runCommand(m, u"trade 880101 M 5 100"_s); });
  Program program;
  program.run([&] {
    for (const char* request : {"ORDERS_LISTBYACCOUNTID", "CASH_PORTFOLIO", "PUSH_REGISTER", "ORDERTYPE_LISTALL"})
      refuseNext(request, kOutOfOrder);
    program.alerts.confirms = false;
    program.logOn(u"888888"_s);
    program.acceptRisks();
    const QStringList said = program.hears();
    ASSERT_EQ(said.size(), 1);
    for (const int missing : {Text::MissingOrders, Text::MissingCash, Text::MissingUpdates, Text::MissingDetails})
      EXPECT_TRUE(said[0].contains(program.text(missing)));
    EXPECT_FALSE(said[0].contains(program.text(Text::MissingHoldings)));

    QWidget& frame = program.app().mainFrame();
    auto* sign = frame.findChild<QAbstractButton*>("missingDataPane");
    const auto* book = program.app().m_orderBooksHK.GetActiveWindow()->findChild<CGridOrderBook*>();
    EXPECT_TRUE(sign->isVisible());
    EXPECT_EQ(book->model()->rowCount(), 0);
    EXPECT_EQ(book->whyEmpty(), program.text(Text::ListNotLoaded));
    program.alerts.confirms = true;
    program.press(frame, sign->text());
    EXPECT_TRUE(Script::waits([&] { return !sign->isVisible() && book->model()->rowCount() > 0; }));
    const auto* pad = frame.findChild<COrderTicketView*>();
    EXPECT_TRUE(Script::waits([&] { return !pad->orderType().isEmpty(); }));
  });
}

// What an empty list says is painted with it: the client sees what held at that moment.
struct LastPainted : QObject {
  explicit LastPainted(GridView& list) : list(list) { list.viewport()->installEventFilter(this); }
  bool eventFilter(QObject*, QEvent* event) override {
    if (event->type() == QEvent::Paint) reason = list.whyEmpty();
    return false;
  }
  GridView& list;
  QString reason;
};

TEST_F(FailingServerJourney, AListThatHasComeWithoutEntriesNoLongerSaysThatItLoads) {
  registerFor(u"DEMO"_s);
  Program program;
  program.run([&] {
    refuseNext("ORDERS_LISTBYACCOUNTID", kOutOfOrder);
    program.alerts.confirms = false;
    program.logOn(u"888888"_s);
    program.acceptRisks();
    program.hears();
    LastPainted book(*program.app().m_orderBooksHK.GetActiveWindow()->findChild<CGridOrderBook*>());
    book.list.viewport()->update();
    EXPECT_TRUE(Script::waits([&] { return book.reason == program.text(Text::ListNotLoaded); }));
    program.alerts.confirms = true;
    // Else the answer may be there before anything is painted.
    market.run([](PracticeMarket& m) {
      m.faults.answers.push_back({.request = u"ORDERS_LISTBYACCOUNTID"_s, .delayMs = 1000});
    });
    QWidget& frame = program.app().mainFrame();
    program.press(frame, frame.findChild<QAbstractButton*>("missingDataPane")->text());
    EXPECT_TRUE(Script::waits([&] { return book.reason == program.text(Text::ListLoading); }));
    EXPECT_TRUE(Script::waits([&] { return book.reason == program.text(Text::NoRecords); }));
  });
}

TEST_F(FailingServerJourney, TheWindowsOpenOnceTheZonesOfTheAccountsAreKnown) {
  registerFor(u"DEMO"_s);
  Program program;
  program.run([&] {
    refuseNext("EXCHANGE_LISTALL", kOutOfOrder);
    program.alerts.confirms = false;
    program.logOn(u"888888"_s);
    program.press(*program.await<CRiskDlg>(), Text::Agree);
    EXPECT_TRUE(program.hears().value(0).contains(program.text(Text::MissingDetails)));
    EXPECT_FALSE(program.app().layout().isOpen()) << "an empty desktop would be saved in the place of the user's";

    QWidget& frame = program.app().mainFrame();
    EXPECT_FALSE(frame.findChild<QMenuBar*>()->actions().isEmpty());

    program.alerts.confirms = true;
    program.press(frame, frame.findChild<QAbstractButton*>("missingDataPane")->text());
    program.awaitDesktop();
    EXPECT_TRUE(program.app().m_orderBooksHK.GetActiveWindow());
  });
}

TEST_F(FailingServerJourney, ASessionGoesOnWithoutAnAnswerThatNeverComesOrSaysNothing) {
  registerFor(u"DEMO"_s);
  platform::TestClock& clock = stopTime();
  Program program;
  program.run([&] {
    ignoreNext("ORDERS_LISTBYACCOUNTID");
    market.run([](PracticeMarket& m) {
      m.faults.answers.push_back({.request = u"CASH_PORTFOLIO"_s, .instead = u"<ANSWER API=\"%1\" />"_s});
    });
    program.alerts.confirms = false;
    program.logOn(u"888888"_s);
    program.press(*program.await<CRiskDlg>(), Text::Agree);
    awaitLastAnswer(program);
    ASSERT_TRUE(passTimeUntil(clock, [&] { return program.app().m_mainStorage.AllLoaded; }));
    program.awaitDesktop();
    const QString said = program.hears().value(0);
    for (const int missing : {Text::MissingOrders, Text::MissingCash})
      EXPECT_TRUE(said.contains(program.text(missing)));
    EXPECT_FALSE(said.contains(program.text(Text::MissingHoldings)));
  });
}

TEST_F(FailingServerJourney, AUserWhoseAccountComesLateHasTheWindowsOfTheirLevel) {
  registerFor(u"DEMO"_s);
  platform::TestClock& clock = stopTime();
  Program program;
  program.run([&] {
    CHalvexClientApp& app = program.app();
    ignoreNext("ACCOUNT_LISTSINGLE");
    program.alerts.confirms = false;
    program.logOn(u"888888"_s);
    program.press(*program.await<CRiskDlg>(), Text::Agree);
    awaitLastAnswer(program);
    ASSERT_TRUE(passTimeUntil(clock, [&] { return app.m_mainStorage.AllLoaded; }));
    ASSERT_TRUE(Script::waits([&] { return app.layout().isOpen(); }));
    program.hears();
    const auto* book = app.m_orderBooksHK.GetActiveWindow();
    const auto isSum = [](QWidget* part) { return dynamic_cast<FillSummary*>(part) && !part->isHidden(); };
    const auto hasSums = [&] { return std::ranges::any_of(book->findChildren<QWidget*>(), isSum); };
    EXPECT_FALSE(hasSums());
    program.alerts.confirms = true;
    program.press(app.mainFrame(), app.mainFrame().findChild<QAbstractButton*>("missingDataPane")->text());
    EXPECT_TRUE(Script::waits(hasSums));
  });
}

TEST_F(FailingServerJourney, WhatIsMissingIsToldUntilItComes) {
  registerFor(u"DEMO"_s);
  Program program;
  program.run([&] {
    program.logOn(u"888888"_s);
    program.acceptRisks();
    program.alerts.confirms = false;
    const auto* sign = program.app().mainFrame().findChild<QAbstractButton*>("missingDataPane");
    for (const auto& [window, request, missing] :
         {std::tuple(program.app().m_cashSummaries.GetActiveWindow(), "CASH_PORTFOLIO", int(Text::MissingCash)),
          {program.app().m_orderBooksHK.GetActiveWindow(), "ORDERS_LISTBYACCOUNTID", Text::MissingOrders}}) {
      const auto refresh = [&] { program.press(*window, Text::RefreshButton); };
      program.alerts.take();
      refuseNext(request, kOutOfOrder);
      refresh();
      EXPECT_TRUE(program.hears().value(0).contains(program.text(missing))) << request;
      EXPECT_TRUE(sign->isVisible()) << request;
      refresh();
      EXPECT_TRUE(Script::waits([&] { return !sign->isVisible(); })) << request;
    }
  });
}

TEST_F(FailingServerJourney, ARefreshThatNeverComesIsTold) {
  registerFor(u"DEMO"_s);
  platform::TestClock& clock = stopTime();
  Program program;
  program.run([&] {
    program.logOn(u"888888"_s);
    program.acceptRisks();
    program.alerts.confirms = false;
    auto& app = program.app();
    for (const auto& [window, request, missing] :
         {std::tuple(app.m_cashSummaries.GetActiveWindow(), "CASH_PORTFOLIO", int(Text::MissingCash)),
          {app.m_windows.find(WindowKind::InstrumentBalanceView), "INSTRUMENTBALANCE_LISTSEARCH",
           Text::MissingHoldings},
          {app.m_windows.find(WindowKind::TriggerPriceInput), "ACCOUNTTRIGGERPRICE_LISTBYACCOUNTID",
           Text::MissingAlerts},
          {app.m_orderBooksHK.GetActiveWindow(), "ORDERS_LISTBYACCOUNTID", Text::MissingOrders}}) {
      program.alerts.take();
      hangAt(request, [&] { program.press(*window, Text::RefreshButton); });
      QString said;
      EXPECT_TRUE(passTimeUntil(clock, [&] { return !(said = program.alerts.take().value(0)).isEmpty(); })) << request;
      EXPECT_TRUE(said.contains(program.text(missing))) << request;
    }
  });
}

TEST_F(FailingServerJourney, ASilentServerIsNoticed) {
  registerFor(u"DEMO"_s);
  platform::TestClock& clock = stopTime();
  Program program;
  const int silence = linkFailureText(LinkFailure::NoAnswer);
  program.run([&] {
    const auto awaitReconnectDialog = [&] {
      ASSERT_TRUE(passTimeUntil(clock, [&] { return program.find<CReConnectDlg>(); }));
      EXPECT_TRUE(program.says(*program.find<CReConnectDlg>(), program.text(silence)));
    };
    auto& front = *program.await<CSSOLogonDlg>();
    for (const char* request : kLogonSteps) {
      hangAt(request, [&] { program.logOn(u"888888"_s); });
      EXPECT_TRUE(passTimeUntil(clock, [&] { return program.says(front, program.text(silence)); })) << request;
    }

    // It takes the connection, but never begins to make it secure.
    market.run([](PracticeMarket& m) { m.trading.pauseAccepting(); });
    program.logOn(u"888888"_s);
    awaitReconnectDialog();
    market.run([](PracticeMarket& m) { m.trading.resumeAccepting(); });
    reconnect(program);

    hangAt(kLoadSteps[0], [&] { program.press(*program.await<CRiskDlg>(), Text::Agree); });
    awaitLastAnswer(program);
    awaitReconnectDialog();
    cutLinks();  // with what the market has not read of it yet
    hangAt(kLoadSteps[1], [&] { reconnect(program); });
    awaitLastAnswer(program);
    EXPECT_TRUE(passTimeUntil(clock, [&] { return program.app().m_mainStorage.AllLoaded; })) << "the rest is there";
  });
}

TEST_F(FailingServerJourney, ALinkThatIsClosedAtAnyStepIsMadeAnew) {
  registerFor(u"DEMO"_s);
  Program program;
  program.run([&] {
    market.run([](PracticeMarket& m) { m.faults.cutAfterSent = 20; });  // in the middle of its first message
    program.logOn(u"888888"_s);
    program.await<CReConnectDlg>();
    for (const char* request : kLogonSteps) {
      hangAt(request, [&] { reconnect(program); });
      cutLinks();
    }
    reconnect(program);
    hangAt(kLoadSteps[0], [&] { program.press(*program.await<CRiskDlg>(), Text::Agree); });
    cutLinks();
    hangAt(kLoadSteps[1], [&] { reconnect(program); });  // the risks were accepted once, and that is enough
    cutLinks();
    reconnect(program);
    program.awaitDesktop();
  });
}

TEST_F(FailingServerJourney, RisksThatAreAcceptedDuringANewLogonWaitForItsEnd) {
  registerFor(u"DEMO"_s);
  Program program;
  program.run([&] {
    program.logOn(u"888888"_s);
    auto& risks = *program.await<CRiskDlg>();
    cutLinks();
    hangAt("E_ACCOUNT_LOGON_TUPLE", [&] { reconnect(program); });
    program.press(risks, Text::Agree);
    cutLinks();
    reconnect(program);
    program.awaitDesktop();
    EXPECT_EQ(timesAsked("ACCOUNTSETTINGS_LISTSEARCH"), 1);
  });
}

TEST_F(FailingServerJourney, WithoutItsAuthorityTheProgramTrustsNobody) {
  registerFor(u"DEMO"_s);
  ASSERT_TRUE(QFile::remove(Deployment::current().certificateAuthority));
  Program program;
  program.run([&] {
    program.logOn(u"888888"_s);
    const QString why = program.text(linkFailureText(LinkFailure::AuthorityUnreadable));
    EXPECT_TRUE(program.reads(*program.await<CSSOLogonDlg>(), why));
    EXPECT_EQ(timesAsked("LogonReq"), 0);
  });
}

TEST_F(FailingServerJourney, AServerThatIsNotTheBrokersGetsNothing) {
  registerFor(u"DEMO"_s);
  Program program;
  program.run([&] {
    market.run([](PracticeMarket& m) { m.trading.useTls(m.folder.tls(Certificate::Expired)); });
    program.logOn(u"888888"_s);
    EXPECT_TRUE(
        program.reads(*program.await<CSSOLogonDlg>(), textOf(linkFailureText(LinkFailure::CertificateExpired))));
    EXPECT_EQ(timesAsked("LogonReq"), 0);
    market.run([](PracticeMarket& m) { m.trading.useTls(m.folder.tls(Certificate::Good)); });
    program.logOn(u"888888"_s);
    program.acceptRisks();
  });
}

}  // namespace
