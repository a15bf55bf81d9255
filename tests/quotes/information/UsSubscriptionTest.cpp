#include <QCheckBox>
#include <QDialog>

#include "core/AppMessages.h"
#include "platform/Clock.h"
#include "platform/windows/KeyboardPlace.h"
#include "quotes/feed/FeedLinks.h"
#include "quotes/feed/FramePacer.h"
#include "quotes/information/InformationFixture.h"
#include "quotes/subscription/CUSQuoteTnC.h"
#include "quotes/us/CUSQuoteView.h"

using namespace std::chrono_literals;

namespace {

class UsSubscription : public InformationFixture {
 protected:
  UsSubscription() {
    app.mainFrame().SwitchZone();
    gate.answers["E_US_QUOTE_LAST_DATE"] = R"(<ANSWER LastDate="20261231"/>)";
    terms_.callOnTimeout([this] { answerTerms(); });
    terms_.start(0);
  }

  const QWidget& openWith(const QByteArray& usage, bool isDelayed) {
    gate.answers["CLIENTRTQ_GET_RENEWAL"] = isDelayed ? "<ANSWER USQuoteDelay='Y'/>" : "<ANSWER USQuoteDelay='N'/>";
    push("PUSH_MSR_CLIENTRTQ", "<ANSWER ClientCode='C1' " + usage + "/>");
    const QWidget& view = openView(WindowKind::USQuoteSubscriptionView);
    answerAll();
    gate.requests.clear();
    return view;
  }
  static QString offered(const QWidget& view) {
    const auto isOffered = [&](const char* caption) {
      return button(view, caption).isVisible() && button(view, caption).isEnabled();
    };
    return QString(isOffered("Free US") ? "free" : "") + (isOffered("US real-time") ? "earned" : "");
  }

  bool acceptsTerms = true;

 private:
  void answerTerms() {
    auto* terms = dynamic_cast<CUSQuoteTnC*>(platform::frontDialog());
    if (!terms) return;
    for (QCheckBox* box : terms->findChildren<QCheckBox*>()) {
      EXPECT_FALSE(button(*terms, "Confirm").isEnabled());
      box->click();
    }
    acceptsTerms ? button(*terms, "Confirm").click() : void(terms->close());
  }
  QTimer terms_;
};

TEST_F(UsSubscription, TheListOfQuotesLeadsToRenewalAndSubscription) {
  gate.answers["CLIENTRTQ_GET_RENEWAL"] = "<ANSWER USQuoteDelay='Y' USQuoteRenewal='Y'/>";
  app.m_features.keep<FeedLinks>();
  app.m_features.keep<FrameTurns>();
  app.m_windows.provide<CUSQuoteView>(WindowKind::USQuoteView);
  CProcessorView& list = openView(WindowKind::USQuoteView);
  answerAll();
  ASSERT_TRUE(button(list, "Update").isVisibleTo(&list));
  gate.requests.clear();
  button(list, "Update").click();
  settle();
  EXPECT_TRUE(gate.requests.contains("<CLIENTRTQ_RENEW AccountID=\"U1\" />"));

  button(list, "Subscription").click();
  EXPECT_TRUE(app.m_windows.find(WindowKind::USQuoteSubscriptionView));
}

TEST_F(UsSubscription, WhatIsOfferedFollowsTheClientsRecord) {
  const struct {
    const char* usage;
    bool isDelayed;
    const char *shown, *offered;
  } cases[] = {
      {"Type='1' Status='0' FreeCount='1' QuoteCount='0'", true, "Inactive", "free"},
      {"Type='0' Status='2' FreeCount='0' QuoteCount='3' NonPIExpiryDate='20270131'", true, "2027/01/31", "earned"},
      {"Type='0' Status='1' FreeCount='1' QuoteCount='3'", false, "Active", ""},
      {"Type='2' Status='0' FreeCount='1' QuoteCount='3'", true, "not eligible", ""},
  };
  for (const auto& one : cases) {
    const QWidget& view = openWith(one.usage, one.isDelayed);
    EXPECT_TRUE(shows(view, one.shown)) << one.usage;
    EXPECT_EQ(offered(view), one.offered) << one.usage;
  }
}

TEST_F(UsSubscription, WhoHasDelayedQuotesIsRemindedAndMustAcceptTheTerms) {
  const QWidget& view = openWith("Type='0' Status='0' FreeCount='1' QuoteCount='3'", true);
  acceptsTerms = false;
  button(view, "Free US").click();
  EXPECT_EQ(offered(view), "");
  answerAll();
  EXPECT_TRUE(alerts.take().value(0).contains("2026/12/31  EST"));
  EXPECT_FALSE(gate.namesSent().contains("CLIENTRTQ_USE_FREE"));
  EXPECT_EQ(offered(view), "freeearned");

  acceptsTerms = true;
  button(view, "US real-time").click();
  answerAll();
  EXPECT_EQ(gate.requests.last(), "<CLIENTRTQ_USE_QUOTE AccountID=\"U1\" UseCount=\"3\" />");
}

TEST_F(UsSubscription, AQuestionWithoutAnAnswerEndsInASentenceAndCanBeAskedAgain) {
  platform::TestClock clock;
  const QWidget& view = openWith("Type='0' Status='0' FreeCount='1'", true);
  button(view, "Free US").click();
  EXPECT_EQ(offered(view), "");
  gate.forgetAnswers();
  clock.advance(31s);
  EXPECT_TRUE(shows(view, "The server doesn't answer."));
  EXPECT_EQ(offered(view), "free");
  button(view, "Free US").click();
  EXPECT_FALSE(shows(view, "The server doesn't answer."));
}

TEST_F(UsSubscription, ARefusalIsToldAndAHeldServiceIsNotActivated) {
  const QWidget& view = openWith("Type='0' Status='0' FreeCount='1'", false);
  gate.answers["CLIENTRTQ_USE_FREE"] = R"(<ERROR ErrNo="59999" ErrDesc="Not today"/>)";
  button(view, "Free US").click();
  answerAll();
  EXPECT_TRUE(alerts.take().value(1).contains("Not today"));
  EXPECT_EQ(offered(view), "free");

  gate.answers["CLIENTRTQ_USE_FREE"] = "<HTML/>";
  button(view, "Free US").click();
  answerAll();
  EXPECT_TRUE(alerts.take().value(1).contains("not confirmed"));
  EXPECT_EQ(offered(view), "free") << "an answer that can't be read is no reason to wait for another";

  openWith("Type='0' Status='3' FreeCount='1'", true);
  button(view, "Free US").click();
  EXPECT_EQ(alerts.take(), QStringList{"Service already suspended."});
  EXPECT_EQ(gate.requests, QStringList());
}

TEST_F(UsSubscription, ARenewalThatIsDueIsOfferedWithTheTerms) {
  platform::send(app.targetId(), WM_APP_US_QUOTE_RENEWAL);
  EXPECT_EQ(gate.requests.last(), "<CLIENTRTQ_RENEW AccountID=\"U1\" />");
}

}  // namespace
