#include "shell/requests/WatchedRequests.h"

#include <QTest>

#include "core/AppMessages.h"
#include "resources/Text.h"
#include "shell/requests/RequestOutcome.h"
#include "shell/requests/RequestWatch.h"
#include "support/AlertWatch.h"
#include "support/Dialogs.h"
#include "support/LogLines.h"
#include "support/ShellFixture.h"

using namespace std::chrono_literals;

namespace {

const QString kAnyOrder = QStringLiteral("<ORDERS_CREATE Qty=\"100\" />");

struct PayingWindow : CApiProcessor {
  explicit PayingWindow(RequestSubject subject = RequestSubject::NewOrder) : requests(*this, subject) {
    requests.onChange = [this] { isButtonOn = !requests.isWaiting(); };
  }
  void OnApiReply(const CApiReplyData& reply) override {
    answers += requests.isAnsweredBy(reply);
    lastName = reply.API;
  }

  WatchedRequests requests;
  bool isButtonOn = true;
  int answers = 0;
  QString lastName;
};

const QString kTransfer = QStringLiteral("<CTRF_REQUEST_TRANSFER FromCCY='HKD' FromAmt='100.00' />");

class WatchedRequestsTest : public ShellFixture {
 protected:
  WatchedRequestsTest() { gate.answers["ORDERS_CREATE"] = "<ANSWER OrderNo='1'/>"; }
  QStringList toldAfter(std::chrono::milliseconds time) {
    clock.advance(time);
    settle();
    return alerts.take();
  }
  QStringList toldOnLosingTheLink() {
    gate.forgetAnswers();
    platform::post(app.mainFrame().targetId(), WM_APP_API_DISCONNECTED);
    return toldAfter(0s);
  }
  QStringList just(int text) { return {app.GetText(text)}; }

  platform::TestClock clock;
  AlertWatch alerts;
  PayingWindow window;
};

TEST_F(WatchedRequestsTest, AnAnswerInTimeEndsTheWaitWithoutAWord) {
  window.SendRequest(QStringLiteral("<SYMBOL_LIST />"));
  ASSERT_TRUE(window.requests.send(kAnyOrder));
  app.m_router.OnApiReplyMessage(gate.takeAnswer());
  EXPECT_FALSE(window.isButtonOn) << "that answered something else";
  EXPECT_TRUE(toldAfter(9999ms).isEmpty());
  answerAll();
  EXPECT_TRUE(window.isButtonOn);
  EXPECT_EQ(window.answers, 1);
  EXPECT_TRUE(toldAfter(1min).isEmpty());
  EXPECT_TRUE(toldOnLosingTheLink().isEmpty());
}

TEST_F(WatchedRequestsTest, WithoutALinkTheUserIsToldOnceThatNothingWasSent) {
  gate.connected = false;
  EXPECT_FALSE(window.requests.send(QStringList{kAnyOrder, kAnyOrder}));
  EXPECT_EQ(alerts.take(), just(Text::NotConnected));
  EXPECT_TRUE(window.isButtonOn);
  EXPECT_TRUE(toldAfter(1min).isEmpty());
}

TEST_F(WatchedRequestsTest, SilenceIsToldOnceAndALateAnswerStillArrives) {
  window.requests.send(kAnyOrder);
  clock.advance(5ms);
  window.requests.send(kAnyOrder);
  EXPECT_EQ(toldAfter(9995ms), just(Text::OrderOverdue));
  EXPECT_TRUE(window.isButtonOn);
  EXPECT_TRUE(toldAfter(1min).isEmpty());
  EXPECT_EQ(gate.requests.count(kAnyOrder), 2) << "nothing is sent again";
  answerAll();
  EXPECT_EQ(window.answers, 2);
  EXPECT_TRUE(window.requests.doubt().isEmpty());
}

TEST_F(WatchedRequestsTest, ADoubtThatIsStillBeingReadEndsWithTheLastAnswer) {
  const QString order = QStringLiteral("<ORDERS_CREATE BuySell='B' Symbol='00728' Exchange='HKG' Qty='100' />");
  alerts.answers = false;
  window.requests.send(order);
  window.requests.send(order);
  inNextDialog([&](QWidget& dialog) {
    auto& box = dynamic_cast<MessageDialog&>(dialog);
    app.m_router.OnApiReplyMessage(gate.takeAnswer());
    EXPECT_EQ(box.GetPlainText(), app.GetText(Text::OrderOverdue));
    app.m_router.OnApiReplyMessage(gate.takeAnswer());
    EXPECT_EQ(box.GetPlainText(), "Buy 00728 100\n" + app.GetText(Text::AnsweredMeanwhile))
        << "another may be in doubt";
    EXPECT_TRUE(app.mainFrame().requestWatch().doubts().isEmpty());
    box.accept();
  });
  toldAfter(10s);
  EXPECT_FALSE(gate.hasAnswer());
}

TEST_F(WatchedRequestsTest, ADoubtEndsThoughAnEarlierOneInTheSameWordsNeverDoes) {
  window.requests.send(kAnyOrder);
  gate.forgetAnswers();
  EXPECT_EQ(toldAfter(10s), just(Text::OrderOverdue));
  alerts.answers = false;
  window.requests.send(kAnyOrder);
  inNextDialog([&](QWidget& dialog) {
    auto& box = dynamic_cast<MessageDialog&>(dialog);
    app.m_router.OnApiReplyMessage(gate.takeAnswer());
    EXPECT_TRUE(box.GetPlainText().contains(app.GetText(Text::AnsweredMeanwhile)));
    box.accept();
  });
  toldAfter(10s);
  EXPECT_FALSE(gate.hasAnswer());
}

TEST_F(WatchedRequestsTest, ADoubtCutsNoNumberInTwoThatIsBeingTyped) {
  QLineEdit field(&app.mainFrame());
  app.mainFrame().show();
  app.mainFrame().activateWindow();
  field.show();
  field.setFocus();
  settle();
  window.requests.send(kAnyOrder);
  QTest::keyClicks(&field, "12");
  EXPECT_EQ(toldAfter(10s).size(), 1);
  EXPECT_FALSE(alerts.stoppedUser) << "the box would swallow the rest";
}

TEST_F(WatchedRequestsTest, ADoubtThatStandsBesideTheWorkIsUnreadUntilItIsClosed) {
  alerts.answers = false;
  app.mainFrame().show();
  PayingWindow cash(RequestSubject::Cash);
  cash.requests.send(kTransfer);
  QTest::keyClick(app.mainFrame().windowHandle(), Qt::Key_7);
  const QStringList told = toldAfter(10s);
  ASSERT_EQ(told.size(), 1);
  EXPECT_FALSE(alerts.stoppedUser);
  EXPECT_EQ(app.mainFrame().requestWatch().doubts(), told);
  MessageDialog::saying(told[0])->accept();
  QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
  EXPECT_EQ(app.mainFrame().requestWatch().doubts(), QStringList());
}

TEST_F(WatchedRequestsTest, EachRequestHasItsOwnTenSeconds) {
  window.requests.send(kAnyOrder);
  const CApiReplyData first = gate.takeAnswer();
  clock.advance(6s);
  window.requests.send(kAnyOrder);
  app.m_router.OnApiReplyMessage(first);
  EXPECT_TRUE(toldAfter(9s).isEmpty());
  EXPECT_FALSE(window.isButtonOn);
  EXPECT_EQ(toldAfter(1s), just(Text::OrderOverdue));
}

TEST_F(WatchedRequestsTest, ALostLinkIsToldOnceForAllWindowsEvenThoseThatHaveClosed) {
  PayingWindow other;
  window.requests.send(kAnyOrder);
  other.requests.send(kAnyOrder);
  PayingWindow(RequestSubject::Cash).requests.send(QStringLiteral("<VOUCHER_CREATE />"));
  EXPECT_EQ(toldOnLosingTheLink(), just(Text::OrderInDoubt) + just(Text::CashInDoubt));
  EXPECT_TRUE(window.isButtonOn);
  EXPECT_TRUE(toldAfter(1min).isEmpty());
}

// Else it would read as if it were about what stands there by now.
TEST_F(WatchedRequestsTest, AnOrderInDoubtIsNamedWhenTheUserHasGoneOn) {
  app.mainFrame().show();
  window.requests.send(QStringLiteral("<ORDERS_CREATE BuySell='S' Symbol='00700' Qty='600' />"));
  QTest::keyClick(app.mainFrame().windowHandle(), Qt::Key_7);
  window.requests.send(QStringLiteral("<ORDERS_CREATE BuySell='B' Symbol='ACRN' Qty='5' />"));
  const QString orders = QStringLiteral("Sell 00700 600\nBuy ACRN 5\n");
  EXPECT_EQ(toldOnLosingTheLink(), QStringList(orders + app.GetText(Text::OrderInDoubt)));
}

TEST_F(WatchedRequestsTest, WhatIsInDoubtReadsLikeWhatWasAskedFor) {
  file("ORDERS_LISTBYACCOUNTID",
       "<ANSWERS><ROW OrderNo='7' Exchange='HKG' Symbol='00728' Side='B' OrderQty='1500' Status='301'/></ANSWERS>");
  const std::tuple<const char*, int, const char*> cases[] = {
      {"<ORDERS_REQUEST_CANCEL OrderNo='7' />", 0, "Cancel Order: Buy 00728 1,500"},
      {"<ORDERS_REQUEST_CANCEL OrderNo='7' />", 1, "取消指示: 買入 00728 1,500"},
      {"<ORDERS_REQUEST_CANCEL OrderNo='7' />", 2, "撤单: 买入 00728 1,500"},
      {"<ORDERS_REQUEST_MODIFY OrderNo='7' />", 0, "Modify Order: Buy 00728 1,500"},
      {"<ORDERS_REQUEST_MODIFY OrderNo='7' Qty='500' Price='6.5' />", 0, "Modify Order: Buy 00728 500 @ 6.5"},
      {"<ORDERS_HELD_TO_NEW_SINGLE OrderNo='7' />", 0, "Buy 00728 1,500"},
      {"<ORDERS_CREATE BuySell='B' Symbol='ACRN' Qty='0.00000' CashOrderQty='50.00' />", 0, "Buy ACRN USD 50.00"},
      {"<ACCOUNTSETTINGS_UPDATE SettingName='HV_OPT_FOCUS' />", 0, "Preference"},
      {"<ACCOUNTSETTINGS_UPDATE SettingName='HV_KEYSTROKE_BUY' />", 0, "Keystroke Setting"},
  };
  for (const auto& [request, language, words] : cases) {
    app.m_pLogonInfo->Language = language;
    EXPECT_EQ(requestInWords(QString::fromUtf8(request)).toStdString(), words);
  }
}

TEST_F(WatchedRequestsTest, OfManyOrdersTheFirstTenAreNamed) {
  file("ORDERS_LISTBYACCOUNTID",
       "<ANSWERS><ROW OrderNo='7' Exchange='HKG' Symbol='00728' Side='B' OrderQty='1500' Status='301'/></ANSWERS>");
  const auto named = [](int count) {
    const QString numbers = QStringLiteral("7,").repeated(count);
    return requestInWords(QStringLiteral("<ORDERS_REQUEST_BULKCANCEL OrderNoList='%1' />").arg(numbers));
  };
  const QString ten = "Cancel Order: " + QStringList(10, "Buy 00728 1,500").join(", ");
  EXPECT_EQ(named(10), ten);
  EXPECT_EQ(named(11), ten + ", …");
}

TEST_F(WatchedRequestsTest, WhatTheOrderBookShowsIsNoLongerInDoubt) {
  int version = 0;
  const auto report = [&](const char* terms) {
    file("ORDERS_LISTBYACCOUNTID", QByteArray("<ANSWERS><ROW OrderNo='7' Symbol='00728' Side='B' VersionNo='") +
                                       QByteArray::number(++version) + "' " + terms + "/></ANSWERS>");
  };
  const char* const cancel = "<ORDERS_REQUEST_CANCEL OrderNo='7' />";
  const char* const modify = "<ORDERS_REQUEST_MODIFY OrderNo='7' Qty='1500' Price='41.0000' TriggerPx='' />";
  const struct {
    const char *request, *report;
    bool isDone;
  } cases[] = {
      {cancel, "Status='402' OrderQty='1500' Price='40'", true},
      {cancel, "Status='801' OrderQty='1500' Price='40'", true},
      {cancel, "Status='601' OrderQty='1500' Price='40'", false},
      {"<ORDERS_REQUEST_BULKCANCEL OrderNoList='7,' />", "Status='402' OrderQty='1500' Price='40'", true},
      {"<ORDERS_REQUEST_BULKCANCEL OrderNoList='7,8,' />", "Status='402' OrderQty='1500' Price='40'", false},
      {modify, "Status='301' OrderQty='1500' Price='41'", true},
      {modify, "Status='601' OrderQty='1500' Price='40'", false},
      {modify, "Status='321' OrderQty='1500' Price='41'", false},
      {"<ORDERS_REQUEST_MODIFY OrderNo='7' Qty='1500' Price='40' TriggerPx='39' />",
       "Status='301' OrderQty='1500' Price='40'", false},
  };
  for (const auto& [request, news, isDone] : cases) {
    const std::string which = std::string(request) + news;
    PayingWindow book(RequestSubject::OrderChange);
    report("Status='301' OrderQty='1500' Price='40'");
    book.requests.send(QLatin1String(request));
    report(news);
    EXPECT_EQ(app.mainFrame().requestWatch().doubts().isEmpty(), isDone) << which;
    EXPECT_EQ(toldAfter(10s), isDone ? QStringList() : just(Text::OrderOverdue)) << which;

    report("Status='301' OrderQty='1500' Price='40'");
    book.requests.send(QLatin1String(request));
    report(news);
    EXPECT_EQ(toldOnLosingTheLink(), isDone ? QStringList() : just(Text::OrderChangeInDoubt)) << which;

    report("Status='301' OrderQty='1500' Price='40'");
    book.requests.send(QLatin1String(request));
    alerts.answers = false;
    inNextDialog([&](QWidget& dialog) {
      report(news);
      const QString said = dynamic_cast<MessageDialog&>(dialog).GetPlainText();
      EXPECT_EQ(said.contains(app.GetText(Text::AnsweredMeanwhile)), isDone) << which;
      static_cast<QDialog&>(dialog).accept();
    });
    EXPECT_EQ(toldAfter(10s), just(Text::OrderOverdue)) << which;
    alerts.answers = true;
  }
}

TEST_F(WatchedRequestsTest, ADialogMayShowTheDoubtItself) {
  window.requests.showsDoubtItself = true;
  window.requests.send(kAnyOrder);
  EXPECT_TRUE(toldAfter(10s).isEmpty());
  EXPECT_EQ(window.requests.doubt(), app.GetText(Text::OrderOverdue));
  window.requests.send(kAnyOrder);
  EXPECT_TRUE(window.requests.doubt().isEmpty());
}

// With what it was about. An accepted order shows in the book, and needs no word.
TEST_F(WatchedRequestsTest, WhatAnAnswerSaysIsToldThoughTheWindowHasClosed) {
  const struct {
    RequestSubject subject;
    QString request;
    QByteArray answer;
    const char* told;
  } cases[] = {
      {RequestSubject::Cash, kTransfer, "<ANSWER Result='99'/>",
       "HKD 100.00\nRequest Rejected! Kindly contact our customer service"},
      {RequestSubject::Cash, kTransfer, "<ANSWER Result='1'/>", "HKD 100.00\nSuccess! Request completed!"},
      {RequestSubject::Cash, "<CASHVOUCHER_INSERT VoucherType='CASHDEP' Currency='HKD' Amount='5' />",
       "<ANSWER Status='3'/>", "HKD 5.00\nRequest Cash Deposit Failure"},
      {RequestSubject::Cash, "<CASHVOUCHER_INSERT VoucherType='CASHWITH' Currency='HKD' Amount='-5' />",
       "<ANSWER Status='2'/>", "HKD 5.00\nRequest Cash Withdrawal Success"},
      {RequestSubject::Cash, "<CASHVOUCHER_INSERT AccountID='H9' VoucherType='CASHDEP' Currency='HKD' Amount='5' />",
       "<ANSWER Status='0'/>", "Account ID H9\nHKD 5.00\nRequest Cash Deposit Accepted"},
      {RequestSubject::Record, "<SSO_CHANGE_PIN />", "<ANSWER Result='1'/>", "Change password success"},
      {RequestSubject::Cash, "<CASHVOUCHER_INSERT VoucherType='CASHWITH' Currency='HKD' Amount='-5' />",
       "<ANSWER Status='4'/>", "HKD 5.00\nRequest Cash Withdrawal Failure"},
      {RequestSubject::Cash, "<CASHVOUCHER_UPDATESTATUS />", "<ERRORS><ROW ErrDesc='Too late'/></ERRORS>", "Too late"},
      {RequestSubject::OrderChange, "<ORDERS_REQUEST_CANCEL />", "<ERROR ErrDesc='Filled'/>", "Filled"},
      {RequestSubject::OrderChange, "<ORDERS_REQUEST_MODIFY />", "<ANSWERS><ROW Code='X9'/></ANSWERS>",
       "X9 - Please contact Customer Service"},
      {RequestSubject::OrderChange, "<ORDERS_HIDDENS />", "<ANSWERS/>", nullptr},
      {RequestSubject::NewOrder, "<ORDERS_CREATE BuySell='S' Symbol='00700' Qty='600' />", "<ERRORS/>",
       "Sell 00700 600\nThe server has refused this without giving a reason."},
      {RequestSubject::NewOrder, kAnyOrder, "<ANSWER OrderNo='1'/>", nullptr},
  };
  const_cast<std::vector<CEAccount>&>(app.GetEAccountList()).emplace_back();  // and not H9
  for (const auto& c : cases) {
    gate.answers[c.request.section(u' ', 0, 0).mid(1)] = c.answer;
    PayingWindow(c.subject).requests.send(c.request);
    answerAll();
    const std::string told = alerts.take().join(u'|').toStdString();
    EXPECT_TRUE(c.told ? told.starts_with(c.told) : told.empty()) << c.request.toStdString() << told;
  }
}

// Who pays one amount after the other would take both for paid.
TEST_F(WatchedRequestsTest, ARefusedPaymentIsToldUntilThatAmountIsSentAgain) {
  alerts.answers = false;
  PayingWindow form(RequestSubject::Cash);
  const auto sendAmount = [&](const char* amount, const char* result) {
    gate.answers["CTRF_REQUEST_TRANSFER"] = QByteArray("<ANSWER Result='") + result + "'/>";
    form.requests.send(QStringLiteral("<CTRF_REQUEST_TRANSFER FromCCY='HKD' FromAmt='%1' />").arg(amount));
    answerAll();
  };
  sendAmount("100", "99");
  const QString refusal = alerts.take().value(0);
  sendAmount("200", "1");
  EXPECT_TRUE(MessageDialog::saying(refusal));
  sendAmount("100", "1");
  EXPECT_FALSE(MessageDialog::saying(refusal));
}

TEST_F(WatchedRequestsTest, TheLogTellsWhyAnOrderWasRefused) {
  const LogLines log;
  gate.answers["ORDERS_CREATE"] = "<ERRORS><ROW ErrNo='50311' ErrDesc='No buying power'/></ERRORS>";
  window.requests.send(kAnyOrder);
  answerAll();
  EXPECT_TRUE(log.tells("Refused: ORDERS_CREATE Qty=100 ERRORS ROW ErrNo=50311 ErrDesc=No buying power"));
}

TEST_F(WatchedRequestsTest, AnAnswerThatCannotBeReadLeavesTheDoubt) {
  gate.answers["ORDERS_CREATE"] = "<NONSENSE/>";
  gate.answers["CTRF_REQUEST_TRANSFER"] = "<ANSWER/>";
  for (const auto& [request, subject, sentence] : {std::tuple(kAnyOrder, RequestSubject::NewOrder, Text::OrderUnclear),
                                                   {kTransfer, RequestSubject::Cash, Text::CashUnclear}}) {
    PayingWindow open(subject);
    open.requests.send(request);
    answerAll();
    EXPECT_EQ(alerts.take(), just(sentence));
    EXPECT_EQ(open.requests.doubt(), app.GetText(sentence));
    EXPECT_TRUE(open.isButtonOn);
    EXPECT_EQ(open.answers, 0) << "it must not be taken for a yes or a no";
    PayingWindow(subject).requests.send(request);
    answerAll();
    EXPECT_EQ(alerts.take(), just(sentence)) << "the window has closed";
  }
  EXPECT_TRUE(toldAfter(1min).isEmpty());
}

TEST_F(WatchedRequestsTest, AnAnswerThatLacksItsNameIsStillKnownByWhatWasAsked) {
  gate.answers["CTRF_REQUEST_TRANSFER"] = "<ANSWER Result='2'/>";
  window.requests.send(kTransfer);
  CApiReplyData reply = gate.takeAnswer();
  reply.API.clear();
  app.m_router.OnApiReplyMessage(reply);
  EXPECT_EQ(window.lastName, u"CTRF_REQUEST_TRANSFER");
}

}  // namespace
