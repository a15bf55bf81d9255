// Orders from windows that are no pads.
#include <QLabel>

#include "controls/edit/StepField.h"
#include "orders/PadFixture.h"
#include "resources/Text.h"
#include "trading/OrderCounter.h"

namespace {

struct MartWindow : CProcessorView {
  QLabel code{this};
  StepField price{3, nullptr}, quantity{0, nullptr};
  std::unique_ptr<OrderCounter> counter =
      theApp().m_features.get<OrderCounters>().open(*this, {&code, &price, &quantity});

  MartWindow() {
    code.setGeometry(0, 0, 80, 20);
    price.setParent(this);
    price.setGeometry(0, 20, 80, 20);
    quantity.setParent(this);
    quantity.setGeometry(0, 40, 80, 20);
  }
};

using OrderCounterTest = PadFixture;

}  // namespace

TEST_F(OrderCounterTest, WithoutAConfirmationAnOrderOfWhichTheUserSeesNoCodeIsNotSent) {
  app.m_windows.provide<MartWindow>(WindowKind::ClockView);
  app.m_windows.provide<CProcessorView>(WindowKind::NoticeListView);
  app.m_mainStorage.AllLoaded = true;
  close(filledPad(Full));  // the stock is known from now on
  CChildFrame& mart = *app.OpenWindow(WindowKind::ClockView);
  mart.setPlace({0, 100, 400, 300});
  CChildFrame& above = *app.OpenWindow(WindowKind::NoticeListView);
  const QLabel& code = dynamic_cast<MartWindow&>(*mart.view()).code;
  const int top = mart.area().viewport()->mapFromGlobal(code.mapToGlobal(QPoint())).y();

  const auto place = [&](bool isAutomatic) {
    const int before = ordersSent();
    press(Qt::Key_F12);  // bound to nothing: whatever came before it has been seen
    dynamic_cast<MartWindow&>(*mart.view())
        .counter->place(
            {.code = "00728", .price = 41.25, .quantity = isAutomatic ? 100. : 200, .isAutomatic = isAutomatic});
    settleAll();
    return ordersSent() - before;
  };
  above.setPlace({0, 0, 400, top});
  EXPECT_EQ(place(false), 1) << "it ends where the code begins";
  above.setPlace({0, 0, 400, top + 10});
  EXPECT_EQ(place(true), 1) << "the program needs no sight";
  EXPECT_EQ(place(false), 0);
  EXPECT_EQ(alerts.take(), alertOf(Text::PadWasCovered));
  EXPECT_EQ(place(false), 1) << "now it is in front";
}

TEST_F(OrderCounterTest, AnOrderThatIsNotMeantOrNoLongerWantedDoesNotLeaveByEnter) {
  app.m_windows.provide<MartWindow>(WindowKind::ClockView);
  app.m_mainStorage.AllLoaded = true;
  setOption("HV_OPT_CONFIRM_FLAG", "YYY");
  close(filledPad(Full));
  auto& mart = dynamic_cast<MartWindow&>(*app.OpenWindow(WindowKind::ClockView)->view());
  for (const auto& [isChoiceCertain, isStillWanted] : {std::pair(true, true), {false, true}, {true, false}}) {
    SCOPED_TRACE(testing::Message() << isChoiceCertain << isStillWanted);
    const int before = ordersSent();
    const platform::Turn user(platform::Turn::User);
    inNextDialog([](QWidget& confirmation) { QTest::keyClick(confirmation.focusWidget(), Qt::Key_Return); });
    mart.counter->place({.code = "00728",
                         .price = 41.25,
                         .quantity = 30,
                         .isChoiceCertain = isChoiceCertain,
                         .isStillWanted = [&, isStillWanted] { return isStillWanted; }});
    EXPECT_EQ(ordersSent() - before, isChoiceCertain && isStillWanted);
    EXPECT_EQ(alerts.take(), isStillWanted ? QStringList() : alertOf(Text::OrdersHaveChanged));
    settleAll();
  }
}

// The refusal moves the keyboard to the price: the next order's quantity may have gone there.
TEST_F(OrderCounterTest, AfterARefusalAnOrderWithOneNewNumberIsShownFirst) {
  app.m_windows.provide<MartWindow>(WindowKind::ClockView);
  app.m_mainStorage.AllLoaded = true;
  close(filledPad(Full));
  CChildFrame& frame = *app.OpenWindow(WindowKind::ClockView);
  frame.setPlace({0, 100, 400, 300});
  auto& mart = dynamic_cast<MartWindow&>(*frame.view());
  const auto shownFor = [&](const char* price, const char* quantity, const char* answer) {
    gate.answers["ORDERS_CREATE"] = answer;
    if (price) enter(mart.price.edit(), QLatin1String(price));
    if (quantity) enter(mart.quantity.edit(), QLatin1String(quantity));
    const int before = ordersSent();
    const int shown = confirm(false, [&] {
      mart.counter->place({.code = "00728", .price = mart.price.value(), .quantity = mart.quantity.value()});
    });
    settleAll();
    EXPECT_EQ(ordersSent() - before, !shown) << alerts.take().join(u'|').toStdString();
    return shown;
  };
  const char *refusal = "<ERROR ErrNo='1' ErrDesc='closed'/>", *success = "<ANSWER OrderID='1'/>";
  EXPECT_EQ(shownFor("41.25", "60000", refusal), 0);
  EXPECT_EQ(shownFor("2000", nullptr, success), 1);
  EXPECT_EQ(shownFor("41", "2000", success), 0);
  EXPECT_EQ(shownFor("42", nullptr, success), 0) << "the last one was accepted";
}
