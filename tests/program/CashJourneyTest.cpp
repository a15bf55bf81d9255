// Money in, out and between accounts, and the way to the additional services.
#include <QNetworkAccessManager>
#include <QNetworkReply>

#include "account/cash/CashConfirmations.h"
#include "account/services/CAdditionalServicesView.h"
#include "orders/confirm/COrderConfirm.h"
#include "platform/windows/KeyboardPlace.h"
#include "program/Journey.h"
#include "resources/Text.h"
#include "session/risk/CRiskDlg.h"
#include "shell/app/LayoutKeeper.h"
#include "shell/dialogs/CTermsAndCondition.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"
#include "support/BrowserWatch.h"
#include "support/FormUser.h"
#include "support/PadControls.h"
#include "trading/OrderOpeners.h"

using namespace Qt::StringLiterals;

namespace {

class CashJourney : public JourneyFixture {
 protected:
  CashJourney() {
    market.run([](PracticeMarket& m) { m.cash.approvalSeconds = 3600; });
  }
  // A window that has come up by itself takes no click before.
  static void look() { QTest::qWait(int(platform::kTimeToSee.count()) + 100); }
  static FormUser windowOf(Program& program, WindowKind kind) {
    if (!Script::waits([&] { return program.app().m_windows.find(kind); })) throw Script::Stop{"No window has opened"};
    look();
    return FormUser(*program.app().m_windows.find(kind));
  }
  static FormUser enterAndOpen(Program& program, WindowKind kind) {
    program.logOn(u"888888"_s);
    program.acceptRisks();
    program.choose(opening(kind));
    return windowOf(program, kind);
  }
  static testing::AssertionResult comesTo(const std::function<QString()>& shown, const char* expected) {
    if (Script::waits([&] { return shown() == QLatin1String(expected); })) return testing::AssertionSuccess();
    return testing::AssertionFailure() << "It stays at " << shown().toStdString();
  }
  static bool hears(Program& program, int text) {
    QStringList said;
    const QString sentence = program.text(text).trimmed();  // the sum that was moved stands before it
    const bool heard = Script::waits([&] { return (said += program.alerts.take()).join(u'\n').contains(sentence); });
    return Script::waits([] { return !platform::frontDialog(); }) && heard;
  }
  void approveAll() {
    market.run([](PracticeMarket& m) { m.cash.approvalSeconds = 0; });
  }

  QString pageAt(const QString& address) {
    const std::unique_ptr<QNetworkReply> reply(web.get(QNetworkRequest(QUrl(address))));
    EXPECT_TRUE(Script::waits([&] { return reply->isFinished(); }));
    return QString::fromUtf8(reply->readAll());
  }
  QString openedAddress() {
    QStringList opened;
    EXPECT_TRUE(Script::waits([&] { return !(opened = browser.take()).isEmpty(); }));
    return opened.value(0);
  }

  BrowserWatch browser;
  QNetworkAccessManager web;
};

TEST_F(CashJourney, AFormOpenedWhileOtherDataAreOnTheirWayKeepsTheKeyboard) {
  market.run(
      [](PracticeMarket& m) { m.faults.answers.push_back({.request = u"CASHBALANCE_LISTSEARCH"_s, .delayMs = 6000}); });
  registerFor(u"DEMO"_s);
  Program program;
  program.run([&] {
    program.logOn(u"888888"_s);
    program.press(*program.await<CRiskDlg>(), Text::Agree);
    CMainFrame& frame = program.app().mainFrame();
    ASSERT_TRUE(Script::waits([&] { return frame.isVisible(); }));
    program.choose(opening(WindowKind::CashVoucherView));
    const FormUser form = windowOf(program, WindowKind::CashVoucherView);
    form.showTab("Deposit");
    const QLineEdit& amount = form.field("Amount");
    form.type("Amount", u"1"_s);
    ASSERT_FALSE(program.app().layout().isOpen());
    program.awaitDesktop();
    EXPECT_GT(frame.desktop().frames().size(), 1u);
    program.type("2");
    EXPECT_EQ(amount.text(), u"12.00");
  });
}

TEST_F(CashJourney, DepositsAreListedCancelledAndBooked) {
  registerFor(u"DEMO"_s);
  Program program;
  program.run([&] {
    const FormUser form = enterAndOpen(program, WindowKind::CashVoucherView);
    const auto vouchers = [&] { return form.rows(4).join(u'/'); };
    form.showTab("Deposit");
    for (const char* amount : {"500", "1500"}) {
      form.type("Amount", amount);
      program.press(form.window, u"Confirm"_s);
      ASSERT_TRUE(hears(program, Text::DepositAccepted));
      ASSERT_TRUE(comesTo([&] { return form.field("Amount").text(); }, "0.00"));
    }
    form.showTab("List");
    ASSERT_TRUE(comesTo(vouchers, "New|HKD|1,500.00|Deposit/New|HKD|500.00|Deposit"));
    form.clickCell(0, 1);
    program.press(form.window, u"Cancel"_s);
    EXPECT_TRUE(hears(program, Text::CancelVoucherSuccess));

    form.showTab("Deposit");
    approveAll();
    EXPECT_TRUE(comesTo([&] { return form.field("Ledger").text(); }, "1,300,500.00"));
    form.showTab("List");
    EXPECT_TRUE(comesTo(vouchers, "Cancelled|HKD|1,500.00|Deposit/Approved|HKD|500.00|Deposit"));
  });
}

TEST_F(CashJourney, AWithdrawalLowersTheMaximumAndATransferMovesBothBalances) {
  registerFor(u"DEMO"_s);
  Program program;
  program.run([&] {
    const FormUser form = enterAndOpen(program, WindowKind::CashVoucherView);
    const auto withdrawable = [&] { return form.field("Withdrawable Cash Balance").text(); };
    form.showTab("Withdrawal");
    ASSERT_TRUE(comesTo(withdrawable, "1,300,000.00"));
    for (const char* amount : {"300000", "9000000"}) {
      form.type("Withdrawal Amount", amount);
      program.press(form.window, u"Confirm"_s);
      program.press(*program.await<CCashWithdrawConfirm>(), u"Confirm"_s);
      EXPECT_EQ(program.hears().join(u' ').contains(u"You can withdraw HKD"), amount[0] == '9');
      EXPECT_TRUE(comesTo(withdrawable, "1,000,000.00"));
    }

    form.showTab("Internal");
    Script::act(&form.window, [&] { form.choose("To Account", "Global Stock (880101-5)"); });
    ASSERT_TRUE(hears(program, Text::TransferAcrossCurrencies));
    form.type("Amount", "10000");
    program.press(form.window, u"Next"_s);
    program.press(*program.await<CCashTransferConfirm>(), u"Confirm"_s);
    EXPECT_TRUE(hears(program, Text::TransferCompleted));
    const auto ledgers = [&] {
      const auto& cash = program.app().m_mainStorage.balances.GetCashBalances();
      return u"%1 %2"_s.arg(cash.find(u"880101"_s, u"M"_s, u"HKD"_s)->Ledger, 0, 'f', 2)
          .arg(cash.find(u"880101"_s, u"MG"_s, u"USD"_s)->Ledger, 0, 'f', 2);
    };
    EXPECT_TRUE(comesTo(ledgers, "1290000.00 86282.00"));
  });
}

TEST_F(CashJourney, AServerThatHangsIsNoticedAndNothingIsSentAgain) {
  registerFor(u"DEMO"_s);
  platform::TestClock& clock = stopTime();
  Program program;
  program.run([&] {
    const FormUser form = enterAndOpen(program, WindowKind::CashVoucherView);
    form.showTab("Deposit");
    form.type("Amount", "500");
    ignoreNext("CASHVOUCHER_INSERT");
    program.press(form.window, u"Confirm"_s);
    ASSERT_TRUE(isAsked("CASHVOUCHER_INSERT"));
    Script::act(&form.window, [&] { clock.advance(std::chrono::seconds(10)); });
    EXPECT_TRUE(program.hears().join(u' ').contains(u"may still be carried out"));
    EXPECT_TRUE(program.app().isConnected());
    EXPECT_EQ(timesAsked("CASHVOUCHER_INSERT"), 1);
  });
}

TEST_F(CashJourney, AnOnlinePaymentIsBookedOnceWhenItsPageIsPaid) {
  registerFor(u"DEMO"_s);
  Program program;
  program.run([&] {
    const FormUser form = enterAndOpen(program, WindowKind::CashVoucherView);
    form.showTab("PPS");
    form.type("Amount", "2000");
    program.press(form.window, u"Confirm"_s);
    const QString address = openedAddress();
    EXPECT_TRUE(pageAt(address).contains(u"HKD 2,000.00 for account 880101"));
    for (int i = 0; i < 2; ++i) EXPECT_TRUE(pageAt(address + u"&pay=Y"_s).contains(u"has been paid"));
    EXPECT_TRUE(comesTo([&] { return form.field("Ledger").text(); }, "1,302,000.00"));
  });
}

TEST_F(CashJourney, TheSelfServiceSiteKnowsTheUserOnceAndTheLogKnowsNeitherTokenNorBank) {
  registerFor(u"DEMO"_s);
  Program program;
  program.run([&] {
    const FormUser form = enterAndOpen(program, WindowKind::AccountInfoView);
    EXPECT_EQ(form.rows().value(0), u"Harbour Bank|0045001*****838|HKD");
    program.press(form.window, Text::GoToNorlaEasy);
    const QString address = openedAddress();
    EXPECT_TRUE(pageAt(address).contains(u"CHAN TAI MAN"));
    EXPECT_FALSE(pageAt(address).contains(u"CHAN TAI MAN"));
    const QString log = logged().join(u'\n');
    EXPECT_FALSE(log.contains(address.section(u"token="_s, 1).left(32)) || log.contains(u"004500123456838"));
  });
}

TEST_F(CashJourney, ADormantAccountIsLedToTheServiceThatWakesIt) {
  registerFor(u"SLEEPER"_s);
  Program program;
  program.run([&] {
    program.logOn(u"121212"_s);
    program.acceptRisks();
    EXPECT_TRUE(program.hears().join(u' ').contains(u"dormant"));
    const FormUser form = windowOf(program, WindowKind::AdditionalServicesView);
    const int row = int(form.rows(1).indexOf(u"Reactivate Account"_s));
    ASSERT_GE(row, 0);
    EXPECT_TRUE(Script::waits([&] { return form.list().currentIndex().row() == row; }));
    look();
    Script::act(&form.window, [&] { form.clickCell(row, CAdditionalServicesView::ActionButton); });
    auto* terms = program.await<CTermsAndCondition>();
    Script::act(terms, [=] { terms->accept(); });
    EXPECT_TRUE(Script::waits([&] { return !form.rows(1).contains(u"Reactivate Account"_s); }));
    EXPECT_EQ(program.app().m_mainStorage.accounts.GetAccountType(u"880108"_s, u"U"_s)->AccountTypeStatus, u"1");
  });
}

TEST_F(CashJourney, LearningMoreAboutTheConsentLeadsToItsServiceAtTheStartAndAfterARefusedOrder) {
  registerFor(u"CASH"_s);
  market.run([](PracticeMarket& m) { m.tellsOfHolidays = false; });
  Program program;
  program.run([&] {
    CHalvexClientApp& app = program.app();
    program.logOn(u"666666"_s);
    program.acceptRisks();
    auto* consent = program.await<CTermsAndCondition>();
    EXPECT_EQ(consent->m_strHeadline, "Investor Identification") << "it comes by itself, and says to what";
    program.press(*consent, Text::LearnMoreButton);
    const auto isInFront = [&] {
      const CChildFrame* frame = app.m_windows.find(WindowKind::AdditionalServicesView);
      return frame && frame->isActive() && !platform::frontDialog();
    };
    ASSERT_TRUE(Script::waits(isInFront));
    app.m_windows.find(WindowKind::AdditionalServicesView)->closeFrame();

    auto& ticket = *app.mainFrame().findChild<COrderTicketView*>();
    const PadControls pad(ticket);
    const auto buy = [&] {
      Script::act(&ticket, [&] { pad.button("Buy").click(); });
      program.press(*program.await<COrderConfirm>(), Text::ConfirmButton);
    };
    orderOpeners().OpenOrderFromQuote({.exchange = u"HKG"_s, .symbol = u"00728"_s, .quantity = 500, .price = 41});
    ASSERT_TRUE(Script::waits([&] { return pad.quantity().value() == 500 && pad.price().value() > 0; }));
    buy();
    EXPECT_TRUE(Script::waits([&] { return program.alerts.take().join(u' ').contains(u"needs your consent"); }));
    ASSERT_TRUE(Script::waits(isInFront));

    const FormUser form = windowOf(program, WindowKind::AdditionalServicesView);
    const int row = int(form.rows(1).indexOf(u"Investor Identification"_s));
    ASSERT_GE(row, 0);
    EXPECT_TRUE(Script::waits([&] { return form.list().currentIndex().row() == row; }));
    Script::act(&form.window, [&] { form.clickCell(row, CAdditionalServicesView::ActionButton); });
    auto* terms = program.await<CTermsAndCondition>();
    Script::act(terms, [=] { terms->accept(); });
    ASSERT_TRUE(Script::waits([&] { return form.rows().value(row).contains(u"|Active|"); }));
    buy();
    EXPECT_TRUE(
        Script::waits([&] { return market.run([](PracticeMarket& m) { return m.orders.all().size(); }) == 1; }));
  });
}

}  // namespace
