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
#include "resources/Text.h"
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
    program.press(*program.await<CSSOLogonDlg>(), Text::RegisterButton);
    return *program.await<CSSORegisterDlg>();
  }
  static void registerWith(Program& program, const char* logonId, const char* identity = "112",
                           const char* pin = "888888", const char* mobileNo = "91230101") {
    auto& form = *program.await<CSSORegisterDlg>();
    program.type(form, Text::LoginId, QLatin1String(logonId));
    program.type(form, Text::FirstIdDigits, QLatin1String(identity));
    program.type(form, Text::LoginPin, QLatin1String(pin));
    program.type(form, Text::RegionAndMobileNo, QLatin1String(mobileNo));
    program.press(form, Text::RegisterButton);
  }
  static void enterSmsCode(Program& program, const char* code = "123456") {
    auto& form = *program.await<CSSORegisterDlg>();
    ASSERT_TRUE(program.reads(form, program.text(Text::EnterSmsCode)));
    ASSERT_TRUE(Script::waits([&] { return qobject_cast<QLineEdit*>(form.focusWidget()); }));
    form.focusWidget()->setProperty("text", QString::fromLatin1(code));
    program.press(form, Text::OkButton);
  }
  static void chooseNewPin(Program& program, const QString& pin) {
    auto& dialog = *program.await<CSSOForceChangePINDlg>();
    program.type(dialog, Text::NewPassword, pin);
    program.type(dialog, Text::ConfirmPassword, pin);
    program.press(dialog, Text::ConfirmButton);
  }
};

TEST_F(LogonJourney, ANewUserRegistersAndLogsOnTheNextDay) {
  {
    Program program;
    program.run([&] {
      auto& form = openRegistration(program);
      registerWith(program, "demo/1");
      EXPECT_EQ(program.hears(), QStringList{program.text(Text::LoginIdBadCharacter)});
      EXPECT_EQ(timesAsked("LogonReq"), 0);
      registerWith(program, "demo", "999");
      EXPECT_TRUE(program.reads(form, program.text(Text::RegistrationFailure)));
      registerWith(program, "demo");
      for (int i = 0; i < 2; ++i) {
        enterSmsCode(program, "000000");
        EXPECT_TRUE(program.reads(form, program.text(Text::InvalidVerificationCode)));
      }
      enterSmsCode(program);
      program.acceptRisks();
      EXPECT_TRUE(program.app().mainFrame().isMaximized());
      EXPECT_TRUE(program.app().mainFrame().findChild<COrderBookHKG*>());

      // From now on the computer is one that the server knows.
      cutLinks();
      program.press(*program.await<CReConnectDlg>(), Text::ReConnect);
      EXPECT_TRUE(isAsked("SSO_PIN_VERIFY"));
      program.awaitDesktop();

      program.choose(Command::Exit);
      program.press(*program.await<CLogout>(), Text::SaveLayoutButton);
      program.awaitEnd();
    });
  }
  ASSERT_EQ(SsoStore().users().size(), 1);
  market.restart();

  Program program;
  program.run([&] {
    program.logOn(u"888889"_s);
    EXPECT_TRUE(program.reads(*program.await<CSSOLogonDlg>(), program.text(Text::WrongPin)));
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
      EXPECT_EQ(dialog.windowTitle(), program.text(Text::FirstTimeLoginTitle));
      program.type(dialog, Text::LoginId, u"skilled"_s);
      chooseNewPin(program, u"Summer2026"_s);
      EXPECT_EQ(program.hears(), QStringList{program.text(Text::LoginIdInUse)});
      program.type(dialog, Text::LoginId, u"meiling"_s);
      chooseNewPin(program, u"Summer2026"_s);
      EXPECT_EQ(program.hears(), QStringList{program.text(Text::PasswordChangedLoginAgain)});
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
      program.press(*program.await<CReConnectDlg>(), Text::ReConnect);
      ASSERT_TRUE(Script::waits([&] { return !stale || !stale->isVisible(); }));
      chooseNewPin(program, u"Summer2026"_s);
      EXPECT_EQ(program.hears(), QStringList{program.text(Text::PasswordChangedLoginAgain)});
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
    program.press(*program.await<CChangePINReminderView>(), Text::ChangePasswordButton);
    EXPECT_TRUE(isAsked("SSO_NEXTNOTIFY_CHANGEPIN"));
    QWidget* window = nullptr;
    ASSERT_TRUE(Script::waits([&] { return window = program.app().m_windows.find(WindowKind::SSOChangePINView); }));
    for (const auto& [oldPin, said] :
         {std::pair{u"444445"_s, Text::WrongOldPassword}, {u"444444"_s, Text::PasswordChanged}}) {
      program.type(*window, Text::OldPassword, oldPin);
      program.type(*window, Text::NewPassword, u"Summer2026"_s);
      program.type(*window, Text::ConfirmPassword, u"Summer2026"_s);
      program.press(*window, Text::ChangeButton);
      EXPECT_EQ(program.hears(), QStringList{program.text(said)});
    }
    // The next logon, which asks the user nothing, needs the new one.
    cutLinks();
    program.press(*program.await<CReConnectDlg>(), Text::ReConnect);
    program.awaitDesktop();
  });
}

TEST_F(LogonJourney, ANewPinCountsThoughItsAnswerWasLost) {
  registerFor(u"DEMO"_s);
  Program program;
  program.run([&] {
    program.logOn(u"888888"_s);
    program.acceptRisks();
    program.awaitDesktop();
    QWidget& window = *program.app().OpenWindow(WindowKind::SSOChangePINView);
    program.type(window, Text::OldPassword, u"888888"_s);
    program.type(window, Text::NewPassword, u"Summer2026"_s);
    program.type(window, Text::ConfirmPassword, u"Summer2026"_s);
    ignoreNext("SSO_CHANGE_PIN");
    program.press(window, Text::ChangeButton);
    ASSERT_TRUE(isAsked("SSO_CHANGE_PIN"));
    cutLinks();
    program.press(*program.await<CReConnectDlg>(), Text::ReConnect);
    program.awaitDesktop();
    EXPECT_TRUE(program.app().isConnected());
    EXPECT_EQ(program.app().m_pLogonInfo->PinDigest(), CLogonInfo::DigestOfPin(u"Summer2026"_s));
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
      program.press(choice, Text::ConfirmButton);
      program.acceptRisks();
      ASSERT_EQ(program.app().GetEAccounts().size(), 2u);
      EXPECT_EQ(program.app().GetEAccounts()[0]->AccountID, "880112");
    });
  }
}

TEST_F(LogonJourney, OnASlowLineThereIsAWindowAtEveryStep) {
  registerFor(u"TWIN"_s);
  market.run([](PracticeMarket& m) {
    for (const char* step : {"E_ACCOUNT_LIST_ALL", "E_ACCOUNT_LOGON_TUPLE", "ACCOUNTSETTINGS_LISTSEARCH"})
      m.faults.answers.push_back({.request = QLatin1String(step), .delayMs = 300});
  });
  Program program;
  program.run([&] {
    program.await<CSSOLogonDlg>();
    bool wasGone = false;
    QTimer look;
    look.callOnTimeout([&] { wasGone |= std::ranges::none_of(QApplication::topLevelWidgets(), &QWidget::isVisible); });
    look.start(10);
    program.logOn(u"222222"_s);
    program.press(*program.await<CEAccountDlg>(), Text::ConfirmButton);
    program.acceptRisks();
    EXPECT_FALSE(wasGone);
    EXPECT_FALSE(program.find<CRiskDlg>());
  });
}

TEST_F(LogonJourney, AClientOfGlobalStocksAloneStartsInThatZone) {
  registerFor(u"GLOBAL"_s);
  Program program;
  program.run([&] {
    program.logOn(u"777777"_s);
    program.acceptRisks();
    ASSERT_EQ(program.app().GetEAccounts().size(), 1u);
    EXPECT_TRUE(program.app().GetEAccounts()[0]->IsGlobal);
    EXPECT_EQ(program.app().GetZone(), Zone::Global);
  });
}

// There is no desktop yet whose layout could be saved, and nothing to come back to.
TEST_F(LogonJourney, WhoeverSaysNoOnTheWayIsAskedNothingMore) {
  registerFor(u"TWIN"_s);
  const std::function<void(Program&)> ways[] = {
      [](Program& p) { p.press(*p.await<CSSOLogonDlg>(), Text::CancelButton); },
      [](Program& p) { p.press(openRegistration(p), Text::CancelButton); },
      [](Program& p) {
        p.logOn(u"222222"_s);
        p.press(*p.await<CEAccountDlg>(), Text::CancelButton);
      },
      [](Program& p) {
        p.logOn(u"222222"_s);
        p.press(*p.await<CEAccountDlg>(), Text::ConfirmButton);
        p.press(*p.await<CRiskDlg>(), Text::NotAgree);
      },
      [this](Program& p) {
        ignoreNext("ACCOUNTSETTINGS_LISTSEARCH");
        p.logOn(u"222222"_s);
        p.press(*p.await<CEAccountDlg>(), Text::ConfirmButton);
        auto& risks = *p.await<CRiskDlg>();
        p.press(risks, Text::Agree);
        p.press(risks, Text::NotAgree);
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
    EXPECT_EQ(program.hears(), QStringList{program.text(Text::InvalidRegistration)});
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
    ASSERT_TRUE(program.reads(*program.await<CSSORegisterDlg>(), program.text(Text::EnterSmsCode)));
    cutLinks();
    EXPECT_EQ(program.hears(), QStringList{program.text(Text::RegistrationLinkBroken)});
    EXPECT_FALSE(program.find<CReConnectDlg>());
    EXPECT_TRUE(SsoStore().users().isEmpty());

    // Once the code was right, no failure asks for another.
    refuseNext("E_ACCOUNT_LIST_ALL", u"Out of order"_s);
    registerWith(program, "demo");
    enterSmsCode(program);
    EXPECT_EQ(program.hears(), QStringList{u"Out of order"_s});
    program.press(*program.await<CReConnectDlg>(), Text::ReConnect);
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
      for (int i = 0; i < 2; ++i) program.press(*program.await<CReConnectDlg>(), Text::ReConnect);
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
