// The cash forms under hands that type on while an answer is out, and while everything is loaded anew.
#include <QAccessible>

#include "account/CashFixture.h"
#include "core/AppMessages.h"
#include "resources/Text.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/MessageDialog.h"
#include "support/Dialogs.h"
#include "support/Hands.h"

using namespace std::chrono_literals;
using namespace Qt::StringLiterals;

namespace {

class CashHandsTest : public CashFixture {
 protected:
  CashHandsTest() {
    file("ZONECURRENCY_LISTALL",
         "<ANSWERS><ROW Zone='ZoneA' Currency='USD' AllowDeposit='Y' AllowWithdraw='Y'/>"
         "<ROW Zone='ZoneA' Currency='HKD' AllowDeposit='Y' AllowWithdraw='Y'/></ANSWERS>");
    gate.answers["CTRF_ACCOUNT_LIST"] =
        "<ANSWERS><ROW ClientCode='C1' AccountNo='10' AccountType='1'/>"
        "<ROW ClientCode='C5' AccountNo='50' AccountType='5'/></ANSWERS>";
    gate.answers["CTRF_QUOTE_XRATE"] = "<ANSWER Rate='1' FinalAmount='7800'/>";
    gate.answers["CTRF_REQUEST_TRANSFER"] = "<ANSWER Result='1'/>";
    gate.answers["CASHVOUCHER_INSERT"] = "<ANSWER Status='0'/>";
  }
  // All that was typed and chosen.
  static std::string contents(const QWidget& form) {
    QStringList texts;
    for (const auto* list : form.findChildren<QComboBox*>()) texts << QString::number(list->currentIndex());
    for (const auto* text : form.findChildren<QLineEdit*>()) texts << text->text();
    return texts.join(u' ').toStdString();
  }
};

}  // namespace

TEST_F(CashHandsTest, AFormStaysAsItIsBesideTheListInAnotherLanguageAndAfterAReconnection) {
  for (const char* tab : {"Deposit", "Withdrawal", "Internal", "PPS"}) {
    const FormUser form = openVoucherTab(tab);
    const bool isTransfer = tab == "Internal"_L1, isPps = tab == "PPS"_L1;
    if (!isPps) form.choose(isTransfer ? "To Account" : "Currency", isTransfer ? "Global Stock (50)" : "USD");
    if (tab == "Deposit"_L1) form.choose("Deposit Method", "Branch");
    form.type(tab == "Withdrawal"_L1 ? "Withdrawal Amount" : "Amount", "1234");
    if (!isTransfer && !isPps) form.type("Comment", "rent");
    answerAll();
    const std::string before = contents(form.window);
    form.showTab("List");
    form.showTab(QLatin1String(tab));
    answerAll();
    settle();
    EXPECT_EQ(contents(form.window), before) << tab;
    for (const int language : {0, 1}) {  // the first as after a lost link
      app.m_pLogonInfo->Language = language;
      app.mainFrame().RefreshLanguage();
      answerAll();
      settle();
      EXPECT_EQ(contents(form.window), before) << tab << language;
    }
    app.m_pLogonInfo->Language = 0;
    app.mainFrame().RefreshLanguage();
    settle();
  }
}

TEST_F(CashHandsTest, TheBoxNamesTheSumThatWasMovedAndTheNextOneStays) {
  const struct {
    const char *tab, *label, *button;
  } forms[] = {{"Deposit", "Amount", "Confirm"},
               {"Withdrawal", "Withdrawal Amount", "Confirm"},
               {"Internal", "Amount", "Next"},
               {"PPS", "Amount", "Confirm"}};
  for (const auto& [tab, label, button] : forms) {
    const FormUser form = openVoucherTab(tab);
    if (tab == "Internal"_L1) form.choose("To Account", "Global Stock (50)");
    told();
    for (const bool typesOn : {true, false}) {
      form.type(label, "7800");
      clock.advance(5ms);
      if (tab == "Withdrawal"_L1) inConfirmation("Confirm");
      form.click(button);
      if (tab == "Internal"_L1) {
        inConfirmation("Confirm");
        app.m_router.OnApiReplyMessage(gate.takeAnswer());
      }
      clock.advance(5ms);
      if (typesOn) form.type(label, "100");
      answerAll();
      app.mainFrame().activateWindow();  // after the box
      settle();
      if (typesOn) hands::type(u"000"_s);
      EXPECT_TRUE(told().contains(u"HKD 7,800.00")) << tab;
      EXPECT_EQ(form.field(label).text().toStdString(), typesOn ? "100,000.00" : "0.00") << tab;
    }
  }
}

TEST_F(CashHandsTest, AScreenReaderTellsTheBalanceWithTheAmountAndOnlyTheLatestPayment) {
  gate.answers["CASH_MAXWITHDRAW"] = "<ANSWER Currency='HKD' MaxWitdraw='1' AWA='9000' MWA='25000'/>";
  const FormUser form = openVoucherTab("Withdrawal");
  answerAll();
  EXPECT_EQ(form.field("Withdrawal Amount").accessibleDescription(),
            u"Withdrawable Cash Balance 9,000.00, Max. Withdrawable Amount 25,000.00");
  for (const char* amount : {"100", "200"}) {
    form.type("Withdrawal Amount", amount);
    inConfirmation("Confirm");
    form.click("Confirm");
    answerAll();
  }
  QStringList spoken;
  for (QLabel* label : app.mainFrame().findChildren<QLabel*>())
    if (const QString words = QAccessible::queryAccessibleInterface(label)->text(QAccessible::Name);
        label->isVisible() && label->text().contains(u"HKD 100.00"))
      spoken << words;
  ASSERT_EQ(spoken.size(), 1);
  EXPECT_TRUE(spoken.front().startsWith(u"HKD 200.00") && !spoken.front().contains(u"HKD 100.00"))
      << spoken.front().toStdString();
}

// Else the form could be sent with the amount that stood there.
TEST_F(CashHandsTest, WhoComesBackToAFormByItsTabAndTypesANumberChangesTheAmount) {
  for (const auto& [tab, label] : {std::pair("Deposit", "Amount"),
                                   {"Withdrawal", "Withdrawal Amount"},
                                   {"Internal", "Amount"},
                                   {"PPS", "Amount"}}) {
    const FormUser form = openVoucherTab(tab);
    form.type(label, "500");
    for (const char* next : {"List", tab}) form.showTab(next);
    hands::type(u"600"_s);
    EXPECT_EQ(form.field(label).text(), "600.00") << tab;
  }
}

// Prices and quantities begin with the digit of that key.
TEST_F(CashHandsTest, ADollarSignBeforeAnAmountIsLeftOut) {
  const FormUser form = openVoucherTab("Deposit");
  form.field("Amount").setFocus();
  QTest::keyClick(form.window.window()->windowHandle(), Qt::Key_Dollar, Qt::ShiftModifier);
  hands::type(u"500"_s);
  EXPECT_EQ(form.field("Amount").text(), "500.00");
}

TEST_F(CashHandsTest, ABoxCutsNoAmountInTwo) {
  const FormUser form = openVoucherTab("Deposit");
  form.field("Amount").setFocus();
  hands::type(u"25"_s);
  alerts.answers = false;
  inNextDialog([&](QWidget& box) {
    awaitKeyboard(box);
    hands::type(u"50"_s);
    clock.advance(1s);
    static_cast<QDialog&>(box).reject();
  });
  hands::byItself([] { CAlertDlg::Show(Text::ConnectionBrokenAdvice); });
  alerts.answers = true;
  EXPECT_EQ(told(), textOf(Text::ConnectionBrokenAdvice));
  app.mainFrame().activateWindow();
  settle();
  form.click("Confirm");
  EXPECT_TRUE(takeSent("CASHVOUCHER_INSERT").value(0).contains(u"2550"));
}

// The box takes the keyboard from the amount, to which it has gone back from the button.
TEST_F(CashHandsTest, AnAmountThatHasBeenSentIsNotCutShortByTheWordOfALostLink) {
  const FormUser form = openVoucherTab("Deposit");
  const QAbstractButton& confirm = form.button("Confirm");
  const QPoint middle = confirm.mapToGlobal(confirm.rect().center());
  form.field("Amount").setFocus();
  hands::type(u"2550"_s);
  hands::click(middle);
  EXPECT_EQ(takeSent("CASHVOUCHER_INSERT").size(), 1);
  gate.forgetAnswers();
  alerts.answers = false;
  inNextDialog([&](QWidget& box) {
    clock.advance(1s);
    static_cast<QDialog&>(box).reject();
  });
  platform::post(app.mainFrame().targetId(), WM_APP_API_DISCONNECTED);
  settle();
  alerts.answers = true;
  EXPECT_EQ(told(), textOf(Text::CashInDoubt));
  app.mainFrame().activateWindow();
  settle();
  hands::click(middle);
  EXPECT_EQ(told(), "HKD 2,550.00\n" + textOf(Text::CashInDoubt));
  EXPECT_EQ(takeSent("CASHVOUCHER_INSERT").size(), 1);
}

TEST_F(CashHandsTest, AfterADoubleClickTheNextAmountIsTypedAsAfterOneClick) {
  const FormUser form = openVoucherTab("Deposit");
  const QAbstractButton& confirm = form.button("Confirm");
  const QPoint middle = confirm.mapToGlobal(confirm.rect().center());
  form.type("Amount", "500");
  hands::click(middle);
  answerAll();  // between the two clicks
  hands::click(middle, QEvent::MouseButtonDblClick);
  hands::type(u"700"_s);
  EXPECT_EQ(form.field("Amount").text(), u"700.00");
  EXPECT_EQ(takeSent("CASHVOUCHER_INSERT").size(), 1);
}

TEST_F(CashHandsTest, TheNextAmountIsWholeThoughTheAnswerComesAsItIsTyped) {
  for (const QByteArray answer : {"<ANSWER Status='0'/>", "<ERRORS/>"}) {
    gate.answers["CASHVOUCHER_INSERT"] = answer;
    const FormUser form = openVoucherTab("Deposit");
    form.type("Amount", "1200");
    form.button("Confirm").setFocus();
    hands::hold(Qt::Key_Return, 0);
    clock.advance(5ms);
    hands::type(u"98"_s);
    hands::byItself([this] { answerAll(); });
    hands::type(u"765"_s);
    EXPECT_EQ(form.field("Amount").text(), u"98,765.00") << answer.data();
    EXPECT_EQ(takeSent("CASHVOUCHER_INSERT").size(), 1);
  }
}

TEST_F(CashHandsTest, EnterClearsNoPaymentThatWaitsForTheOneBefore) {
  for (const char* tab : {"Deposit", "PPS"}) {
    const FormUser form = openVoucherTab(tab);
    form.type("Amount", "1200");
    form.click("Confirm");
    clock.advance(5ms);
    hands::type(u"3450"_s);
    for (int i = 0; i < 5; ++i) hands::hold(Qt::Key_Return, 0);
    EXPECT_EQ(form.field("Amount").text(), u"3,450.00") << tab;
    answerAll();
    for (int i = 0; i < 2; ++i) hands::hold(Qt::Key_Return, 0);
    EXPECT_EQ(takeSent("CASHVOUCHER_INSERT").size(), 2) << tab;
  }
}

TEST_F(CashHandsTest, ABoxThatComesWhileTheUserTypesOnLetsThem) {
  const FormUser form = openVoucherTab("Deposit");
  for (const auto& [answer, isClear] : {std::pair("<ANSWER Status='0'/>", true),
                                        {"<ANSWER Status='2'/>", true},
                                        {"<ERRORS/>", true},
                                        {"<NONSENSE/>", false}}) {
    gate.answers["CASHVOUCHER_INSERT"] = answer;
    for (const bool typesOn : {true, false}) {
      app.mainFrame().activateWindow();  // after the last box
      settle();
      form.click("Clear");
      form.type("Amount", "7800");
      clock.advance(5ms);
      form.click("Confirm");
      clock.advance(5ms);
      if (typesOn) hands::type(u"1"_s);
      if (typesOn) form.type("Amount", "100");
      answerAll();  // returns once a modal box is closed
      const auto* box = app.mainFrame().findChild<MessageDialog*>();
      EXPECT_EQ(box && box->isVisible() && !box->isModal(), typesOn || isClear) << answer;
      settle();
      EXPECT_FALSE(told().isEmpty()) << answer;
    }
  }
}

TEST_F(CashHandsTest, TheRefusalOfACancelComesBesideTheWork) {
  gate.answers["CASHVOUCHER_LISTBYACCOUNTID"] =
      "<ANSWERS><ROW VoucherNo='1' AccountID='H1' AccountType='M' Currency='HKD' Amount='-80' Status='0'/></ANSWERS>";
  const FormUser list = openVoucherTab("List");
  const FormUser elsewhere = openWindow(WindowKind::TxnHistoryView);
  for (const auto& [answer, reason] : {std::pair("<ANSWER Status='2'/>", "Cancel voucher failure"),
                                       {"<ERRORS><ROW ErrDesc='Too late'/></ERRORS>", "Too late"}}) {
    gate.answers["CASHVOUCHER_UPDATESTATUS"] = answer;
    for (const bool isElsewhere : {true, false}) {
      app.mainFrame().activateWindow();  // after the last box
      settle();
      list.click("Refresh");
      answerAll();
      list.clickCell(0, 1);
      list.click("Cancel");
      told();
      isElsewhere ? elsewhere.field("Description").setFocus() : list.button("Refresh").setFocus();
      answerAll();
      const auto* box = app.mainFrame().findChild<MessageDialog*>();
      EXPECT_EQ(box && box->isVisible() && !box->isModal(), true) << answer;
      settle();
      EXPECT_TRUE(told().contains(QLatin1String(reason))) << answer;
    }
  }
}
