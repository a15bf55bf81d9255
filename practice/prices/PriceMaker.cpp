#include "practice/prices/PriceMaker.h"

#include <algorithm>
#include <cmath>

#include "practice/reference/DataTable.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int kTickMs = 250;
constexpr int kOneInMoves = 6;     // an instrument moves at one tick in so many, on average
constexpr int kFarFromClose = 60;  // moves beyond which prices tend to return
constexpr double kLeastMove = 0.0003;
constexpr size_t kRememberedTrades = 15;

// Several steps at once where steps are fine, as for expensive US shares.
int stepsOfMove(const Instrument& instrument) {
  const Price price = instrument.close;
  const Price step = instrument.ticks->up(price) - price;
  return std::max(1, int(double(price) * kLeastMove / double(std::max<Price>(1, step))));
}

}  // namespace

PriceMaker::PriceMaker(Instruments& instruments, const Calendar& calendar)
    : instruments_(instruments),
      calendar_(calendar),
      indices_{{u"HSI"_s, 25100.0, 25100.0}, {u"HSCEI"_s, 8940.0, 8940.0}, {u"HSTECH"_s, 5520.0, 5520.0}} {
  for (const DataRow& row : DataTable::get("brokers").rows()) brokers_.push_back(row.text("BrokerID").toInt());
  for (Instrument& instrument : instruments_.all()) openDay(instrument);
  ticking_.setInterval(kTickMs);
  ticking_.callOnTimeout([this] {
    if (!isFrozen_) tick();
  });
}

void PriceMaker::setPace(double pace) { ticking_.setInterval(std::max(1, int(kTickMs / pace))); }

qint64 PriceMaker::someLots(const Instrument& instrument) {
  const double lots = std::exponential_distribution<double>(1 / 12.0)(random_);
  const double lot = instrument.lotSize > 1 ? instrument.lotSize : 100;
  return qint64(lot) * (1 + qint64(lots));
}

void PriceMaker::openDay(Instrument& instrument) {
  Quote& quote = instrument.quote;
  quote = {};
  quote.last = quote.open = quote.high = quote.low = instrument.close;
  quote.bid = instrument.close;
  quote.ask = instrument.ticks->up(instrument.close);
  fillDepth(instrument);
}

void PriceMaker::fillDepth(Instrument& instrument) {
  for (auto* levels : {&instrument.quote.bids, &instrument.quote.asks}) {
    for (Quote::Level& level : *levels) {
      level.orders = 1 + int(std::exponential_distribution<double>(1 / 8.0)(random_));
      level.quantity = 0;
      level.brokers.clear();
      for (int i = 0; i < level.orders; ++i) {
        level.quantity += someLots(instrument);
        level.brokers.push_back(brokers_[size_t(chance(int(brokers_.size())) - 1)]);
      }
    }
  }
}

void PriceMaker::trade(Instrument& instrument, Price price, qint64 quantity, char side) {
  Quote& quote = instrument.quote;
  // A trade outside the present bid and ask moves both there.
  if (price < quote.bid || price > quote.ask) {
    quote.bid = side == 'B' ? instrument.ticks->down(price) : price;
    quote.ask = instrument.ticks->up(quote.bid);
    fillDepth(instrument);
  }
  quote.last = price;
  quote.high = std::max(quote.high, price);
  quote.low = std::min(quote.low, price);
  quote.volume += quantity;
  quote.turnover += double(quantity) * toDouble(price);
  const QTime time = calendar_.now().addSecs(-60 * minutesAgo_).time();
  quote.trades.push_back({time.hour() * 60 + time.minute(), quantity, price, side});
  if (quote.trades.size() > kRememberedTrades) quote.trades.pop_front();
  changed(instrument);
}

void PriceMaker::stir(Instrument& instrument) {
  Quote& quote = instrument.quote;
  const TickTable& ticks = *instrument.ticks;
  const int steps = stepsOfMove(instrument);
  const int away = ticks.stepsBetween(quote.last, instrument.close, kFarFromClose * steps) / steps;
  // The further a price is from its close, the likelier it turns back.
  const bool isAbove = quote.last > instrument.close;
  const double rise = 0.5 + (isAbove ? -0.3 : 0.3) * away / kFarFromClose;
  const bool isRising = std::bernoulli_distribution(rise)(random_);
  if (chance(3) == 1) {
    // Moves bid and ask, as if one side had been bought or sold out.
    quote.bid = isRising ? ticks.up(quote.bid, steps) : ticks.down(quote.bid, steps);
    quote.ask = ticks.up(quote.bid, chance(12) == 1 ? 2 : 1);
    fillDepth(instrument);
  }
  const Price price = isRising ? quote.ask : quote.bid;
  auto& taken = isRising ? quote.asks[0] : quote.bids[0];
  const qint64 quantity = std::min(someLots(instrument), std::max<qint64>(taken.quantity, qint64(instrument.lotSize)));
  taken.quantity = std::max(taken.quantity - quantity, qint64(instrument.lotSize));
  trade(instrument, price, quantity, isRising ? 'B' : 'A');
}

void PriceMaker::tick() {
  for (Instrument& instrument : instruments_.all()) {
    if (!instrument.isSuspended && chance(kOneInMoves) == 1) stir(instrument);
  }
}

void PriceMaker::playMorning() {
  constexpr int kMinutes = 150;
  constexpr int kTicksAMinute = 4;
  for (minutesAgo_ = kMinutes; minutesAgo_ > 0; --minutesAgo_) {
    for (int i = 0; i < kTicksAMinute; ++i) tick();
  }
  updateIndices();
}

void PriceMaker::endDay(bool isAmerican) {
  for (Instrument& instrument : instruments_.all()) {
    if (instrument.isAmerican() != isAmerican) continue;
    instrument.close = instrument.quote.last;
    openDay(instrument);
  }
  if (isAmerican) return;
  for (MarketIndex& index : indices_) index.close = index.value;
}

const MarketIndex* PriceMaker::index(const QString& name) const {
  const auto at = std::find_if(indices_.begin(), indices_.end(), [&](const auto& one) { return one.name == name; });
  return at == indices_.end() ? nullptr : &*at;
}

void PriceMaker::updateIndices() {
  double change = 0;
  int members = 0;
  for (const Instrument& instrument : instruments_.all()) {
    if (!instrument.hasClosingAuction) continue;
    change += double(instrument.quote.last) / double(instrument.close) - 1;
    ++members;
  }
  for (MarketIndex& index : indices_) index.value = index.close * (1 + change / std::max(1, members));
}

void PriceMaker::changed(Instrument& instrument) {
  if (minutesAgo_ > 0) return;
  if (instrument.hasClosingAuction) updateIndices();
  for (const auto& listener : listeners_) listener(instrument);
}
