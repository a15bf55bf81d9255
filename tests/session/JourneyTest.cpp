#include <QMutex>
#include <QTableView>
#include <QTemporaryDir>

#include "core/Crypto.h"
#include "core/Deployment.h"
#include "core/SsoStore.h"
#include "look/Look.h"
#include "platform/Clock.h"
#include "practice/MarketThread.h"
#include "session/Program.h"
#include "session/accounts/CEAccountDlg.h"
#include "session/guard/CReConnectDlg.h"
#include "session/logon/CSSOLogonDlg.h"
#include "session/pin/CSSOForceChangePINDlg.h"
#include "session/registration/CSSORegisterDlg.h"
#include "session/risk/CRiskDlg.h"
#include "shell/frame/CMainFrame.h"

using namespace Qt::StringLiterals;

namespace {

// What the program writes to its log, from whatever thread.
QStringList& lines() {
  static QStringList all;
  return all;
}
QMutex logLock;
QStringList logged() {
  const QMutexLocker lock(&logLock);
  return lines();
}

class Journey : public testing::Test {
 protected:
  Journey() {
    qputenv("HALVEX_SETTINGS", folder_.filePath("settings.json").toUtf8());
    Deployment::use(Deployment::load(market.deploymentFile()));
    QApplication::setStyle(new look::Style);
    lines().clear();
    qInstallMessageHandler([](QtMsgType, const QMessageLogContext&, const QString& line) {
      const QMutexLocker lock(&logLock);
      lines() << line;
    });
  }
  ~Journey() override {
    qInstallMessageHandler(nullptr);
    if (HasFailure())
      for (const QString& line : logged()) std::fprintf(stderr, "%s\n", qPrintable(line));
    Deployment::use({});
    qunsetenv("HALVEX_SETTINGS");
  }

  // Registers this computer for a user of the market, as an earlier run would have left it.
  void registerFor(const QString& logonId) {
    const RsaKeyPair key = GenerateRsaKeyPair();
    const QString clientCode = market.run([&](PracticeMarket& m) {
      User* user = m.users.findByLogonId(logonId);
      user->computers.push_back({u"device"_s, u"R1"_s, Base64Decode(key.publicKey)});
      return user->clientCode;
    });
    SsoStore().save({clientCode, logonId, u"R1"_s, u"device"_s, QString::fromLatin1(key.privateKey)});
  }

  static void registerWith(Program& program, CSSORegisterDlg& form, const char* logonId, const char* identity) {
    program.type(form, 1069, QLatin1String(logonId));
    program.type(form, 105725, QLatin1String(identity));
    program.type(form, 1070, u"888888"_s);
    program.type(form, 105720, u"91230101"_s);
    program.press(form, 300045);
  }
  static void enterSmsCode(Program& program, CSSORegisterDlg& form, const QString& code) {
    const auto isTyped = [&] {
      for (QLineEdit* edit : form.findChildren<QLineEdit*>())
        if (edit->isVisible() && edit->isEnabled()) return edit->setText(code), true;
      return false;
    };
    ASSERT_TRUE(program.waitUntil(isTyped));
    program.press(form, 300043);
  }
  static void logOn(Program& program, const QString& pin) {
    auto& dialog = program.await<CSSOLogonDlg>();
    program.type(dialog, 1070, pin);
    program.press(dialog, 300047);
  }
  static void acceptRisks(Program& program) {
    program.press(program.await<CRiskDlg>(), 103009);
    EXPECT_TRUE(program.waitUntil([&] { return program.app.mainFrame().isVisible(); }));
  }

  MarketThread market;

 private:
  QTemporaryDir folder_;
};

}  // namespace

TEST_F(Journey, ANewUserRegistersAndLogsOnTheNextDay) {
  {
    Program program;
    program.run([&] {
      program.press(program.await<CSSOLogonDlg>(), 300045);
      auto& form = program.await<CSSORegisterDlg>();
      registerWith(program, form, "demo/1", "112");
      EXPECT_EQ(program.hears(), QStringList{program.text(200074)});
      registerWith(program, form, "demo", "999");
      EXPECT_TRUE(program.reads(form, program.text(200190)));
      registerWith(program, form, "demo", "112");
      EXPECT_TRUE(program.reads(form, program.text(105722)));
      for (int i = 0; i < 2; ++i) {
        enterSmsCode(program, form, u"000000"_s);
        EXPECT_TRUE(program.reads(form, program.text(200191)));
      }
      enterSmsCode(program, form, u"123456"_s);
      acceptRisks(program);
    });
  }
  ASSERT_EQ(SsoStore().users().size(), 1);
  const QString key = SsoStore().read(SsoStore().users().first()).privateKey;
  market.restart();

  Program program;
  program.run([&] {
    logOn(program, u"888889"_s);
    EXPECT_TRUE(program.reads(program.await<CSSOLogonDlg>(), program.text(103561)));
    logOn(program, u" 888888 "_s);
    acceptRisks(program);
  });
  for (const QString& line : logged())
    for (const QString& secret : {u"888888"_s, key, QString::fromLatin1(CLogonInfo::DigestOfPin(u"888888"_s))})
      EXPECT_FALSE(line.contains(secret)) << line.toStdString();
}

TEST_F(Journey, APinThatIsDueEndsTheProgramAndTheNewOneLogsOn) {
  registerFor(u"LATE"_s);
  {
    Program program;
    program.run([&] {
      logOn(program, u"333333"_s);
      auto& dialog = program.await<CSSOForceChangePINDlg>();
      program.type(dialog, 103901, u"Summer2026"_s);
      program.type(dialog, 103903, u"Summer2026"_s);
      program.press(dialog, 300006);
      EXPECT_EQ(program.hears(), QStringList{program.text(200193)});
      EXPECT_TRUE(program.waitUntil([&] { return !program.app.isConnected(); }));
    });
  }
  Program program;
  program.run([&] {
    logOn(program, u"Summer2026"_s);
    acceptRisks(program);
  });
}

TEST_F(Journey, TheAccountsChosenLastAreOfferedFirst) {
  registerFor(u"TWIN"_s);
  for (const bool isFirst : {true, false}) {
    Program program;
    program.run([&] {
      logOn(program, u"222222"_s);
      auto& choice = program.await<CEAccountDlg>();
      program.see([&] {
        auto& hongKong = *choice.findChildren<QTableView*>().first();
        if (isFirst) hongKong.selectRow(1);
        EXPECT_EQ(hongKong.selectionModel()->selectedRows().value(0).row(), 1);
        return true;
      });
      program.press(choice, 300006);
      acceptRisks(program);
      EXPECT_EQ(program.see([&] { return program.app.GetEAccounts().front()->AccountID; }), "880112");
    });
  }
}

// Whatever the server answers at any step, the user hears of it and can try again.
TEST_F(Journey, AServerThatRefusesLeavesAUsableDialog) {
  registerFor(u"DEMO"_s);
  const auto outOfOrder = [](const char* request) {
    return [request](PracticeMarket& m) {
      m.faults.answers.push_back({.request = QLatin1String(request),
                                  .instead = u"<ERROR API=\"%1\" ErrNo=\"59999\" ErrDesc=\"Out of order\" />"_s});
    };
  };
  Program program;
  const std::pair<std::function<void(PracticeMarket&)>, QString> troubles[] = {
      {[](PracticeMarket& m) { m.faults.refuseLogon = true; }, program.text(103562)},
      {outOfOrder("SSO_REQUEST_VERIFY"), u"Out of order"_s},
      {outOfOrder("SSO_PIN_VERIFY"), u"Out of order"_s},
      {[](PracticeMarket& m) { m.faults.pinResult = u"8"_s; }, program.text(200197)},
      {outOfOrder("E_ACCOUNT_LIST_ALL"), u"Out of order"_s},
  };
  program.run([&] {
    for (const auto& [trouble, said] : troubles) {
      market.run(trouble);
      logOn(program, u"888888"_s);
      EXPECT_EQ(program.hears(), QStringList{said});
      market.run([](PracticeMarket& m) { m.faults = {}; });
    }
    logOn(program, u"888888"_s);
    acceptRisks(program);
  });
}

TEST_F(Journey, ASilentServerIsNoticed) {
  registerFor(u"DEMO"_s);
  platform::TestClock clock;
  Program program;
  program.run([&] {
    for (const char* request : {"SSO_REQUEST_VERIFY", "SSO_PIN_VERIFY", "E_ACCOUNT_LIST_ALL"}) {
      market.run([=](PracticeMarket& m) {
        m.traffic.clear();
        m.faults.answers.push_back({.request = QLatin1String(request), .isDropped = true});
      });
      logOn(program, u"888888"_s);
      const auto isAsked = [&] {
        return market.run([=](PracticeMarket& m) {
          return std::ranges::any_of(m.traffic.entries(), [=](const auto& e) { return e.name == QLatin1String(request); });
        });
      };
      EXPECT_TRUE(program.waitUntil(isAsked));
      program.see([&] { return clock.advance(std::chrono::seconds(31)), true; });
      EXPECT_TRUE(program.reads(program.await<CSSOLogonDlg>(), linkFailureText(LinkFailure::NoAnswer))) << request;
    }
    logOn(program, u"888888"_s);
    acceptRisks(program);
  });
}

TEST_F(Journey, ALinkThatBreaksAnywhereInTheLogonIsMadeAnew) {
  registerFor(u"DEMO"_s);
  for (const qint64 bytes : {0, 300, 1000, 1500}) {
    Program program;
    program.run([&] {
      program.await<CSSOLogonDlg>();
      market.run([=](PracticeMarket& m) { m.faults.cutAfterSent = bytes; });
      logOn(program, u"888888"_s);
      program.press(program.await<CReConnectDlg>(), 103142);
      acceptRisks(program);
    });
  }
}
