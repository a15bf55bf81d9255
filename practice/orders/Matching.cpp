#include "practice/orders/Matching.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

bool isAtAnyPrice(const Order& order) { return order.type == u"MO" || order.type == u"SMO"; }
bool isAtOnePrice(const Order& order) { return order.type == u"AO" || order.type == u"MIDPX"; }

bool isFurther(const Order& order, Price price) {
  return !isAtAnyPrice(order) && (order.isBuy ? price > order.price : price < order.price);
}

bool mustBeWhole(const Order& order) { return order.has(Order::AllOrNone) || order.timeInForce == u"FOK"; }

bool compares(double value, const QString& comparator, double with) {
  const int code = comparator.toInt();
  return code == 0 ? value == with : code > 0 ? value >= with : value <= with;
}

}  // namespace

std::vector<Execution> matchOnArrival(const Order& order) {
  if (isAtOnePrice(order)) return {};
  const Quote& quote = order.instrument->quote;
  const TickTable& ticks = *order.instrument->ticks;
  std::vector<Execution> executions;
  double left = order.left();
  Price price = order.isBuy ? quote.ask : quote.bid;
  for (size_t i = 0; i < Quote::Depth && left > 0 && !isFurther(order, price); ++i) {
    const double quantity = std::min(left, double((order.isBuy ? quote.asks : quote.bids)[i].quantity));
    executions.push_back({quantity, price});
    left -= quantity;
    price = order.isBuy ? ticks.up(price) : ticks.down(price);
  }
  if (left > 0 && isAtAnyPrice(order) && !executions.empty()) executions.back().quantity += std::exchange(left, 0);
  if (left > 0 && mustBeWhole(order)) return {};
  return executions;
}

Execution matchInQueue(const Order& order, const Quote::Trade& trade) {
  if (isAtOnePrice(order) || isAtAnyPrice(order)) return {order.left(), trade.price};
  if (isFurther(order, trade.price)) return {};
  if (trade.price != order.price) return {order.left(), order.price};
  const double lot = order.instrument->lotSize;
  const double share = std::min(order.left(), std::max(lot, std::floor(double(trade.quantity) / lot) * lot));
  if (share < order.left() && mustBeWhole(order)) return {};
  return {share, order.price};
}

bool hasReached(Price price, char condition, Price trigger) {
  return condition == '1' ? price >= trigger : condition == '2' && price <= trigger;
}

Price actionPrice(const PriceCondition& condition, const Instrument& instrument) {
  const QString used = condition.term("StatusFlag");
  const auto number = [&](const char* name) { return condition.term(name).toDouble(); };
  const auto isUsed = [&](int part) { return used.mid(part - 1, 1) == u"Y"; };
  const Quote& quote = instrument.quote;
  const double bid = toDouble(quote.bid);
  const double ask = toDouble(quote.ask);
  const bool holds[] = {
      isUsed(1) && compares(bid, condition.term("Comparator1"), number("BestBid")),
      isUsed(2) && compares(ask, condition.term("Comparator2"), number("BestAsk")),
      isUsed(3) && (condition.term("AtBestBid") == u"Y" || bid == number("BidPx")) &&
          double(quote.bids[0].quantity) <= number("BidQty"),
      isUsed(4) && (condition.term("AtBestAsk") == u"Y" || ask == number("AskPx")) &&
          double(quote.asks[0].quantity) <= number("AskQty"),
      isUsed(5) && condition.sold >= number("TradeQtyBid"),
      isUsed(6) && condition.bought >= number("TradeQtyAsk"),
  };
  constexpr const char* kActions[] = {"ActPx1", "ActPx2", "ActPx3", "ActPx4", "ActPx5", "ActPx6"};
  for (size_t i = 0; i < std::size(holds); ++i) {
    if (holds[i]) return toPrice(condition.term(kActions[i]));
  }
  return 0;
}
