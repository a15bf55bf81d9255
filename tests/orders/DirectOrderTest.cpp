// What stops an order that leaves without a confirmation, and what does not.
#include "orders/PadHands.h"
#include "platform/windows/InsideDialog.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/views/ProgramDialog.h"

using namespace Qt::StringLiterals;

namespace {

struct DirectOrderTest : PadHands<PadFixture> {};

}  // namespace

TEST_F(DirectOrderTest, WhateverWentWrongBeforeAnOrderLeavesWithoutAQuestionWhenTheOptionsLeaveItOut) {
  platform::TestClock clock;
  setOption("HV_KEYSTROKE_ORDERENTRY", "F5,ORDERBUY;");
  const auto type = [this](QWidget& there, const QString& keys) {
    focus(there);
    strike(keys);
  };
  const std::pair<const char*, std::function<void(const PadControls&)>> cases[] = {
      {"the server has refused it",
       [&](auto&) {
         gate.answers["ORDERS_CREATE"] = "<ERROR ErrNo='1' ErrDesc='closed'/>";
         strike(u"!"_s);
         settleAll();
         clock.advance(platform::kTimeToSee);
         gate.answers["ORDERS_CREATE"] = "<ANSWER OrderNo='1'/>";
       }},
      {"a check has refused it",
       [&](auto& pad) {
         type(pad.price(), u"41.27!"_s);
         type(pad.price(), u"41.25"_s);
       }},
      {"a code was typed at a number", [&](auto& pad) { type(pad.quantity(), u"abc"_s); }},
      {"a quantity was typed though it is locked",
       [&](auto& pad) {
         click(pad.button("Lock Quantity"));
         type(pad.quantity(), u"600"_s);
       }},
  };
  for (const auto& [what, happens] : cases) {
    SCOPED_TRACE(what);
    const PadControls pad = filledPad(Full);
    settleTheRest(pad);
    happens(pad);
    settleAll();
    const int before = ordersSent();
    clock.advance(std::chrono::milliseconds(700));
    focus(pad.code());
    strike(u"!"_s);
    EXPECT_EQ(ordersSent() - before, 1);
    settleAll();
    closeForGood(pad);
  }
}

// The click brings the pad to the top. What counts is what was to be seen before.
TEST_F(DirectOrderTest, AClickOnACoveredPadPlacesNoOrder) {
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  const PadControls pad = readyPad(Full, "728");
  const QPoint corner = pad.quantity().mapTo(&app.mainFrame().desktop(), QPoint());
  app.m_windows.open(WindowKind::ClockView)->setPlace({corner, pad.quantity().size()});
  for (const bool isSeen : {false, true}) {
    letTimePass(700);
    click(buyButton(pad));
    EXPECT_EQ(ordersSent(), isSeen);
    EXPECT_EQ(alerts.take(), isSeen ? QStringList() : alertOf(Text::PadWasCovered));
  }
}

TEST_F(DirectOrderTest, AClickOnAPadUnderANotePlacesNoOrder) {
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  const PadControls pad = readyPad(Full, "728");
  (new ProgramDialog)->showAside();
  auto* note = app.mainFrame().findChild<platform::InsideDialog*>();
  for (QWidget* below : std::initializer_list<QWidget*>{&pad.quantity(), app.mainFrame().statusBar()}) {
    note->moveTo(below->mapTo(&app.mainFrame(), QPoint()));
    const bool isSeen = below != &pad.quantity();
    letTimePass(700);
    click(buyButton(pad));
    EXPECT_EQ(ordersSent(), isSeen);
    EXPECT_EQ(alerts.take(), isSeen ? QStringList() : alertOf(Text::PadWasCovered));
  }
}

TEST_F(DirectOrderTest, AKeyThatBuysAsksForTheSideThatIsMissing) {
  for (const char* word : {"ORDERBUY", "ORDERSELL", "ORDSUBMIT"}) {
    bindKey("F5", word);
    const PadControls pad = openPad(WindowKind::OrderInputLongHKG);
    enter(pad.code(), u"728"_s);
    settleAll();
    hands::hold(Qt::Key_F5, 0);
    EXPECT_EQ(alerts.take(), alertOf(Text::FillInSide)) << word;
    EXPECT_EQ(focused(), pad.view.editorOf(Side)) << word;
    close(pad);
  }
  EXPECT_EQ(ordersSent(), 0);
}
