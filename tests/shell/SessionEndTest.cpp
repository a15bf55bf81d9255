// The ways out of a session: closing, being away for too long, a locked screen.
#include <QLabel>
#include <QPushButton>
#include <QTest>

#include <csignal>

#include "platform/windows/KeyboardPlace.h"
#include "resources/Text.h"
#include "shell/app/LayoutKeeper.h"
#include "shell/app/LogonChain.h"
#include "shell/app/SystemEnd.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CIdleTimeoutDlg.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/frame/ScreenLock.h"
#include "shell/requests/WatchedRequests.h"
#include "tests/support/AlertWatch.h"
#include "tests/support/Dialogs.h"
#include "tests/support/FakeSession.h"
#include "tests/support/Hands.h"
#include "tests/support/ShellFixture.h"

using namespace std::chrono_literals;
using Logout = SessionControl::Logout;

namespace {

struct SessionEnd : ShellFixture {
  platform::TestClock clock;
  FakeSession* session = new FakeSession;

  SessionEnd() {
    app.setSession(std::unique_ptr<SessionControl>(session));
    app.m_windows.provide<PlainView>(WindowKind::InstrumentBalanceView);
    app.m_mainStorage.settings.request();
    answerAll();
    file("EXCHANGE_LISTALL", "<ANSWERS><ROW Exchange='HKG' Zone='ZoneA'/></ANSWERS>");
    file("EXCHANGEACCOUNTTYPE_LISTALL", "<ANSWERS><ROW Exchange='HKG' AccountType='M'/></ANSWERS>");
    file("ACCOUNTTYPE_LIST_TUPLE",
         "<ANSWERS><ROW AccountID='U1' AccountType='M' AccountTypeStatus='1' Restriction='NNNNNNNNNNYY'/></ANSWERS>");
    app.layout().OnOpenLayout(true);
    settle();
    gate.requests.clear();
  }
  // The program's own loop, for as long as it takes it to end.
  static bool runsToItsEnd() {
    QTimer limit;
    QObject::connect(&limit, &QTimer::timeout, [] { QCoreApplication::exit(1); });
    limit.start(5000);
    return QCoreApplication::exec() == 0;
  }
  void limitIdleTime(const QString& minutes) {
    app.m_mainStorage.accounts.SetSetting("HV_OPT_INACTIVE_TIMEOUT", minutes);
    app.m_mainStorage.options.LoadFromSettings();
  }
  QString loggedOffAnd(int told) const {
    const QString advice = app.GetText(Text::LoggedOffByServerAdvice);
    return app.GetText(Text::LoggedOffByServer) + QStringLiteral("\n\n") + advice + u'\n' + app.GetText(told);
  }
  bool savesLayout() const { return gate.namesSent().contains("ACCOUNTSETTINGS_UPDATE"); }
};

struct UnreadAtSessionEnd : SessionEnd, testing::WithParamInterface<bool> {};

}  // namespace

TEST_F(SessionEnd, EndsWhenTheServerHasTheLayout) {
  app.m_windows.openOrRaise(WindowKind::InstrumentBalanceView);
  app.mainFrame().close();
  settle();
  ASSERT_TRUE(savesLayout());
  EXPECT_TRUE(gate.requests.last().contains("SettingName=\"HV_W_Wnd\" SettingValue=\"HV_W_InstBal;Y\""));
  QTimer::singleShot(0, [&] { answerAll(); });
  EXPECT_TRUE(runsToItsEnd());
}

TEST_F(SessionEnd, TellsWhenTheLayoutWasNotSavedAndEndsAllTheSame) {
  app.mainFrame().PostClose();
  settle();
  bool told = false;
  inNextDialog([&](QWidget& alert) {
    told = true;
    alert.findChild<QPushButton*>()->click();
  });
  QTimer::singleShot(0, [&] { clock.advance(10s); });
  EXPECT_TRUE(runsToItsEnd());
  EXPECT_TRUE(told);
}

TEST_F(SessionEnd, GoesOnWhenTheUserThinksBetterOfIt) {
  session->logout = [] { return Logout::Cancel; };
  app.mainFrame().close();
  settle();
  EXPECT_TRUE(app.mainFrame().isVisible());
  EXPECT_FALSE(app.m_bClosing);
  clock.advance(45s);
  EXPECT_TRUE(gate.namesSent().contains("HEARTBEAT"));
}

TEST_F(SessionEnd, WhoLeavesBeforeAnOrderIsAnsweredIsAskedAgain) {
  AlertWatch alerts;
  alerts.confirms = false;
  gate.answers["ORDERS_CREATE"] = "<ANSWER OrderNo='1'/>";
  WatchedRequests orders(app.mainFrame(), RequestSubject::NewOrder);
  ASSERT_TRUE(orders.send(QStringLiteral("<ORDERS_CREATE Qty='100' />")));
  app.mainFrame().close();
  settle();
  EXPECT_EQ(alerts.take(), QStringList(app.GetText(Text::LeaveUnanswered)));
  EXPECT_FALSE(app.m_bClosing);
  answerAll();
  app.mainFrame().close();
  settle();
  EXPECT_EQ(alerts.take(), QStringList());
  EXPECT_TRUE(app.m_bClosing);
}

TEST_F(SessionEnd, AsksNothingWhenTheSessionIsOverAnyway) {
  session->logout = [] {
    ADD_FAILURE() << "asked";
    return Logout::Cancel;
  };
  app.m_bForcedOff = true;
  app.mainFrame().PostClose();
  EXPECT_TRUE(runsToItsEnd());
  EXPECT_FALSE(savesLayout());
}

TEST_F(SessionEnd, AForcedLogOffTellsOfWhatHadNoAnswerYet) {
  AlertWatch alerts;
  WatchedRequests payments(app.mainFrame(), RequestSubject::Cash);
  ASSERT_TRUE(payments.send(QStringLiteral("<CASHVOUCHER_INSERT />")));
  // Another reason comes while the first one is read.
  QTimer::singleShot(0, &app.mainFrame(), [this] { push("PUSH_DAYEND", "<ANSWER Zone='ZoneA'/>"); });
  push("PUSH_MON_FORCELOGOFF", "<ANSWER/>");
  EXPECT_EQ(alerts.take(), QStringList(loggedOffAnd(Text::CashInDoubt)));
}

// It may stand before an empty chair, or wait behind the locked screen: with the program it would be gone.
INSTANTIATE_TEST_SUITE_P(RefusedOrOverdue, UnreadAtSessionEnd, testing::Bool());

TEST_P(UnreadAtSessionEnd, IsToldWithTheForcedLogOff) {
  const bool isRefused = GetParam();
  struct Pad : CApiProcessor {
    WatchedRequests orders{*this, RequestSubject::OrderChange};
  } pad;
  AlertWatch alerts;
  alerts.answers = false;
  ASSERT_TRUE(pad.orders.send(QStringLiteral("<ORDERS_REQUEST_CANCEL OrderNo='7' />")));
  const auto logOff = [&] {
    alerts.take();
    alerts.answers = true;
    push("PUSH_MON_FORCELOGOFF", "<ANSWER/>");
  };
  if (isRefused) {
    gate.answers["ORDERS_REQUEST_CANCEL"] = "<ERRORS/>";
    answerAll();
    logOff();
    MessageDialog::saying(app.GetText(Text::RefusedWithoutReason))->accept();
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
  } else {
    inNextDialog([&](QWidget& unread) {
      logOff();
      static_cast<QDialog&>(unread).accept();
    });
    clock.advance(11s);
  }
  settle();
  EXPECT_EQ(alerts.take(), QStringList(loggedOffAnd(isRefused ? Text::RefusedWithoutReason : Text::OrderOverdue)));
  EXPECT_EQ(app.mainFrame().unfinishedWork(), QString());
  app.m_bForcedOff = false;
}

TEST_F(SessionEnd, AForcedLogOffWinsOverTheQuestion) {
  session->logout = [this] {
    app.m_bForcedOff = true;
    app.mainFrame().PostClose();
    QDialog question;
    question.exec();  // nobody answers
    return Logout::SaveLayout;
  };
  app.mainFrame().PostClose();
  EXPECT_TRUE(runsToItsEnd());
  EXPECT_FALSE(savesLayout());
}

TEST_F(SessionEnd, WhoIsAwayForTooLongIsAskedAndThenLoggedOff) {
  limitIdleTime("10");
  app.m_windows.openOrRaise(WindowKind::InstrumentBalanceView);
  const std::function<void(QWidget&)> answers[] = {
      [](QWidget& dialog) { dialog.findChild<QPushButton*>("stay")->click(); },
      [](QWidget& dialog) { QTest::keyClick(&dialog, Qt::Key_7); },
      [](QWidget& dialog) { QTest::keyClick(&dialog, Qt::Key_Tab); },
      [](QWidget& dialog) { QTest::mouseClick(&dialog, Qt::LeftButton, {}, QPoint(2, 2)); },
      [this](QWidget&) { hands::click(app.mainFrame().geometry().topLeft()); }};
  size_t asked = 0;
  for (const auto& answer : answers) {
    clock.advance(9min + 28s);
    settle();
    EXPECT_FALSE(platform::frontDialog());
    inNextDialog([&](QWidget& dialog) {
      ++asked;
      answer(dialog);
    });
    clock.advance(3s);
    settle();
  }
  EXPECT_EQ(asked, std::size(answers));

  clock.advance(9min + 28s);
  settle();
  inNextDialog([&](QWidget& dialog) {
    const auto* rest = dialog.findChild<QLabel*>("rest");
    EXPECT_TRUE(rest->text().contains("30 seconds"));
    clock.advance(30s);
    EXPECT_TRUE(rest->text().contains(" 0 seconds"));
    EXPECT_TRUE(app.m_windows.find(WindowKind::InstrumentBalanceView));
    clock.advance(1s);
    EXPECT_FALSE(app.m_windows.find(WindowKind::InstrumentBalanceView));
    EXPECT_FALSE(dialog.findChild<QPushButton*>("stay")->isVisible());
    QTest::keyClick(&dialog, Qt::Key_7);  // it is too late to stay
    settle();
    EXPECT_TRUE(dialog.findChild<QPushButton*>("logIn")->isVisible());
    static_cast<QDialog&>(dialog).reject();
  });
  clock.advance(3s);
  EXPECT_TRUE(runsToItsEnd());
}

TEST_F(SessionEnd, WhoWakesTheComputerTheNextMorningIsLoggedOff) {
  limitIdleTime("10");
  app.m_windows.openOrRaise(WindowKind::InstrumentBalanceView);
  QPushButton reconnect;
  bool isPressed = false, isOver = false;
  QObject::connect(&reconnect, &QPushButton::clicked, [&] { isPressed = true; });
  reconnect.show();
  clock.sleep(8h);
  QTest::keyClick(&reconnect, Qt::Key_Space);
  QTest::mouseClick(&reconnect, Qt::LeftButton);
  EXPECT_FALSE(isPressed);
  inNextDialog([&](QWidget& dialog) {
    settle();
    isOver = dialog.findChild<QPushButton*>("logIn")->isVisible();
    static_cast<QDialog&>(dialog).done(0);
  });
  clock.advance(1s);
  settle();
  EXPECT_TRUE(isOver);
  EXPECT_FALSE(app.m_windows.find(WindowKind::InstrumentBalanceView));
}

TEST_F(SessionEnd, WhoIsAskedBeforeTheComputerSleepsCannotStayAfterwards) {
  CIdleTimeoutDlg dialog(30);
  dialog.show();
  clock.sleep(8h);
  dialog.findChild<QPushButton*>("stay")->click();
  EXPECT_TRUE(dialog.findChild<QPushButton*>("logIn")->isVisible());
  EXPECT_TRUE(app.m_bClosing);
}

TEST_F(SessionEnd, WhoeverWorksInAnyWindowIsNotAway) {
  limitIdleTime("10");
  QDialog beside;
  beside.show();
  const std::function<void()> work[] = {
      [&] { QTest::keyClick(&beside, Qt::Key_Down); }, [&] { QTest::mouseClick(&beside, Qt::LeftButton); },
      [&] {
        QWheelEvent turn({9, 9}, beside.mapToGlobal(QPointF(9, 9)), {}, {0, 120}, {}, {}, Qt::NoScrollPhase, false);
        QCoreApplication::sendEvent(beside.windowHandle(), &turn);
      },
      [&] { QTest::keyClick(&app.mainFrame(), Qt::Key_F9); }};
  for (const auto& touch : work) {
    clock.advance(9min);
    touch();
    settle();
    EXPECT_FALSE(platform::frontDialog()) << &touch - work;
  }
}

TEST_F(SessionEnd, WhoStaysKeepsHisWindows) {
  app.m_windows.openOrRaise(WindowKind::InstrumentBalanceView);
  CIdleTimeoutDlg dialog(30);
  dialog.show();
  clock.advance(12s);
  dialog.findChild<QPushButton*>("stay")->click();
  clock.advance(60s);
  EXPECT_TRUE(app.m_windows.find(WindowKind::InstrumentBalanceView));
  EXPECT_FALSE(app.m_bClosing);
}

TEST_F(SessionEnd, WhenTheSystemEndsItNoSettingIsLost) {
  const SystemEnd end(app);
  app.m_mainStorage.settings.send(QList<std::pair<QString, QString>>{{"HV_OPT_TRIED", "Y"}});
  raise(SIGTERM);
  EXPECT_TRUE(runsToItsEnd());
  QFile settings(qEnvironmentVariable("HALVEX_SETTINGS"));
  ASSERT_TRUE(settings.open(QFile::ReadOnly));
  EXPECT_TRUE(settings.readAll().contains("HV_OPT_TRIED")) << "it was sent, but not answered";
}

TEST_F(SessionEnd, WhenTheSystemEndsItTheLogonDoesNotStartItAgain) {
  const SystemEnd end(app);
  inNextDialog([](QWidget&) { raise(SIGTERM); });
  const QByteArray wrongPin = "<ANSWER API='SSO_PIN_VERIFY'/>";
  QTimer::singleShot(0, [&] { app.logon().OnDisconnect({}, XmlNode::parse(wrongPin)); });
  EXPECT_TRUE(runsToItsEnd());
  EXPECT_FALSE(app.restartArguments());
}

TEST_F(SessionEnd, ALockedScreenShowsNothingOfTheDesktop) {
  app.mainFrame().showNormal();
  const QRect place = app.mainFrame().geometry();
  session->lock = [&] {
    EXPECT_FALSE(app.mainFrame().isVisible());
    app.mainFrame().setGeometry(place.translated(0, -37));  // as GNOME does
  };
  app.m_commands.run(Command::LockApplication);
  EXPECT_TRUE(app.mainFrame().isVisible());
  EXPECT_EQ(app.mainFrame().geometry(), place);
  session->lock = [&] { app.m_bForcedOff = true; };
  app.m_commands.run(Command::LockApplication);
  EXPECT_FALSE(app.mainFrame().isVisible());
}

TEST_F(SessionEnd, WhatComesUpBehindTheLockWaitsForTheUser) {
  AlertWatch alerts;
  alerts.answers = false;
  CInformationDlg::TellAside(Text::Alert, QStringLiteral("HKD 100.00"));
  QPointer<QWidget> report = app.mainFrame().findChild<CInformationDlg*>();
  ASSERT_TRUE(report && report->isVisible());
  alerts.take();
  alerts.answers = true;

  session->lock = [&] {
    QTimer::singleShot(50, [&] {
      EXPECT_FALSE(report->isVisible());
      EXPECT_EQ(alerts.take(), QStringList());
      app.mainFrame().screenLock().unlock();
    });
    hands::byItself([] { CAlertDlg::Show(Text::TransferCompleted); });
    EXPECT_TRUE(app.mainFrame().isVisible());
    EXPECT_EQ(alerts.take(), QStringList({QStringLiteral("HKD 100.00"), app.GetText(Text::TransferCompleted)}));
  };
  app.m_commands.run(Command::LockApplication);

  session->lock = [&] {
    QTimer::singleShot(50, [&] {
      app.m_bForcedOff = true;
      app.mainFrame().screenLock().unlock();
    });
    hands::byItself([] { CAlertDlg::Show(Text::TransferCompleted); });
  };
  app.m_commands.run(Command::LockApplication);
  EXPECT_EQ(alerts.take(), QStringList()) << "the session is over, and nobody was there";
}

TEST_F(SessionEnd, ADesktopThatHasNotOpenedYetIsNotSavedOverTheUsers) {
  app.layout().forget();
  app.mainFrame().PostClose();
  EXPECT_TRUE(runsToItsEnd());
  EXPECT_FALSE(savesLayout());
}
