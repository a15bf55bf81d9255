// The list of vouchers, deposits and online payments.

#include "account/CashFixture.h"
#include "controls/edit/DateEdits.h"
#include "controls/grid/GridView.h"
#include "resources/Text.h"
#include "support/Dialogs.h"
#include "support/Hands.h"

using namespace std::chrono_literals;
using namespace Qt::StringLiterals;

namespace {

class VoucherTest : public CashFixture {
 protected:
  VoucherTest() {
    gate.answers["CASHVOUCHER_LISTBYACCOUNTID"] =
        "<ANSWERS><ROW VoucherNo='1' AccountID='H1' AccountType='M' Currency='HKD' VoucherType='CASHDEP' Amount='1500'"
        " BankID='004' DepositMethod='1' Status='0' VoucherDate='20261228' InputDateTime='20261228093000'/>"
        "<ROW VoucherNo='2' AccountID='H1' AccountType='M' Currency='HKD' VoucherType='CASHWITH' Amount='-80'"
        " BankID='041' DepositMethod='N' Status='0' StatusFlag='NNM'/>"
        "<ROW VoucherNo='3' AccountID='H1' AccountType='M' Amount='1000' BankID='777' DepositMethod='6' Status='0'/>"
        "<ROW VoucherNo='4' AccountID='H1' AccountType='M' Status='1'/>"
        "<ROW VoucherNo='5' AccountID='H1' AccountType='MG' Status='0'/></ANSWERS>";
  }
};

TEST_F(VoucherTest, TheListShowsTheAccountsVouchersAndCancelsOnlyNewOnes) {
  const FormUser form = openVoucherTab("List");
  ASSERT_EQ(form.rows().size(), 4);
  EXPECT_EQ(form.rows()[0], u"New|HKD|1,500.00|Deposit|Branch|Harbour|1|2026/12/28|2026/12/28 09:30:00||N/A");
  EXPECT_EQ(form.rows()[1], u"New|HKD|80.00|Withdrawal|N/A|N/A|2||||Yes");
  EXPECT_FALSE(form.button("Cancel").isEnabled());
  for (int row = 0; row < 4; ++row) {
    form.clickCell(row, 1);
    EXPECT_EQ(form.button("Cancel").isEnabled(), row < 2) << row;
  }

  alerts.confirms = false;
  form.clickCell(1, 1);
  form.click("Cancel");
  EXPECT_EQ(told(), u"Confirm to cancel Withdrawal voucher All Monies");
  EXPECT_TRUE(takeSent("CASHVOUCHER_UPDATESTATUS").isEmpty());

  alerts.confirms = true;
  const std::pair<const char*, const char*> answers[] = {
      {"<ANSWER Status='1'/>", "Cancel voucher success"},
      {"<ANSWER Status='2'/>", "Voucher No 1\nCancel voucher failure"},
      {"<ERRORS><ROW ErrDesc='Too late'/></ERRORS>", "Voucher No 1\nToo late"}};
  for (const auto& [answer, sentence] : answers) {
    gate.answers["CASHVOUCHER_UPDATESTATUS"] = answer;
    gate.requests.clear();
    form.clickCell(0, 1);
    form.click("Cancel");
    EXPECT_EQ(told(), u"Confirm to cancel Deposit voucher $1,500.00");
    answerAll();
    EXPECT_EQ(told().toStdString(), sentence);
    EXPECT_EQ(gate.requests, QStringList({uR"(<CASHVOUCHER_UPDATESTATUS VoucherNo="1" Status="1" />)"_s,
                                          uR"(<CASHVOUCHER_LISTBYACCOUNTID AccountID="H1" />)"_s}));
    EXPECT_FALSE(form.button("Cancel").isEnabled());
  }
}

TEST_F(VoucherTest, AnEmptyListSaysSoOnceItHasCome) {
  gate.answers["CASHVOUCHER_LISTBYACCOUNTID"] = "<ANSWERS/>";
  const FormUser form = openVoucherTab("List");
  const auto& list = static_cast<const GridView&>(form.list());
  EXPECT_EQ(list.whyEmpty(), "No records");
  gate.answers["CASHVOUCHER_LISTBYACCOUNTID"] = "<ERRORS><ROW ErrDesc='Later'/></ERRORS>";
  form.click("Refresh");
  answerAll();
  EXPECT_EQ(list.whyEmpty(), "") << "the line above says why";
}

TEST_F(VoucherTest, TheListFollowsTheMoneyAndLeavesTheSelection) {
  const FormUser form = openVoucherTab("List");
  form.clickCell(1, 1);
  takeSent("CASHVOUCHER_LISTBYACCOUNTID");
  push("PUSH_CSH_ALL", "<ANSWER AccountID='H1' AccountType='M' Ledger='0'/>");
  EXPECT_EQ(takeSent("CASHVOUCHER_LISTBYACCOUNTID").size(), 1) << "all of it was paid out";
  push("PUSH_CSH_ALL", "<ANSWER AccountID='H1' AccountType='M' Ledger='0' MarketValue='3'/>");
  EXPECT_TRUE(takeSent("CASHVOUCHER_LISTBYACCOUNTID").isEmpty());
  gate.answers["CASHVOUCHER_LISTBYACCOUNTID"].replace("<ROW VoucherNo='1' ", "<ROW VoucherNo='9' Status='2' ");
  push("PUSH_CSH_ALL", "<ANSWER AccountID='H1' AccountType='M' Ledger='6'/>");
  answerAll();
  EXPECT_EQ(form.rows()[0].section(u'|', 6, 6), u"9");
  EXPECT_TRUE(form.button("Cancel").isEnabled());
  form.click("Cancel");
  EXPECT_TRUE(takeSent("CASHVOUCHER_UPDATESTATUS").join(u' ').contains(u"VoucherNo=\"2\""));
}

TEST_F(VoucherTest, TheVoucherThatWasAskedAboutIsCancelledThoughTheListHasChanged) {
  const FormUser form = openVoucherTab("List");
  form.click("Refresh");
  form.clickCell(1, 1);
  gate.answers["CASHVOUCHER_LISTBYACCOUNTID"] = "<ANSWERS/>";
  QTimer::singleShot(0, [this] { answerAll(); });
  form.click("Cancel");
  EXPECT_TRUE(form.rows().isEmpty());
  EXPECT_TRUE(takeSent("CASHVOUCHER_UPDATESTATUS").value(0).contains(u"VoucherNo=\"2\""));
}

TEST_F(VoucherTest, AListThatIsRefusedOrOldSaysSo) {
  const FormUser form = openVoucherTab("List");
  gate.connected = false;
  form.click("Refresh");
  EXPECT_TRUE(form.shows(app.GetText(Text::LinkLost)));
  gate.connected = true;
  for (const bool isRefused : {true, false}) {
    gate.answers["CASHVOUCHER_LISTBYACCOUNTID"] =
        isRefused ? "<ERRORS><ROW ErrNo='1' ErrDesc='Closed'/></ERRORS>" : "<ANSWERS/>";
    form.click("Refresh");
    answerAll();
    EXPECT_EQ(form.shows("Closed"), isRefused);
    EXPECT_FALSE(form.shows(app.GetText(Text::LinkLost)));
  }
}

TEST_F(VoucherTest, AListThatNeverComesSaysSoUntilItDoes) {
  const FormUser form = openVoucherTab("List");
  const QString doubt = app.GetText(Text::ServerSilent);
  form.click("Refresh");
  const CApiReplyData late = gate.takeAnswer();
  clock.advance(30s);
  EXPECT_TRUE(form.shows(doubt));
  app.m_router.OnApiReplyMessage(late);
  EXPECT_FALSE(form.shows(doubt));
}

TEST_F(VoucherTest, ARefusalIsToldThoughTheWindowHasClosed) {
  const FormUser form = openVoucherTab("Deposit");
  gate.answers["CASHVOUCHER_INSERT"] = "<ERRORS><ROW ErrNo='1' ErrDesc='Too late'/></ERRORS>";
  form.type("Amount", "500");
  form.click("Confirm");
  const QPointer<QWidget> window = &form.window;
  app.mainFrame().CloseAllChildren();
  ASSERT_TRUE(waitFor([&] { return !window; }));
  answerAll();
  EXPECT_TRUE(told().contains(u"Too late"));
}

TEST_F(VoucherTest, TheWindowMayCloseUnderItsBox) {
  const FormUser form = openVoucherTab("Deposit");
  form.type("Amount", "0");
  const QPointer<QWidget> window = &form.window;
  alerts.answers = false;
  inNextDialog([&](QWidget& box) {
    app.mainFrame().CloseAllChildren();
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    EXPECT_TRUE(window) << "the page goes on when the box has closed";
    box.close();
  });
  form.click("Confirm");
  EXPECT_TRUE(waitFor([&] { return !window; }));
}

TEST_F(VoucherTest, TheNextVoucherStaysSelectedWhenTheLastOneHasBeenCancelled) {
  gate.answers["CASHVOUCHER_UPDATESTATUS"] = "<ANSWER Status='1'/>";
  const FormUser form = openVoucherTab("List");
  form.clickCell(0, 1);
  form.click("Cancel");
  form.clickCell(1, 1);
  answerAll();
  EXPECT_TRUE(form.button("Cancel").isEnabled());
  gate.requests.clear();
  form.click("Cancel");
  EXPECT_EQ(gate.requests, QStringList(uR"(<CASHVOUCHER_UPDATESTATUS VoucherNo="2" Status="1" />)"_s));
}

TEST_F(VoucherTest, TheMoneyOfAVoucherToCancelIsNamed) {
  const std::tuple<const char*, const char*, const char*> cases[] = {{"HKD", "A", "$1,234.50"},
                                                                     {"HKD", "M", "All Monies"},
                                                                     {"CNY", "A", "CNY 1,234.50"},
                                                                     {"USD", "M", "USD All Monies"}};
  alerts.confirms = false;
  const FormUser form = openVoucherTab("List");
  for (const auto& [currency, indicator, money] : cases) {
    gate.answers["CASHVOUCHER_LISTBYACCOUNTID"] =
        QByteArray(
            "<ANSWERS><ROW VoucherNo='1' AccountID='H1' AccountType='M' Status='0' VoucherType='CASHWITH'"
            " Amount='-1234.5' Currency='") +
        currency + "' StatusFlag='NN" + indicator + "'/></ANSWERS>";
    form.click("Refresh");
    answerAll();
    form.clickCell(0, 1);
    form.click("Cancel");
    EXPECT_EQ(told().toStdString(), std::string("Confirm to cancel Withdrawal voucher ") + money);
  }
}

TEST_F(VoucherTest, WhatADepositOffersFollowsItsCurrency) {
  const FormUser form = openVoucherTab("Deposit");
  EXPECT_EQ(form.entries("Currency"), u"USD|HKD");
  EXPECT_EQ(form.field("Ledger").text(), u"12,345.60");
  EXPECT_EQ(form.entries("Deposit Method") + u'/' + form.entries("Bank"), u"Branch|Fast/Harbour|Peak|Orient");
  EXPECT_TRUE(form.shows("At HKT 04:00 PM on trade day"));
  auto& date = form.field<DateEdit>("Deposit Date");
  for (const int day : {20, 21, 28, 29}) {
    date.setDate(QDate(2026, 12, day));
    EXPECT_EQ(date.allowedDate().isValid(), day >= 21 && day <= 28) << day;
  }
  form.choose("Currency", "USD");
  EXPECT_EQ(form.field("Ledger").text(), u"-20.00");
  EXPECT_EQ(form.entries("Deposit Method") + u'/' + form.entries("Bank"), u"Branch/Harbour");
  push("PUSH_CSH_BAL", "<ANSWER AccountID='H1' AccountType='M' Currency='USD' Ledger='5'/>");
  EXPECT_EQ(form.field("Ledger").text(), u"5.00");
}

TEST_F(VoucherTest, ABalanceThatIsStillOnItsWayIsNoZero) {
  for (const char* tab : {"Deposit", "PPS"}) {
    const FormUser form = openVoucherTab(tab);
    app.m_mainStorage.balances.Clear();  // the link has broken and stands again
    push("PUSH_CSH_ALL", "<ANSWER AccountID='H1' AccountType='M' Ledger='5'/>");
    EXPECT_EQ(form.field("Ledger").text(), u"") << tab;
    push("PUSH_CSH_BAL", "<ANSWER AccountID='H1' AccountType='M' Currency='HKD' Ledger='7'/>");
    EXPECT_EQ(form.field("Ledger").text(), u"7.00") << tab;
  }
  app.m_mainStorage.AllLoaded = true;
  const FormUser form = openVoucherTab("Deposit");
  app.m_mainStorage.balances.Clear();
  form.choose("Currency", "USD");
  EXPECT_EQ(form.field("Ledger").text(), u"0.00") << "the account has none";
}

TEST_F(VoucherTest, ADepositIsSentAsTypedAndClearedWhenAccepted) {
  const FormUser form = openVoucherTab("Deposit");
  form.click("Confirm");
  EXPECT_EQ(told(), app.GetText(Text::FillInAmount));
  for (const QByteArray status : {"0", "2", "4"}) {
    form.type("Amount", "1500.5");
    form.type("Comment", "R&D <\"x\">");
    form.choose("Bank", "Peak");
    form.click("Confirm");
    EXPECT_EQ(takeSent("CASHVOUCHER_INSERT").join(u' ').toStdString(),
              R"(<CASHVOUCHER_INSERT AccountID="H1" AccountType="M" VoucherType="CASHDEP" Currency="HKD")"
              R"( Amount="1500.50" Comment="R&amp;D &lt;&quot;x&quot;&gt;" BankID="024" DepositMethod="1")"
              R"( ChequeDate="" ChequeNo="" BankAccountID="" DepositDate="20261228" WithdrawDate="")"
              R"( WithdrawIndicator="N" VoucherDate="" VerifyAcctBank="Y" UseMWA="Y" />)");
    gate.answers["CASHVOUCHER_INSERT"] = "<ANSWER Status='" + status + "'/>";
    answerAll();
    EXPECT_TRUE(told().startsWith(u"HKD 1,500.50\n"_s + app.GetText(Text::DepositAccepted)));
    EXPECT_EQ(form.field("Amount").text() + form.field("Comment").text(), u"0.00");
  }
}

TEST_F(VoucherTest, TheNextDepositGoesTheSameWay) {
  const FormUser form = openVoucherTab("Deposit");
  form.choose("Currency", "USD");
  form.type("Amount", "500.1");
  form.click("Confirm");
  gate.answers["CASHVOUCHER_INSERT"] = "<ANSWER Status='0'/>";
  answerAll();
  hands::type(u"600"_s);
  form.button("Confirm").setFocus();
  EXPECT_EQ(form.button("Confirm").accessibleDescription(), u"USD, Branch, Harbour, 600.00, 2026/12/28");
  form.click("Confirm");
  EXPECT_TRUE(takeSent("CASHVOUCHER_INSERT").last().contains(u"Currency=\"USD\" Amount=\"600.00\""));
  form.click("Clear");
  EXPECT_EQ(form.field<QComboBox>("Currency").currentText(), u"HKD");
}

// Screen readers break off a note when the focused field changes, or the focus moves.
TEST_F(VoucherTest, NothingChangesInTheFormOnceTheNoteTellsOfADeposit) {
  const FormUser form = openVoucherTab("Deposit");
  class AtNote : public QObject {
   public:
    explicit AtNote(const QLineEdit& amount) : amount_(amount) { qApp->installEventFilter(this); }
    bool eventFilter(QObject* object, QEvent* event) override {
      if (event->type() == QEvent::Show && qobject_cast<MessageDialog*>(object))
        seen = amount_.text(), focus = QApplication::focusWidget();
      return false;
    }
    QString seen;
    const QWidget* focus = nullptr;

   private:
    const QLineEdit& amount_;
  } note(form.field("Amount"));
  gate.answers["CASHVOUCHER_INSERT"] = "<ANSWER Status='0'/>";
  for (const char* currency : {"HKD", "USD"}) {
    form.choose("Currency", currency);
    form.type("Amount", "500.1");
    form.click("Confirm");
    answerAll();
    EXPECT_EQ(note.seen, u"0.00") << currency;
    EXPECT_TRUE(note.focus && note.focus == QApplication::focusWidget()) << currency;
  }
}

TEST_F(VoucherTest, ARefusedDepositStaysAsTypedAndCanBeSentAgain) {
  const FormUser form = openVoucherTab("Deposit");
  gate.answers["CASHVOUCHER_INSERT"] = "<ANSWER Status='3'/>";
  form.type("Amount", "500");
  for (int i = 0; i < 2; ++i) {
    form.click("Confirm");
    EXPECT_EQ(takeSent("CASHVOUCHER_INSERT").size(), 1);
    answerAll();
    EXPECT_EQ(told(), "HKD 500.00\n" + app.GetText(Text::DepositFailed));
    EXPECT_EQ(form.field("Amount").text(), u"500.00");
  }
}

TEST_F(VoucherTest, MoneyMovesOnceWhateverHandAndLinkDo) {
  const FormUser form = openVoucherTab("Deposit");
  QWindow* screen = app.mainFrame().windowHandle();
  form.field("Amount").setFocus();
  for (const char key : {'-', '5', '0', '0'}) QTest::keyClick(screen, key);
  const auto holdEnter = [&] {
    for (int i = 0; i < 9; ++i) QTest::simulateEvent(screen, true, Qt::Key_Return, {}, {}, i > 0);
  };
  while (!form.button("Confirm").hasFocus()) {
    const QWidget* last = QApplication::focusWidget();
    holdEnter();
    ASSERT_NE(QApplication::focusWidget(), last) << "it moves on once";
  }
  EXPECT_TRUE(takeSent("CASHVOUCHER_INSERT").isEmpty());
  holdEnter();
  QTest::mouseDClick(screen, Qt::LeftButton, {}, form.button("Confirm").mapTo(&app.mainFrame(), QPoint(9, 9)));
  EXPECT_EQ(takeSent("CASHVOUCHER_INSERT").filter(u"Amount=\"500.00\""_s).size(), 1);

  loseLink();
  EXPECT_TRUE(told().contains(u"may or may not have been carried out"));
  form.click("Confirm");
  EXPECT_EQ(told(), app.GetText(Text::NotConnected));

  gate.connected = true;
  form.click("Confirm");
  form.click("Clear");
  EXPECT_FALSE(form.button("Confirm").isEnabled());
  clock.advance(10s);
  settle();
  EXPECT_TRUE(told().contains(u"may still be carried out"));
  EXPECT_TRUE(form.button("Confirm").isEnabled());
  EXPECT_EQ(takeSent("CASHVOUCHER_INSERT").size(), 1);
}

TEST_F(VoucherTest, APaymentInDoubtIsSentAgainOnlyByWhoSaysSo) {
  for (const char* tab : {"Deposit", "PPS"}) {
    const FormUser form = openVoucherTab(tab);
    form.type("Amount", "5088");
    form.button("Confirm").setFocus();
    form.click("Confirm");
    clock.advance(10s);
    settle();
    EXPECT_TRUE(told().contains(u"may still be carried out"));
    EXPECT_TRUE(std::exchange(alerts.stoppedUser, false)) << tab << ": they have nothing else to do";
    EXPECT_EQ(platform::focusAround(app.mainFrame()), &form.field("Amount"))
        << tab << ": the next Enter may mean that warning";

    for (auto* day : form.window.findChildren<QDateEdit*>()) day->setDate(day->date().addDays(-1));
    alerts.answers = false;
    inNextDialog([](QWidget& question) { QTest::keyClick(&question, Qt::Key_Return); });
    form.click("Confirm");
    EXPECT_TRUE(told().startsWith(u"HKD 5,088.00\n"));
    EXPECT_EQ(takeSent("CASHVOUCHER_INSERT").size(), 1) << tab;

    alerts.answers = true;
    form.click("Confirm");
    EXPECT_EQ(takeSent("CASHVOUCHER_INSERT").size(), 1) << tab;
    told();
    gate.forgetAnswers();
    form.type("Amount", "5089");
    clock.advance(10s);
    settle();
    told();
    form.click("Confirm");
    EXPECT_EQ(told(), u"") << "that is another payment";
    EXPECT_EQ(takeSent("CASHVOUCHER_INSERT").size(), 1) << tab;
    gate.forgetAnswers();
  }
}

TEST_F(VoucherTest, APaymentInDoubtLeavesTheKeyboardInAnotherWindow) {
  QWidget& elsewhere = openWindow(WindowKind::TxnHistoryView).field("Description");
  const FormUser form = openVoucherTab("Deposit");
  form.type("Amount", "5088");
  form.button("Confirm").setFocus();
  form.click("Confirm");
  QTest::mouseClick(app.mainFrame().windowHandle(), Qt::LeftButton, {}, {app.mainFrame().width() / 2, 5});
  elsewhere.setFocus();  // as a window has it that was opened from the menu
  clock.advance(10s);
  settle();
  EXPECT_TRUE(told().contains(u"may still be carried out"));
  EXPECT_EQ(app.mainFrame().focusWidget(), &elsewhere);
}

TEST_F(VoucherTest, AnAnswerEndsTheQuestionWhetherToPayAgain) {
  for (const bool isNoteOpen : {false, true}) {  // it says the same as the question
    const FormUser form = openVoucherTab("Deposit");
    gate.answers["CASHVOUCHER_INSERT"] = "<ANSWER Status='0'/>";
    form.type("Amount", "5222");
    form.click("Confirm");
    if (isNoteOpen)
      QTest::mouseClick(app.mainFrame().windowHandle(), Qt::LeftButton, {}, {app.mainFrame().width() / 2, 5});
    alerts.answers = !isNoteOpen;
    clock.advance(10s);
    settle();
    told();
    alerts.answers = false;
    inNextDialog([this](QWidget& question) {
      alerts.answers = true;
      hands::byItself([this] { answerAll(); });
      EXPECT_FALSE(question.isVisible());
      if (question.isVisible()) question.close();
    });
    form.click("Confirm");
    EXPECT_EQ(takeSent("CASHVOUCHER_INSERT").size(), 1);
  }
}

TEST_F(VoucherTest, APaymentThatIsStillOnItsWayIsSentFromAnotherWindowOnlyByWhoSaysSo) {
  for (const auto& [confirms, sent] : {std::pair(false, 1), {false, 0}, {true, 1}}) {
    const FormUser form = openVoucherTab("Deposit");
    form.type("Amount", "5001");
    alerts.confirms = confirms;
    form.click("Confirm");
    EXPECT_EQ(takeSent("CASHVOUCHER_INSERT").size(), sent);
    platform::MdiFrame::around(&form.window)->closeFrame();
  }
}

TEST_F(VoucherTest, WhereADoubtSendsTheUserToLookIsAskedForAnew) {
  const auto askedInDoubt = [this](const char* name) {
    gate.forgetAnswers();
    takeSent(name);
    clock.advance(10s);
    settle();
    EXPECT_TRUE(told().contains(u"check your records and balances"));
    return takeSent(name).size();
  };
  const FormUser list = openVoucherTab("List");
  list.clickCell(0, 1);
  list.click("Cancel");
  EXPECT_EQ(askedInDoubt("CASHVOUCHER_LISTBYACCOUNTID"), 1);

  const FormUser form = openVoucherTab("Withdrawal");
  form.type("Withdrawal Amount", "80");
  inConfirmation("Confirm");
  form.click("Confirm");
  EXPECT_EQ(askedInDoubt("CASH_MAXWITHDRAW"), 1);
}

TEST_F(VoucherTest, EachFormBeginsAtItsFirstFieldAndTabGoesDownIt) {
  QWindow* screen = app.mainFrame().windowHandle();
  for (const char* tab : {"Deposit", "Withdrawal", "Internal", "PPS"}) {
    const FormUser form = openVoucherTab(tab);
    QPoint last(-1, -1);
    for (int i = 0; i < 20 && !form.button("Clear").hasFocus(); ++i) {
      const QWidget* focus = QApplication::focusWidget();
      const QPoint at = focus->mapTo(&form.window, QPoint());
      EXPECT_GE(std::pair(at.y(), at.x()), std::pair(last.y(), last.x())) << tab << focus->metaObject()->className();
      last = at;
      QTest::keyClick(screen, Qt::Key_Tab);
    }
    EXPECT_TRUE(form.button("Clear").hasFocus()) << tab;
  }
}

TEST_F(VoucherTest, AnOnlinePaymentHasItsLimits) {
  const FormUser form = openVoucherTab("PPS");
  gate.answers["CASHVOUCHER_INSERT"] = "<ERRORS><ROW ErrNo='1' ErrDesc='Closed'/></ERRORS>";
  const std::pair<const char*, int> cases[] = {{"0", Text::FillInAmount},
                                               {"999.99", Text::PpsAmountRange},
                                               {"1000", 0},
                                               {"100000", 0},
                                               {"100000.01", Text::PpsAmountRange}};
  for (const auto& [amount, refusal] : cases) {
    form.type("Amount", amount);
    form.click("Confirm");
    EXPECT_EQ(told(), refusal ? app.GetText(refusal) : QString()) << amount;
    EXPECT_EQ(takeSent("CASHVOUCHER_INSERT").size(), refusal ? 0 : 1) << amount;
    answerAll();
    EXPECT_EQ(told().contains(u"Closed"), !refusal);
  }
}

TEST_F(VoucherTest, ThePaymentPageOpensOnlyForAVoucherThatWaitsForItsPayment) {
  const FormUser form = openVoucherTab("PPS");
  const struct {
    QByteArray base, attributes;
    const char* opened;
  } cases[] = {
      {"https://pay.example/p", "Status='0' DepositMethod='6' Comment='PPSOnline'",
       "https://pay.example/p?refNo=R%261&amount=1000.00&accountID=H1&lang=en"},
      {"https://pay.example/p", "Status='2' DepositMethod='6' Comment='PPSOnline'", ""},
      {"https://pay.example/p", "Status='0' DepositMethod='1' Comment='PPSOnline'", ""},
      {"file:///bin/sh", "Status='0' DepositMethod='6' Comment='PPSOnline'", ""},
  };
  for (const auto& c : cases) {
    setGeneralSetting("PPSPaymentURL", c.base);
    gate.answers["CASHVOUCHER_INSERT"] = "<ANSWER ReferenceNo='R&amp;1' Amount='1000' " + c.attributes + "/>";
    form.type("Amount", "1000");
    form.click("Confirm");
    EXPECT_TRUE(
        takeSent("CASHVOUCHER_INSERT").value(0).contains(uR"(Comment="PPSOnline" BankID="024" DepositMethod="6")"));
    answerAll();
    EXPECT_TRUE(told().startsWith(u"HKD 1,000.00\n"_s + app.GetText(Text::DepositAccepted)));
    EXPECT_EQ(browser.take().join(u' ').toStdString(), c.opened);
  }
}

TEST_F(VoucherTest, ThePaymentPageOpensThoughTheWindowHasClosed) {
  setGeneralSetting("PPSPaymentURL", "https://pay.example/p");
  const FormUser form = openVoucherTab("PPS");
  gate.answers["CASHVOUCHER_INSERT"] =
      "<ANSWER ReferenceNo='7' Amount='1000' Status='0' DepositMethod='6' Comment='PPSOnline'/>";
  form.type("Amount", "1000");
  form.click("Confirm");
  const QPointer<QWidget> window = &form.window;
  app.mainFrame().CloseAllChildren();
  ASSERT_TRUE(waitFor([&] { return !window; }));
  answerAll();
  EXPECT_TRUE(browser.take().join(u' ').contains(u"refNo=7&amount=1000.00&accountID=H1"));
}

TEST_F(VoucherTest, ABlockedAccountCannotPayOnline) {
  file("ACCOUNT_LISTSINGLE", "<ANSWER AccountID='H1' IsBlockPPS='Y'/>");
  const FormUser form = openVoucherTab("PPS");
  EXPECT_TRUE(form.shows("not applicable to your account"));
  EXPECT_FALSE(form.button("Confirm").isEnabled() || form.button("Clear").isEnabled() ||
               form.field("Amount").isEnabled());
}

TEST_F(VoucherTest, WithoutATradingAccountNothingIsSent) {
  app.m_mainStorage.accounts.Clear();
  for (const char* tab : {"Deposit", "Withdrawal", "PPS"})
    EXPECT_FALSE(openVoucherTab(tab).button("Confirm").isEnabled());
  EXPECT_FALSE(openVoucherTab("Internal").button("Next").isEnabled());
  openVoucherTab("List").click("Refresh");
  EXPECT_EQ(gate.requests.join(u' ').toStdString(), "");
}

}  // namespace
