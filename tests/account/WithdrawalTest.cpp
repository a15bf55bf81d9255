#include <QDateEdit>

#include "account/CashFixture.h"
#include "resources/Text.h"
#include "shell/views/CChildFrame.h"

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

namespace {

class WithdrawalTest : public CashFixture {
 protected:
  WithdrawalTest() {
    gate.answers["CASH_MAXWITHDRAW"] = "<ANSWER Currency='HKD' MaxWitdraw='1' AWA='9000' MWA='25000'/>";
  }
  const QString amount = u"Withdrawal Amount"_s, cash = u"Withdrawable Cash Balance"_s;
};

TEST_F(WithdrawalTest, TheMaximumIsAskedForWhileTheTabIsShownAndOnlyCountsForItsCurrency) {
  const FormUser form = openVoucherTab("Withdrawal");
  EXPECT_EQ(takeSent("CASH_MAXWITHDRAW").join(u' ').toStdString(),
            R"(<CASH_MAXWITHDRAW AccountID="H1" AccountType="M" Currency="HKD" Channel="1" UseMWA="Y" />)");
  EXPECT_EQ(form.field(cash).text() + u' ' + form.field("Max. Withdrawable Amount").text(), u"9,000.00 25,000.00");
  EXPECT_EQ(form.entries("Currency"), u"CNY|HKD");
  form.choose("Currency", "CNY");
  answerAll();
  EXPECT_EQ(form.field(cash).text(), u"") << "that answer was for another currency: a zero would be a figure";

  push("PUSH_CSH_ALL", "<ANSWER AccountID='H1' AccountType='M' Ledger='5'/>");
  push("PUSH_CSH_ALL", "<ANSWER AccountID='H1' AccountType='M' Ledger='5' MarketValue='3'/>");
  form.showTab("List");
  push("PUSH_CSH_ALL", "<ANSWER AccountID='H1' AccountType='M' Ledger='6'/>");
  EXPECT_EQ(takeSent("CASH_MAXWITHDRAW").size(), 2);
}

TEST_F(WithdrawalTest, WhatIsSaidOfTheAmountIsInSightOnASmallScreen) {
  const FormUser form = openVoucherTab("Withdrawal");
  CChildFrame& frame = *app.m_windows.find(WindowKind::CashVoucherView);
  frame.setPlace({0, 0, frame.smallestSize().width(), 342});  // what an order pad leaves of 1280x720
  settle();
  for (const QLabel* note : form.window.findChildren<QLabel*>()) {
    if (!note->isVisible() || note->text() != app.GetText(Text::WithdrawalAmountNote)) continue;
    EXPECT_GE(note->visibleRegion().boundingRect().height(), note->heightForWidth(note->width()));
    return;
  }
  ADD_FAILURE();
}

TEST_F(WithdrawalTest, AMaximumThatNeverComesSaysSo) {
  const FormUser form = openVoucherTab("Withdrawal");
  form.click("Clear");
  EXPECT_EQ(form.field(cash).text(), u"");
  gate.takeAnswer();
  clock.advance(30s);
  EXPECT_EQ(form.field(cash).placeholderText(), app.GetText(Text::ServerSilent));
  form.click("Clear");
  answerAll();
  EXPECT_EQ(form.field(cash).text(), u"9,000.00");
}

TEST_F(WithdrawalTest, WhatIsSentIsWhatWasConfirmed) {
  const FormUser form = openVoucherTab("Withdrawal");
  form.click("Confirm");
  EXPECT_EQ(told(), app.GetText(Text::FillInAmount));
  form.type(amount, "1000");
  form.type("Comment", "rent");
  form.field<QDateEdit>("Withdrawal Date").setDate(QDate(2027, 1, 5));
  form.click("Confirm");
  EXPECT_EQ(told(), u"Invalid Date Range\nWithdrawal Date: 2026/12/28 - 2027/01/04");
  form.field<QDateEdit>("Withdrawal Date").setDate(QDate(2027, 1, 4));
  inConfirmation("Cancel");
  form.click("Confirm");
  EXPECT_TRUE(takeSent("CASHVOUCHER_INSERT").isEmpty());

  inConfirmation("Confirm", [&] { form.button("Clear").click(); });
  form.click("Confirm");
  EXPECT_EQ(confirmed.join(u'/').toStdString(),
            "Account ID|H1/Withdrawal Amount|HKD 1,000.00/Withdrawal Date|2027-01-04");
  EXPECT_TRUE(readOut.startsWith(u"Account ID H1, Withdrawal Amount HKD 1,000.00, Withdrawal Date 2027-01-04"));
  EXPECT_EQ(takeSent("CASHVOUCHER_INSERT").join(u' ').toStdString(),
            R"(<CASHVOUCHER_INSERT AccountID="H1" AccountType="M" VoucherType="CASHWITH" Currency="HKD")"
            R"( Amount="-1000.00" Comment="rent" BankID="041" DepositMethod="N" ChequeDate="" ChequeNo="")"
            R"( BankAccountID="" DepositDate="" WithdrawDate="20270104" WithdrawIndicator="A" VoucherDate="")"
            R"( VerifyAcctBank="Y" UseMWA="Y" />)");
  EXPECT_FALSE(form.button("Confirm").isEnabled());
}

TEST_F(WithdrawalTest, AllMoniesInAnotherCurrencyAreAskedAboutFirst) {
  const FormUser form = openVoucherTab("Withdrawal");
  form.type(amount, "77");
  form.click(app.GetText(Text::WithdrawAllAvailable));
  EXPECT_FALSE(form.field(amount).isEnabled());
  form.choose("Currency", "CNY");
  alerts.confirms = false;
  form.click("Confirm");
  EXPECT_TRUE(told().contains(u"if CNY bank account"));
  alerts.confirms = true;
  inConfirmation("Confirm");
  form.click("Confirm");
  EXPECT_EQ(confirmed.value(1), amount + u'|' + app.GetText(Text::WithdrawAllAvailable));
  EXPECT_EQ(confirmed.value(2), u"Currency|CNY");
  const QStringList sent = takeSent("CASHVOUCHER_INSERT");
  ASSERT_EQ(sent.size(), 1);
  const XmlNode voucher = XmlNode::parse(sent[0]);
  EXPECT_EQ(voucher.attr("Currency") + voucher.attr("WithdrawIndicator"), u"CNYM");
  EXPECT_EQ(voucher.attr("Amount").toDouble(), 0);
}

TEST_F(WithdrawalTest, OnlyAnAcceptedOneEmptiesTheAmountAndTheNextGoesTheSameWay) {
  const FormUser form = openVoucherTab("Withdrawal");
  form.choose("Currency", "CNY");
  const std::tuple<const char*, QString, const char*> cases[] = {
      {"<ANSWER Status='0'/>", app.GetText(Text::WithdrawalNextTradingDay), "0.00"},
      {"<ANSWER Status='2'/>", app.GetText(Text::WithdrawalAccepted), "0.00"},
      {"<ANSWER Status='4'/>", app.GetText(Text::WithdrawalFailed), "10.00"},
      {"<ERROR ErrNo='50408'/>", app.GetErrorText(u"50408"_s), "10.00"}};
  for (const auto& [answer, sentence, left] : cases) {
    gate.answers["CASHVOUCHER_INSERT"] = answer;
    form.type(amount, "10");
    inConfirmation("Confirm");
    form.click("Confirm");
    answerAll();
    EXPECT_TRUE(told().contains(sentence)) << answer;
    EXPECT_EQ(form.field(amount).text().toStdString(), left);
    EXPECT_EQ(form.field<QComboBox>("Currency").currentText(), u"CNY");
    EXPECT_TRUE(form.button("Confirm").isEnabled());
  }
}

TEST_F(WithdrawalTest, EnterGoesThroughTheFormFromTopToBottomAndNeverSends) {
  openWindow(WindowKind::CashSummaryView);
  const FormUser form = openVoucherTab("Withdrawal");
  QWindow* screen = app.mainFrame().windowHandle();
  form.field<QComboBox>("Currency").setFocus();
  const QWidget* const order[] = {&form.field<QDateEdit>("Withdrawal Date"),
                                  &form.field(amount),
                                  &form.button(app.GetText(Text::WithdrawAllAvailable)),
                                  &form.field("Comment"),
                                  &form.button("Confirm"),
                                  &form.button("Clear")};
  for (const QWidget* next : order) {
    QTest::keyClick(screen, Qt::Key_Return);
    EXPECT_TRUE(next->hasFocus()) << next->metaObject()->className();
  }
  for (int i = 0; i < 30; ++i) {
    QTest::simulateEvent(screen, true, Qt::Key_Return, {}, {}, i > 0);
    ASSERT_TRUE(form.window.isAncestorOf(QApplication::focusWidget())) << "it must not reach an order pad";
  }
  EXPECT_EQ(told(), u"");
}

TEST_F(WithdrawalTest, AWindowThatClosesUnderItsConfirmationSendsNothing) {
  const FormUser form = openVoucherTab("Withdrawal");
  form.type(amount, "10");
  inConfirmation("Confirm", [&] { app.mainFrame().CloseAllChildren(); });
  form.click("Confirm");
  EXPECT_TRUE(takeSent("CASHVOUCHER_INSERT").isEmpty());
}

TEST_F(WithdrawalTest, TheGlobalPageWorksWithTheGlobalAccountOnceThereIsACurrency) {
  app.mainFrame().SwitchZone();
  const FormUser form = openVoucherTab("Withdrawal", WindowKind::CashVoucherViewGlobal);
  form.click("Clear");
  EXPECT_FALSE(form.button("Confirm").isEnabled());
  EXPECT_FALSE(form.shows("Max. Withdrawable Amount"));

  file("ZONECURRENCY_LISTALL", "<ANSWERS><ROW Zone='ZoneB' Currency='USD' AllowWithdraw='Y'/></ANSWERS>");
  // Until noon in Hong Kong, it is yesterday in New York.
  file("EXCHANGESTATUS_LISTALL",
       "<ANSWERS><ROW Exchange='HKG' Description='TRADE' Date='20270105'/>"
       "<ROW Exchange='USEX' Description='TRADE' Date='20270104'/></ANSWERS>");
  form.click("Clear");
  form.type(amount, "5");
  inConfirmation("Confirm");
  form.click("Confirm");
  const QString request = takeSent("CASHVOUCHER_INSERT").value(0);
  EXPECT_TRUE(
      request.contains(uR"(AccountID="G1" AccountType="UG" VoucherType="CASHWITH" Currency="USD" Amount="-5.00")"));
  EXPECT_TRUE(request.contains(uR"(WithdrawDate="20270105")")) << qPrintable(request);
}

}  // namespace
