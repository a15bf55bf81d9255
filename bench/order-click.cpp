// From the click on Buy, with the confirmation off, to the order's last byte on the wire: in milliseconds, a tenth of
// the orders being faster. The whole program trades at a practice market, with its order book open.
//
// The same from a price key that sends: that watch starts as the market answers with the price.
#include "bench/PadUser.h"

namespace {

constexpr int kOrders = 200;
constexpr double kLimit = 4;

void prepare(PracticeMarket& market) {
  Wire::watch(market);
  auto& settings = market.settings.of(kDemoAccount);
  settings[u"HV_W_Wnd"_s] = u"HV_W_OrdInputHK,HV_W_OrdBkHK;Y"_s;
  settings[u"HV_KEYSTROKE_BUY"_s] = u"F1,B5THBIDSEND;"_s;
}

double keyToWire(const PadControls& pad, MarketThread& market) {
  std::vector<double> times;
  for (int i = 0; i < kOrders; ++i) {
    pad.view.FillOrder({.exchange = u"HKG"_s, .symbol = u"00003"_s, .quantity = 1000.0 * (1 + i % 2), .price = 3});
    letTimePass(kFingerMs);
    pressKey(Qt::Key_F1);
    // Asleep, as the program is: `await` keeps its processor busy, and threads that wake up there wait their turn.
    letTimePass(kFingerMs);
    await("the answer to an order", [&] { return pad.code().text().isEmpty(); });
    times.push_back(Wire::arrival - Wire::quoted);
    market.run([](PracticeMarket& m) { m.orders.cancel(m.orders.all().back()); });  // or the money would run out
  }
  return fastTenth(times);
}

bool measure(CHalvexClientApp&, MarketThread& market) {
  const PadControls pad = fillPad(Zone::HongKong);
  const bool isClickFast = reportTime("order-click-ms", clickToWire(pad, kOrders), kLimit);
  return reportTime("order-key-ms", keyToWire(pad, market), kLimit) && isClickFast;
}

}  // namespace

int main(int argc, char** argv) { return measureAtMarket(argc, argv, prepare, measure); }
