// Orders from windows that are no pads.
#include <QLabel>

#include "orders/PadFixture.h"
#include "resources/Text.h"
#include "trading/OrderCounter.h"

namespace {

struct MartWindow : CProcessorView {
  QLabel code{this};
  std::unique_ptr<OrderCounter> counter = theApp().m_features.get<OrderCounters>().open(*this, {&code});

  MartWindow() { code.setGeometry(0, 0, 80, 20); }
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
