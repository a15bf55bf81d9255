#include "shell/money/MoneyRequests.h"

#include "core/AppMessages.h"
#include "resources/Text.h"
#include "support/AlertWatch.h"
#include "support/ShellFixture.h"

using namespace std::chrono_literals;

namespace {

const QString kAnyOrder = QStringLiteral("<ORDERS_CREATE Qty=\"100\" />");

struct PayingWindow : CApiProcessor {
  explicit PayingWindow(MoneySubject subject = MoneySubject::NewOrder) : requests(*this, subject) {
    requests.onChange = [this] { isButtonOn = !requests.isWaiting(); };
  }
  void OnApiReply(const CApiReplyData& reply) override { answers += requests.isAnsweredBy(reply); }

  MoneyRequests requests;
  bool isButtonOn = true;
  int answers = 0;
};

class MoneyRequestsTest : public ShellFixture {
 protected:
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

TEST_F(MoneyRequestsTest, AnAnswerInTimeEndsTheWaitWithoutAWord) {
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

TEST_F(MoneyRequestsTest, WithoutALinkTheUserIsToldOnceThatNothingWasSent) {
  gate.connected = false;
  EXPECT_FALSE(window.requests.send(QStringList{kAnyOrder, kAnyOrder}));
  EXPECT_EQ(alerts.take(), just(Text::NotConnected));
  EXPECT_TRUE(window.isButtonOn);
  EXPECT_TRUE(toldAfter(1min).isEmpty());
}

TEST_F(MoneyRequestsTest, SilenceIsToldOnceAndALateAnswerStillArrives) {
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

TEST_F(MoneyRequestsTest, EachRequestHasItsOwnTenSeconds) {
  window.requests.send(kAnyOrder);
  const CApiReplyData first = gate.takeAnswer();
  clock.advance(6s);
  window.requests.send(kAnyOrder);
  app.m_router.OnApiReplyMessage(first);
  EXPECT_TRUE(toldAfter(9s).isEmpty());
  EXPECT_FALSE(window.isButtonOn);
  EXPECT_EQ(toldAfter(1s), just(Text::OrderOverdue));
}

TEST_F(MoneyRequestsTest, ALostLinkIsToldOnceForAllWindowsEvenThoseThatHaveClosed) {
  PayingWindow other;
  window.requests.send(kAnyOrder);
  other.requests.send(kAnyOrder);
  PayingWindow(MoneySubject::Cash).requests.send(QStringLiteral("<VOUCHER_CREATE />"));
  EXPECT_EQ(toldOnLosingTheLink(), just(Text::OrderInDoubt) + just(Text::CashInDoubt));
  EXPECT_TRUE(window.isButtonOn);
  EXPECT_TRUE(toldAfter(1min).isEmpty());
}

TEST_F(MoneyRequestsTest, ADialogMayShowTheDoubtItself) {
  window.requests.showsDoubtItself = true;
  window.requests.send(kAnyOrder);
  EXPECT_TRUE(toldAfter(10s).isEmpty());
  EXPECT_EQ(window.requests.doubt(), app.GetText(Text::OrderOverdue));
  window.requests.send(kAnyOrder);
  EXPECT_TRUE(window.requests.doubt().isEmpty());
}

}  // namespace
