#include <QTemporaryDir>

#include "core/Crypto.h"
#include "core/Deployment.h"
#include "core/SsoStore.h"
#include "program/Program.h"
#include "session/accounts/CEAccountDlg.h"
#include "session/guard/CReConnectDlg.h"
#include "session/logon/CSSOLogonDlg.h"
#include "session/pin/CSSOForceChangePINDlg.h"
#include "session/registration/CSSORegisterDlg.h"
#include "session/risk/CRiskDlg.h"
#include "shell/views/CMdiBackground.h"

using namespace Qt::StringLiterals;

namespace {

QStringList logged;

class Journey : public testing::Test {
 protected:
  Journey() {
    qputenv("HALVEX_SETTINGS", folder_.filePath("settings.json").toUtf8());
    Deployment::use(Deployment::load(market.deploymentFile()));
    QApplication::setStyle(new look::Style);
    logged.clear();
    qInstallMessageHandler([](QtMsgType, const QMessageLogContext&, const QString& line) { logged << line; });
  }
  ~Journey() override {
    qInstallMessageHandler(nullptr);
    Deployment::use({});
    qunsetenv("HALVEX_SETTINGS");
  }

  // Registers this computer for a user of the market, as an earlier run would have left it.
  void register_(const QString& logonId) {
    const RsaKeyPair key = GenerateRsaKeyPair();
    const QString clientCode = market.run([&](PracticeMarket& m) {
      User* user = m.users.findByLogonId(logonId);
      user->computers.push_back({u"device"_s, u"R1"_s, Base64Decode(key.publicKey)});
      return user->clientCode;
    });
    SsoStore().save({clientCode, logonId, u"R1"_s, u"device"_s, QString::fromLatin1(key.privateKey)});
  }

  static void fillRegistration(Program& program, CSSORegisterDlg& form, const char* logonId, const char* identity,
                               const char* pin, const char* mobile) {
    program.type(form, 1069, QLatin1String(logonId));
    program.type(form, 105725, QLatin1String(identity));
    program.type(form, 1070, QLatin1String(pin));
    program.type(form, 105720, QLatin1String(mobile));
    program.press(form, program.text(300045));
  }
  static void enterSmsCode(Program& program, CSSORegisterDlg& form, const QString& code) {
    form.focusWidget()->setProperty("text", code);
    program.press(form, program.text(300043));
  }
  static void logOn(Program& program, const QString& pin) {
    auto& dialog = *program.await<CSSOLogonDlg>();
    program.type(dialog, 1070, pin);
    program.press(dialog, program.text(300047));
  }
  static void acceptRisks(Program& program) {
    if (auto* risks = program.await<CRiskDlg>()) program.press(*risks, program.text(103009));
    EXPECT_TRUE(Script::waits([&] { return program.app().mainFrame().isVisible(); }));
  }

  MarketThread market;

 private:
  QTemporaryDir folder_;
};

}  // namespace

TEST_F(Journey, ANewUserRegistersAndLogsOnTheNextDay) {
  Program().run([&] {});  // nothing is left over from other tests
  {
    Program program;
    program.run([&] {
      auto& front = *program.await<CSSOLogonDlg>();
      program.press(front, program.text(300045));
      auto& form = *program.await<CSSORegisterDlg>();
      fillRegistration(program, form, "demo/1", "112", "888888", "91230101");
      EXPECT_EQ(program.alerts.take(), QStringList{program.text(200074)});
      fillRegistration(program, form, "demo", "999", "888888", "91230101");
      EXPECT_TRUE(Script::waits([&] { return program.says(form, program.text(200190)); }));
      fillRegistration(program, form, "demo", "112", "888888", "91230101");
      ASSERT_TRUE(Script::waits([&] { return program.says(form, program.text(105722)); }));
      for (int i = 0; i < 2; ++i) {
        enterSmsCode(program, form, u"000000"_s);
        EXPECT_TRUE(Script::waits([&] { return program.says(form, program.text(200191)); }));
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
    auto& front = *program.await<CSSOLogonDlg>();
    logOn(program, u"888889"_s);
    EXPECT_TRUE(Script::waits([&] { return program.says(front, program.text(103561)); }));
    logOn(program, u" 888888 "_s);
    acceptRisks(program);
  });
  for (const QString& line : logged)
    for (const QString& secret : {u"888888"_s, key, QString::fromLatin1(CLogonInfo::DigestOfPin(u"888888"_s))})
      EXPECT_FALSE(line.contains(secret)) << line.toStdString();
}

TEST_F(Journey, APinThatIsDueEndsTheProgramAndTheNewOneLogsOn) {
  register_(u"LATE"_s);
  {
    Program program;
    program.run([&] {
      logOn(program, u"333333"_s);
      auto& dialog = *program.await<CSSOForceChangePINDlg>();
      program.type(dialog, 103901, u"Summer2026"_s);
      program.type(dialog, 103903, u"Summer2026"_s);
      program.press(dialog, program.text(300006));
      EXPECT_TRUE(Script::waits([&] { return !program.alerts.take().isEmpty(); }));
      Script::waits([] { return false; });
      FAIL() << "The program has not ended";
    });
  }
  Program program;
  program.run([&] {
    logOn(program, u"Summer2026"_s);
    acceptRisks(program);
  });
}

TEST_F(Journey, ChoosesAmongSeveralAccountsAndRemembersThem) {
  register_(u"TWIN"_s);
  for (const int row : {1, 1}) {
    Program program;
    program.run([&] {
      logOn(program, u"222222"_s);
      auto& choice = *program.await<CEAccountDlg>();
      const auto lists = choice.findChildren<QTableView*>();
      static bool isFirst = true;
      if (std::exchange(isFirst, false)) lists[0]->selectRow(row);
      EXPECT_EQ(lists[0]->selectionModel()->selectedRows().value(0).row(), row);
      program.press(choice, program.text(300006));
      acceptRisks(program);
      EXPECT_EQ(program.app().GetEAccounts().size(), 2u);
      EXPECT_EQ(program.app().GetEAccounts()[0]->AccountID, "880112");
    });
  }
}

// Whatever the server does at any step, the user hears of it and can go on.
TEST_F(Journey, AServerThatRefusesLeavesAUsableDialog) {
  register_(u"DEMO"_s);
  const auto refuse = [](const char* request) {
    return [request](PracticeMarket& m) {
      m.faults.answers.push_back({.request = QLatin1String(request), .instead = u"<ERROR API=\"%1\" ErrNo=\"59999\" ErrDesc=\"Out of order\" />"_s});
    };
  };
  Program program;
  program.run([&] {
    auto& front = *program.await<CSSOLogonDlg>();
    const auto isUsable = [&] { return front.focusWidget() && front.focusWidget()->isEnabled() && !program.says(front, program.text(103143)); };
    const std::pair<std::function<void(PracticeMarket&)>, QString> troubles[] = {
        {[](PracticeMarket& m) { m.faults.refuseLogon = true; }, program.text(103562)},
        {refuse("SSO_REQUEST_VERIFY"), u"Out of order"_s},
        {refuse("SSO_PIN_VERIFY"), u"Out of order"_s},
        {[](PracticeMarket& m) { m.faults.pinResult = u"8"_s; }, program.text(200197)},
    };
    for (const auto& [trouble, said] : troubles) {
      market.run(trouble);
      logOn(program, u"888888"_s);
      QStringList heard;
      EXPECT_TRUE(Script::waits([&] { return !(heard = program.alerts.take()).isEmpty(); })) << said.toStdString();
      EXPECT_EQ(heard, QStringList{said});
      EXPECT_TRUE(Script::waits(isUsable));
      market.run([](PracticeMarket& m) { m.faults = {}; });
    }
    logOn(program, u"888888"_s);
    acceptRisks(program);
  });
}

TEST_F(Journey, ALinkThatBreaksAnywhereInTheLogonIsMadeAnew) {
  register_(u"DEMO"_s);
  for (const qint64 bytes : {0, 100, 900, 1500, 2000, 2500, 3000}) {
    Program program;
    program.run([&] {
      program.await<CSSOLogonDlg>();
      market.run([=](PracticeMarket& m) { m.faults.cutAfterSent = bytes; });
      logOn(program, u"888888"_s);
      bool wasAsked = false;
      EXPECT_TRUE(Script::waits([&] {
        if (auto* dialog = program.find<CReConnectDlg>()) {
          wasAsked = true;
          program.press(*dialog, program.text(103142));
        } else if (auto* risks = program.find<CRiskDlg>()) {
          program.press(*risks, program.text(103009));
        }
        return wasAsked && program.app().mainFrame().isVisible();
      })) << bytes;
    });
  }
}

// Two lost links and a day end: the windows stay, and their data come back.
TEST_F(Journey, ADayAtTheDeskLosesNothing) {
  register_(u"DEMO"_s);
  Program program;
  CHalvexClientApp& app = program.app();
  program.run([&] {
    logOn(program, u"888888"_s);
    acceptRisks(program);
    const auto windows = [&] { return app.mainFrame().desktop().frames(); };
    const auto balances = [&] { return app.m_mainStorage.accounts.GetTradingAccountType(u"ZoneA"_s); };
    ASSERT_TRUE(Script::waits([&] { return !windows().empty(); }));
    const auto before = windows();
    for (int cut = 0; cut < 2; ++cut) {
      market.run([](PracticeMarket& m) { m.faults.cutAfterSent = 0; });
      auto* dialog = program.await<CReConnectDlg>();
      ASSERT_TRUE(dialog);
      EXPECT_FALSE(app.isConnected());
      market.run([](PracticeMarket& m) { m.faults = {}; });
      program.press(*dialog, program.text(103142));
      ASSERT_TRUE(Script::waits([&] { return app.isConnected() && balances(); }));
      EXPECT_FALSE(program.find<CRiskDlg>());
      EXPECT_EQ(windows(), before);
    }
    market.run([](PracticeMarket& m) { m.endDay(); });
    Script::waits([] { return false; });
    FAIL() << "The program has not ended with the day";
  });
  EXPECT_TRUE(program.alerts.take().contains(program.text(200078)));
}

TEST_F(Journey, OtherAccountsTakeOverWithWindowsAndDataOfTheirOwn) {
  register_(u"TWIN"_s);
  Program program;
  CHalvexClientApp& app = program.app();
  program.run([&] {
    logOn(program, u"222222"_s);
    program.press(*program.await<CEAccountDlg>(), program.text(300006));
    acceptRisks(program);
    const auto hasWindows = [&] { return !app.mainFrame().desktop().frames().empty(); };
    ASSERT_TRUE(Script::waits(hasWindows));
    const QString before = app.GetUserID();
    const auto& offered = app.GetHKEAccountList();
    const auto other = std::ranges::find_if(offered, [&](const CEAccount& a) { return a.AccountID != app.GetEAccounts()[0]->AccountID; });
    ASSERT_NE(other, offered.end());
    const QString id = other->AccountID, type = other->AccountType;
    Script::act(qApp, [&] { app.SwitchEAccounts(id, type, {}, {}); });
    ASSERT_TRUE(Script::waits([&] { return app.GetEAccounts()[0]->AccountID == id; }));
    EXPECT_TRUE(Script::waits([&] { return hasWindows() && app.m_mainStorage.accounts.GetAccountType(id, type); }));
    EXPECT_FALSE(program.find<CRiskDlg>());
  });
}
