#include "practice/feed/OddLots.h"

#include <algorithm>

#include "practice/reference/DataTable.h"

namespace {

constexpr int kStirMs = 2000;
constexpr int kFarthestSteps = 12;
constexpr int kDiscountSteps = 4;  // odd lots are harder to sell, and so go for less than whole ones
constexpr size_t kUsualOrders = 14;

}  // namespace

OddLots::OddLots(Listener onCome, Listener onGone) : onCome_(std::move(onCome)), onGone_(std::move(onGone)) {
  stirring_.setInterval(kStirMs);
  stirring_.callOnTimeout([this] {
    if (stirsByItself) stir();
  });
}

OddLotOrder OddLots::make(const Instrument& instrument) {
  const auto& brokers = DataTable::get("brokers").rows();
  const bool isBuy = upTo(2) == 1;
  const int away = upTo(kFarthestSteps);
  const Price middle = instrument.ticks->down(instrument.quote.bid, kDiscountSteps);
  return {.id = nextId_++,
          .isBuy = isBuy,
          .price = isBuy ? instrument.ticks->down(middle, away) : instrument.ticks->up(middle, away),
          .quantity = upTo(std::max(1, int(instrument.lotSize) - 1)),
          .broker = int(brokers[size_t(upTo(int(brokers.size())) - 1)].number("BrokerID"))};
}

const std::vector<OddLotOrder>& OddLots::of(const Instrument& instrument) {
  std::vector<OddLotOrder>& orders = orders_[&instrument];
  while (orders.size() < kUsualOrders) orders.push_back(make(instrument));
  if (!stirring_.isActive()) stirring_.start();
  return orders;
}

quint64 OddLots::add(const Instrument& instrument, OddLotOrder order) {
  order.id = nextId_++;
  onCome_(instrument, orders_[&instrument].emplace_back(order));
  return order.id;
}

bool OddLots::take(const Instrument& instrument, const OddLotOrder& wanted) {
  if (std::erase(orders_[&instrument], wanted) == 0) return false;
  onGone_(instrument, wanted);
  return true;
}

void OddLots::stir() {
  for (auto& [instrument, orders] : orders_) {
    if (orders.size() >= kUsualOrders) {
      const auto gone = orders.begin() + upTo(int(orders.size())) - 1;
      onGone_(*instrument, *gone);
      orders.erase(gone);
    } else {
      orders.push_back(make(*instrument));
      onCome_(*instrument, orders.back());
    }
  }
}
