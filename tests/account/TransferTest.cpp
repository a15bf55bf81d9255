#include "account/CashFixture.h"
#include "resources/Text.h"
#include "support/Dialogs.h"
#include "support/Hands.h"

using namespace std::chrono_literals;
using namespace Qt::StringLiterals;

namespace {

class TransferTest : public CashFixture {
 protected:
  TransferTest() {
    gate.answers["CTRF_ACCOUNT_LIST"] =
        "<ANSWERS><ROW ClientCode='C7' AccountNo='70' AccountType='7'/><ROW ClientCode='C9' AccountNo='9' "
        "AccountType='1'/>"
        "<ROW ClientCode='C1' AccountNo='10' AccountType='1'/><ROW ClientCode='CX' AccountNo='10' AccountType='1'/>"
        "<ROW ClientCode='C4' AccountNo='40' AccountType='4'/><ROW ClientCode='C5' AccountNo='50' AccountType='5'/>"
        "<ROW AccountNo='30' AccountType='3' IsSP='Y'/><ROW AccountNo='90' AccountType='9'/></ANSWERS>";
    gate.answers["CTRF_QUOTE_XRATE"] = "<ANSWER Rate='0.1282' FinalAmount='128.15'/>";
  }
  FormUser quoted(const char* amount = "1000") {
    const FormUser form = openVoucherTab("Internal");
    form.choose("To Account", "Global Stock (50)");
    form.type("Amount", amount);
    form.click("Next");
    alerts.take();
    return form;
  }
};

TEST_F(TransferTest, AccountsAndCurrenciesAreOfferedByTheirType) {
  const FormUser form = openVoucherTab("Internal");
  EXPECT_EQ(form.entries("From Account"), u"Cash (10)|Cash (9)|Global Stock (50)|Stock Options (70)");
  EXPECT_EQ(form.entries("To Account"), u"Cash (10)|Cash (9)|Short Sell (40)|Global Stock (50)|Stock Options (70)");
  form.choose("To Account", "Stock Options (70)");
  EXPECT_EQ(form.entries("Currency"), u"HKD");
  EXPECT_EQ(told(), u"");

  alerts.confirms = false;
  form.choose("Amount", "USD");
  EXPECT_EQ(told(), app.GetText(Text::TransferAcrossCurrencies));
  EXPECT_EQ(form.field<QComboBox>("Amount").currentText(), u"HKD");

  form.showTab("List");
  form.showTab("Internal");
  EXPECT_EQ(form.field<QComboBox>("To Account").currentText(), u"Stock Options (70)");
  EXPECT_EQ(takeSent("CTRF_ACCOUNT_LIST").size(), 1);
}

TEST_F(TransferTest, ADailyPauseIsToldWhereThereIsOne) {
  for (const QByteArray start : {"", "0", "54000"}) {
    setGeneralSetting("NorlaTransferCutoffTimeStartSecond", start);
    const FormUser form = openVoucherTab("Internal");
    EXPECT_EQ(form.shows(app.GetText(Text::TransferSuspendedNote)), start == "54000") << start.constData();
    app.m_windows.find(WindowKind::CashVoucherView)->closeFrame();
  }
}

TEST_F(TransferTest, AnAmountCountsOnlyForTheCurrencyBesideWhichItWasTyped) {
  const FormUser form = openVoucherTab("Internal");
  const struct {
    const char *list, *chosen;
    bool acceptsTwoCurrencies;
    const char *currency, *amount;
  } steps[] = {{"From Account", "Cash (9)", true, "HKD", "1,000.00"},
               {"To Account", "Global Stock (50)", true, "HKD", "1,000.00"},
               {"To Account", "Cash (10)", true, "HKD", "1,000.00"},
               {"From Account", "Global Stock (50)", false, "HKD", "1,000.00"},
               {"From Account", "Global Stock (50)", true, "USD", "0.00"}};
  form.type("Amount", "1000");
  for (const auto& [list, chosen, acceptsTwoCurrencies, currency, amount] : steps) {
    alerts.confirms = acceptsTwoCurrencies;
    form.choose(list, chosen);
    EXPECT_EQ(form.field<QComboBox>("Amount").currentText(), QLatin1String(currency)) << chosen;
    EXPECT_EQ(form.field("Amount").text().toStdString(), amount) << chosen;
  }
}

// It was searched for among the currencies, and chose the one before again.
TEST_F(TransferTest, ANumberTypedAtTheCurrencyIsTheAmount) {
  const FormUser form = openVoucherTab("Internal");
  auto& currency = form.field<QComboBox>("Amount");
  currency.setFocus();
  hands::type(u"usd100"_s);
  EXPECT_EQ(currency.currentText(), u"USD");
  EXPECT_EQ(form.field("Amount").text(), u"100.00");
}

TEST_F(TransferTest, WhatCannotBeTransferredIsNotQuoted) {
  const FormUser form = openVoucherTab("Internal");
  const std::tuple<const char*, const char*, int> cases[] = {{"Cash (10)", "50", Text::TransferToSameAccount},
                                                             {"Cash (9)", "0", Text::FillInAmount},
                                                             {"Cash (9)", "9.99", Text::AmountBelowMinimum},
                                                             {"Cash (9)", "10", 0}};
  for (const auto& [target, amount, refusal] : cases) {
    form.choose("To Account", target);
    form.type("Amount", amount);
    form.click("Next");
    EXPECT_EQ(told(), refusal ? app.GetText(refusal) : QString());
    EXPECT_EQ(takeSent("CTRF_QUOTE_XRATE").size(), refusal ? 0 : 1);
  }
}

TEST_F(TransferTest, WhatWasQuotedIsConfirmedAndSentThoughTheFormHasChanged) {
  const FormUser form = quoted();
  EXPECT_EQ(takeSent("CTRF_QUOTE_XRATE").join(u' ').toStdString(),
            R"(<CTRF_QUOTE_XRATE FromCCY="HKD" ToCCY="USD" Side="F" Amt="1000.00" FromAccID="C1" ToAccID="C5" />)");
  EXPECT_FALSE(form.button("Next").isEnabled());
  inConfirmation("Confirm", [&] { form.button("Clear").click(); });
  app.m_router.OnApiReplyMessage(gate.takeAnswer());
  EXPECT_EQ(confirmed.join(u'/').toStdString(),
            "Account Type|Cash (10)/Currency|HKD/Amount|1,000.00/"
            "To Account|Global Stock (50)/Currency|USD/Amount|128.15/Exchange Rate|0.1282");
  EXPECT_TRUE(
      readOut.startsWith(u"From Account, Account Type Cash (10), Currency HKD, Amount 1,000.00, Transfer To, "
                         "To Account Global Stock (50), Currency USD, Amount 128.15, Exchange Rate 0.1282"));
  EXPECT_EQ(takeSent("CTRF_REQUEST_TRANSFER").join(u' ').toStdString(),
            R"(<CTRF_REQUEST_TRANSFER AccountID="H1" FromAccID="10" FromAccType="1" FromCCY="HKD" FromAmt="1000.00")"
            R"( ToAccID="50" ToAccType="5" ToCCY="USD" ToAmt="128.15" XRate="0.1282" Channel="2" Source="8")"
            R"( SourceDevice="32" />)");
  EXPECT_FALSE(form.button("Next").isEnabled());
}

TEST_F(TransferTest, ATransferThatTheUserHasChangedOrClearedIsNotConfirmed) {
  const std::function<void(const FormUser&)> changes[] = {
      [](const FormUser& form) { form.type("Amount", "2000"); },
      [](const FormUser& form) { form.choose("To Account", "Cash (9)"); },
      [](const FormUser& form) { form.click("Clear"); }};
  for (const auto& change : changes) {
    const FormUser form = quoted();
    change(form);
    EXPECT_TRUE(form.button("Next").isEnabled());
    confirmed.clear();
    inConfirmation("Cancel");
    answerAll();
    EXPECT_TRUE(confirmed.isEmpty());
  }
}

TEST_F(TransferTest, TheConfirmationThatWasAwaitedHearsTheFirstEnter) {
  quoted();
  hands::hold(Qt::Key_Shift, 0);  // the user is there
  inNextDialog([](QWidget& confirmation) {
    awaitKeyboard(confirmation);
    hands::hold(Qt::Key_Return, 0);
    if (confirmation.isVisible()) static_cast<QDialog&>(confirmation).reject();
  });
  hands::byItself([this] { app.m_router.OnApiReplyMessage(gate.takeAnswer()); });
  EXPECT_EQ(takeSent("CTRF_REQUEST_TRANSFER").size(), 1);
}

TEST_F(TransferTest, AQuoteLapsesWhenTheKeyboardIsInAnotherWindow) {
  const FormUser form = quoted();
  openWindow(WindowKind::CashSummaryView);
  inConfirmation("Confirm");
  answerAll();
  settle();
  EXPECT_TRUE(confirmed.isEmpty());
  EXPECT_TRUE(takeSent("CTRF_REQUEST_TRANSFER").isEmpty());
  EXPECT_TRUE(form.button("Next").isEnabled());
}

TEST_F(TransferTest, TheResultSaysDonePendingOrRejected) {
  const std::pair<QByteArray, int> cases[] = {{"1", Text::TransferCompleted}, {"2", Text::TransferAccepted},
                                              {"13", Text::TransferAccepted}, {"32", Text::TransferAccepted},
                                              {"4", Text::TransferRejected},  {"33", Text::TransferRejected},
                                              {"", Text::TransferRejected}};
  for (const auto& [result, sentence] : cases) {
    gate.answers["CTRF_REQUEST_TRANSFER"] = "<ANSWER Result='" + result + "'/>";
    const FormUser form = quoted();
    inConfirmation("Confirm");
    alerts.stoppedUser = false;
    answerAll();
    EXPECT_EQ(told(), u"HKD 1,000.00\n"_s + app.GetText(sentence).trimmed()) << result.constData();
    EXPECT_FALSE(alerts.stoppedUser);
    EXPECT_EQ(form.field("Amount").text().toStdString(), sentence == Text::TransferRejected ? "1,000.00" : "0.00");
    EXPECT_EQ(form.field<QComboBox>("To Account").currentText(), u"Global Stock (50)") << "the next goes the same way";
    EXPECT_TRUE(form.button("Next").isEnabled());
  }
}

TEST_F(TransferTest, AQuoteThatCameTooLateIsNotTakenForTheNextOne) {
  const FormUser form = quoted();
  const CApiReplyData late = gate.takeAnswer();
  clock.advance(31s);
  settle();
  EXPECT_FALSE(told().isEmpty());
  form.type("Amount", "20");
  form.click("Next");
  inConfirmation("Confirm");
  app.m_router.OnApiReplyMessage(late);
  EXPECT_TRUE(takeSent("CTRF_REQUEST_TRANSFER").isEmpty());
  EXPECT_FALSE(form.button("Next").isEnabled());
}

}  // namespace
