#include "practice/control/BusyClient.h"

#include <algorithm>

#include "practice/PracticeMarket.h"
#include "practice/clients/Valuation.h"

using namespace Qt::StringLiterals;

namespace {
constexpr int kFarthestSteps = 6;
constexpr double kSparedShare = 0.2;  // of the account's money: left for other orders of the account
}  // namespace

BusyClient::BusyClient(PracticeMarket& market) : market_(market) {
  acting_.setTimerType(Qt::PreciseTimer);
  acting_.callOnTimeout([this] { act(); });
}

void BusyClient::start(Account& account, int actions, double perSecond) {
  account_ = &account;
  actionsLeft_ = actions;
  acting_.start(std::max(1, int(1000 / perSecond)));
}

void BusyClient::act() {
  if (actionsLeft_-- <= 0) return acting_.stop();
  auto& orders = market_.orders.all();
  Order* order = orders.empty() ? nullptr : &orders[size_t(upTo(int(orders.size())) - 1)];
  if (!order || order->account != account_ || order->pending || !order->isInMarket() || upTo(2) == 1) {
    return placeOrder();
  }
  if (upTo(2) == 1) return market_.orders.cancel(*order);
  const TickTable& ticks = *order->instrument->ticks;
  market_.orders.change(
      *order, {.quantity = order->quantity, .price = order->isBuy ? ticks.up(order->price) : ticks.down(order->price)});
}

// One lot, at a price that may be met soon.
void BusyClient::placeOrder() {
  auto& instruments = market_.instruments.all();
  Instrument* instrument = nullptr;
  while (!instrument || instrument->isSuspended || instrument->isGrey || market_.hasRunOut(*instrument) ||
         (instrument->exchange == u"USEX") != account_->isGlobal) {
    instrument = &instruments[size_t(upTo(int(instruments.size())) - 1)];
  }
  const auto held = account_->holdings.find({instrument->exchange, instrument->symbol});
  Order order;
  order.account = account_;
  order.instrument = instrument;
  order.type = account_->isGlobal ? u"PL"_s : u"EL"_s;  // a limit order on each of its exchanges
  order.quantity = instrument->lotSize;
  order.isBuy = held == account_->holdings.end() || held->second.ledger - held->second.held < order.quantity;
  const int away = upTo(kFarthestSteps) - 1;
  order.price = order.isBuy ? instrument->ticks->down(instrument->quote.ask, away)
                            : instrument->ticks->up(instrument->quote.bid, away);
  const Valuation value(*account_, market_.instruments);
  const double cost = exchanged(order.claim(), instrument->currency, account_->baseCurrency());
  const bool isTooDear = order.isBuy && value.buyingPower - cost < kSparedShare * value.opening;
  Order& placed = market_.orders.place(std::move(order));
  if (isTooDear) market_.orders.reject(placed, "EXCEEDPB", u"Exceed Buy Power"_s);
}
