// From the logon dialog to the desktop, for each kind of user.
#include <QDirIterator>
#include <QTableView>

#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include "core/CrashReport.h"
#include "core/Crypto.h"
#include "core/SsoStore.h"
#include "orders/book/COrderBookHKG.h"
#include "program/Journey.h"
#include "session/accounts/CEAccountDlg.h"
#include "session/guard/CLogout.h"
#include "session/guard/CReConnectDlg.h"
#include "session/logon/CSSOLogonDlg.h"
#include "session/pin/CChangePINReminderView.h"
#include "session/pin/CSSOForceChangePINDlg.h"
#include "session/registration/CSSORegisterDlg.h"
#include "session/risk/CRiskDlg.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"

using namespace Qt::StringLiterals;

namespace {

class LogonJourney : public JourneyFixture {
 protected:
  static CSSORegisterDlg& openRegistration(Program& program) {
    program.press(*program.await<CSSOLogonDlg>(), 300045);
    return *program.await<CSSORegisterDlg>();
  }
  static void registerWith(Program& program, const char* logonId, const char* identity = "112",
                           const char* pin = "888888", const char* mobileNo = "91230101") {
    auto& form = *program.await<CSSORegisterDlg>();
    program.type(form, 1069, QLatin1String(logonId));
    program.type(form, 105725, QLatin1String(identity));
    program.type(form, 1070, QLatin1String(pin));
    program.type(form, 105720, QLatin1String(mobileNo));
    program.press(form, 300045);
  }
  static void enterSmsCode(Program& program, const char* code = "123456") {
    auto& form = *program.await<CSSORegisterDlg>();
    ASSERT_TRUE(program.reads(form, program.text(105722)));
    ASSERT_TRUE(Script::waits([&] { return qobject_cast<QLineEdit*>(form.focusWidget()); }));
    form.focusWidget()->setProperty("text", QString::fromLatin1(code));
    program.press(form, 300043);
  }
  static void chooseNewPin(Program& program, const QString& pin) {
    auto& dialog = *program.await<CSSOForceChangePINDlg>();
    program.type(dialog, 103901, pin);
    program.type(dialog, 103903, pin);
    program.press(dialog, 300006);
  }
};

TEST_F(LogonJourney, ANewUserRegistersAndLogsOnTheNextDay) {
  {
    Program program;
    program.run([&] {
      auto& form = openRegistration(program);
      registerWith(program, "demo/1");
      EXPECT_EQ(program.hears(), QStringList{program.text(200074)});
      EXPECT_EQ(timesAsked("LogonReq"), 0);
      registerWith(program, "demo", "999");
      EXPECT_TRUE(program.reads(form, program.text(200190)));
      registerWith(program, "demo");
      for (int i = 0; i < 2; ++i) {
        enterSmsCode(program, "000000");
        EXPECT_TRUE(program.reads(form, program.text(200191)));
      }
      enterSmsCode(program);
      program.acceptRisks();
      EXPECT_TRUE(program.app().mainFrame().isMaximized());
      EXPECT_TRUE(program.app().mainFrame().findChild<COrderBookHKG*>());

      // From now on the computer is one that the server knows.
      cutLinks();
      program.press(*program.await<CReConnectDlg>(), 103142);
      EXPECT_TRUE(isAsked("SSO_PIN_VERIFY"));
      program.awaitDesktop();

      program.choose(32800);
      program.press(*program.await<CLogout>(), 300015);
      program.awaitEnd();
    });
  }
  ASSERT_EQ(SsoStore().users().size(), 1);
  market.restart();

  Program program;
  program.run([&] {
    program.logOn(u"888889"_s);
    EXPECT_TRUE(program.reads(*program.await<CSSOLogonDlg>(), program.text(103561)));
    program.logOn(u" 888888 "_s);
    program.acceptRisks();
    EXPECT_EQ(program.app().GetUserID(), "880101");
  });
}

TEST_F(LogonJourney, AFirstLogonTakesANewNameAndPin) {
  {
    Program program;
    program.run([&] {
      openRegistration(program);
      registerWith(program, "newbie", "556", "555555", "91230105");
      enterSmsCode(program);
      auto& dialog = *program.await<CSSOForceChangePINDlg>();
      EXPECT_EQ(dialog.windowTitle(), program.text(400205));
      program.type(dialog, 1069, u"skilled"_s);
      chooseNewPin(program, u"Summer2026"_s);
      EXPECT_EQ(program.hears(), QStringList{program.text(200072)});
      program.type(dialog, 1069, u"meiling"_s);
      chooseNewPin(program, u"Summer2026"_s);
      EXPECT_EQ(program.hears(), QStringList{program.text(200193)});
      program.awaitEnd();
    });
  }
  Program program;
  program.run([&] {
    program.logOn(u"Summer2026"_s);
    program.acceptRisks();
  });
  EXPECT_EQ(SsoStore().read(SsoStore().users().value(0)).logonId, "MEILING");
}

TEST_F(LogonJourney, APinThatIsDueEndsTheProgramAndTheNewOneLogsOn) {
  registerFor(u"LATE"_s);
  {
    Program program;
    program.run([&] {
      program.logOn(u"333333"_s);
      program.await<CSSOForceChangePINDlg>();
      // The key for the new PIN goes with the link. The server's rules are not needed to ask for one.
      cutLinks();
      refuseNext("GENERALSETTINGS_LISTSINGLE", u"Out of order"_s);
      const QPointer stale = program.find<CSSOForceChangePINDlg>();
      program.press(*program.await<CReConnectDlg>(), 103142);
      ASSERT_TRUE(Script::waits([&] { return !stale || !stale->isVisible(); }));
      chooseNewPin(program, u"Summer2026"_s);
      EXPECT_EQ(program.hears(), QStringList{program.text(200193)});
      program.awaitEnd();
    });
  }
  Program program;
  program.run([&] {
    program.logOn(u"Summer2026"_s);
    program.acceptRisks();
  });
}

TEST_F(LogonJourney, AnOldPinIsRemindedOfAndChanged) {
  registerFor(u"MEMO"_s);
  Program program;
  program.run([&] {
    program.logOn(u"444444"_s);
    program.acceptRisks();
    program.press(*program.await<CChangePINReminderView>(), 300042);
    EXPECT_TRUE(isAsked("SSO_NEXTNOTIFY_CHANGEPIN"));
    QWidget* window = nullptr;
    ASSERT_TRUE(Script::waits([&] { return window = program.app().m_windows.find(WindowKind::SSOChangePINView); }));
    for (const auto& [oldPin, said] : {std::pair{u"444445"_s, 200100}, {u"444444"_s, 200067}}) {
      program.type(*window, 103902, oldPin);
      program.type(*window, 103901, u"Summer2026"_s);
      program.type(*window, 103903, u"Summer2026"_s);
      program.press(*window, 300003);
      EXPECT_EQ(program.hears(), QStringList{program.text(said)});
    }
    // The next logon, which asks the user nothing, needs the new one.
    cutLinks();
    program.press(*program.await<CReConnectDlg>(), 103142);
    program.awaitDesktop();
  });
}

TEST_F(LogonJourney, TheAccountsChosenLastAreOfferedFirst) {
  registerFor(u"TWIN"_s);
  for (const bool isFirst : {true, false}) {
    Program program;
    program.run([&] {
      program.logOn(u"222222"_s);
      auto& choice = *program.await<CEAccountDlg>();
      auto& hongKong = *choice.findChildren<QTableView*>().first();
      if (isFirst) hongKong.selectRow(1);
      EXPECT_EQ(hongKong.selectionModel()->selectedRows().value(0).row(), 1);
      program.press(choice, 300006);
      program.acceptRisks();
      ASSERT_EQ(program.app().GetEAccounts().size(), 2u);
      EXPECT_EQ(program.app().GetEAccounts()[0]->AccountID, "880112");
    });
  }
}

TEST_F(LogonJourney, AClientOfGlobalStocksAloneStartsInThatZone) {
  registerFor(u"GLOBAL"_s);
  Program program;
  program.run([&] {
    program.logOn(u"777777"_s);
    program.acceptRisks();
    ASSERT_EQ(program.app().GetEAccounts().size(), 1u);
    EXPECT_TRUE(program.app().GetEAccounts()[0]->IsGlobal);
    EXPECT_EQ(program.app().GetZone(), "ZoneB");
  });
}

// There is no desktop yet whose layout could be saved, and nothing to come back to.
TEST_F(LogonJourney, WhoeverSaysNoOnTheWayIsAskedNothingMore) {
  registerFor(u"TWIN"_s);
  const std::function<void(Program&)> ways[] = {
      [](Program& p) { p.press(*p.await<CSSOLogonDlg>(), 300001); },
      [](Program& p) { p.press(openRegistration(p), 300001); },
      [](Program& p) {
        p.logOn(u"222222"_s);
        p.press(*p.await<CEAccountDlg>(), 300001);
      },
      [](Program& p) {
        p.logOn(u"222222"_s);
        p.press(*p.await<CEAccountDlg>(), 300006);
        p.press(*p.await<CRiskDlg>(), 103010);
      },
  };
  for (const auto& sayNo : ways) {
    Program program;
    program.run([&] {
      sayNo(program);
      program.awaitEnd();
    });
  }
  EXPECT_EQ(timesAsked("ACCOUNTSETTINGS_UPDATE"), 0);
}

TEST_F(LogonJourney, AnExpiredRegistrationIsMadeAnew) {
  registerFor(u"DEMO"_s);
  market.run([](PracticeMarket& m) { m.users.findByLogonId(u"DEMO"_s)->computers.clear(); });
  Program program;
  program.run([&] {
    program.logOn(u"888888"_s);
    EXPECT_EQ(program.hears(), QStringList{program.text(200197)});
    openRegistration(program);
    registerWith(program, "demo");
    enterSmsCode(program);
    program.acceptRisks();
  });
  EXPECT_EQ(SsoStore().users().size(), 1);
}

TEST_F(LogonJourney, ARegistrationThatFailsAtAnyStepCanBeTriedAgain) {
  Program program;
  program.run([&] {
    openRegistration(program);
    for (const char* request : {"SSO_REQUEST_REGISTRATION", "SSO_REGISTRATION", "SSO_REGISTRATION_VERIFY"}) {
      refuseNext(request, u"Out of order"_s);
      registerWith(program, "demo");
      if (QByteArrayView(request).endsWith("VERIFY")) enterSmsCode(program);
      EXPECT_EQ(program.hears(), QStringList{u"Out of order"_s}) << request;
    }
    registerWith(program, "demo");
    ASSERT_TRUE(program.reads(*program.await<CSSORegisterDlg>(), program.text(105722)));
    cutLinks();
    EXPECT_EQ(program.hears(), QStringList{program.text(200201)});
    EXPECT_FALSE(program.find<CReConnectDlg>());
    EXPECT_TRUE(SsoStore().users().isEmpty());

    // Once the code was right, no failure asks for another.
    refuseNext("E_ACCOUNT_LIST_ALL", u"Out of order"_s);
    registerWith(program, "demo");
    enterSmsCode(program);
    EXPECT_EQ(program.hears(), QStringList{u"Out of order"_s});
    program.press(*program.await<CReConnectDlg>(), 103142);
    program.acceptRisks();
  });
}

TEST_F(LogonJourney, NothingSecretIsWrittenDownOrReadableByOthers) {
  const mode_t formerMask = umask(0);
  const QString pin = u"Summer2026"_s;
  market.run([&](PracticeMarket& m) { m.users.findByLogonId(u"DEMO"_s)->pinDigest = pinDigest(pin); });
  {
    Program program({u"-L"_s});
    installCrashReports({home() + u"/MiniDump"_s});
    program.run([&] {
      openRegistration(program);
      registerWith(program, "demo", "112", "Summer2026");
      enterSmsCode(program);
      program.acceptRisks();
      cutLinks();
      refuseNext("SSO_PIN_VERIFY", u"Out of order"_s);
      for (int i = 0; i < 2; ++i) program.press(*program.await<CReConnectDlg>(), 103142);
      program.awaitDesktop();
      // A copy of the program dies, with everything in its memory.
      const pid_t copy = fork();
      if (copy == 0) std::abort();
      EXPECT_EQ(waitpid(copy, nullptr, 0), copy);
    });
  }
  umask(formerMask);

  const SsoUser user = SsoStore().read(SsoStore().users().value(0));
  const QByteArray key = user.privateKey.toLatin1();
  const QByteArray secrets[] = {pin.toUtf8(),     CLogonInfo::DigestOfPin(pin),
                                key.mid(100, 40), Base64Decode(key).split('\n').value(3),
                                "91230101",       user.registrationId.toUtf8()};
  QByteArray everything = logged().join(u'\n').toUtf8();
  QStringList names;
  for (QDirIterator files(home(), QDir::Files | QDir::Hidden, QDirIterator::Subdirectories); files.hasNext();) {
    QFile file(files.next());
    names << files.fileName();
    EXPECT_FALSE(file.permissions() & (QFile::ReadGroup | QFile::WriteGroup | QFile::ReadOther | QFile::WriteOther))
        << qPrintable(file.fileName());
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    everything += file.readAll();
  }
  EXPECT_GE(names.size(), 3) << "settings, log and report: " << qPrintable(names.join(u' '));
  for (const QByteArray& secret : secrets) EXPECT_FALSE(everything.contains(secret)) << secret.constData();
}

}  // namespace
