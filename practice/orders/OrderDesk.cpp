#include "practice/orders/OrderDesk.h"

#include <QJsonDocument>
#include <QTimer>

#include <algorithm>

#include "core/Format.h"
#include "practice/PracticeMarket.h"
#include "practice/clients/Fees.h"
#include "practice/clients/Valuation.h"
#include "practice/orders/Matching.h"

using namespace Qt::StringLiterals;

namespace {

constexpr double kLentShare = 0.1;  // of the client's money: the most that the credit desk adds

// Such orders trade at once: the rest is cancelled.
bool keepsNoRest(const Order& order) {
  return order.type == u"SL" || order.type == u"MO" || order.type == u"SMO" || order.timeInForce == u"FOK";
}

// The price of an automated order that follows a fill. In the United States the spread is in cents, elsewhere in ticks.
Price priceAfter(Price fill, const Order& next) {
  const TickTable& ticks = *next.instrument->ticks;
  const int spread = next.isBuy ? next.buySteps : next.sellSteps;
  if (!next.instrument->isAmerican()) return next.isBuy ? ticks.down(fill, spread) : ticks.up(fill, spread);
  const Price distance = spread * PriceUnit / 100;
  return next.isBuy ? ticks.down(fill - distance + 1) : ticks.up(fill + distance - 1);  // or the next valid price
}

}  // namespace

OrderDesk::OrderDesk(PracticeMarket& market) : market_(market) {}

Order& OrderDesk::keep(Order order) {
  orders_.push_back(std::move(order));
  byNumber_.insert(orders_.back().number, &orders_.back());
  return orders_.back();
}

void OrderDesk::later(Order& order, std::function<void(Order&)> step) {
  const auto status = order.status;
  const auto pending = order.pending;
  QTimer::singleShot(stepMs, &market_.trading, [&order, status, pending, step = std::move(step)] {
    if (order.pending == pending && (pending != Order::Nothing || order.status == status)) step(order);
  });
}

void OrderDesk::tell(Order& order, const char* push) {
  order.version = takeVersion();
  XmlElement element = TradingServer::push(push);
  order.describe(element);
  market_.trading.pushToAccount(order.account->id, element);
  if (order.aiOrder && order.isBuy && !order.isWorking()) market_.aiOrders.onPurchaseEnded(order.aiOrder);
  market_.changed();
}

void OrderDesk::holdMoneyAndShares(Account& account) {
  for (auto& [currency, cash] : account.cash) cash.held = 0;
  for (auto& [key, holding] : account.holdings) holding.held = 0;
  for (const Order& order : orders_) {
    if (order.account != &account || !order.isWorking()) continue;
    if (order.isBuy) {
      account.cash[order.instrument->currency].held += order.claim();
    } else {
      account.holdings[{order.instrument->exchange, order.instrument->symbol}].held += order.left();
    }
  }
}

void OrderDesk::tellBalances(const Order& order) {
  holdMoneyAndShares(*order.account);
  market_.tellBalances(*order.account, order.instrument);
}

// Taking an order

Order& OrderDesk::place(Order wanted) {
  if (wanted.isIceberg()) wanted.quantity = wanted.parameters().value("eachqty"_L1).toDouble(wanted.quantity);
  wanted.status = nextStatus(wanted);
  wanted.number = QString::number(nextNumber_++);
  wanted.madeAt = market_.calendar.nowText();
  Order& order = keep(std::move(wanted));
  note(order, "New", order.price, order.quantity);
  tell(order, order.status == OrderStatus::Held     ? "PUSH_ORD_HLD"
              : order.status == OrderStatus::Credit ? "PUSH_ORD_NEW_CRD"
                                                    : "PUSH_ORD_NEW");
  tellBalances(order);
  moveOn(order);
  return order;
}

Order& OrderDesk::placeInParts(Order order) {
  const double most = double(mostLots) * order.instrument->lotSize;
  if (order.instrument->exchange != u"HKG" || order.quantity <= most || order.isIceberg())
    return place(std::move(order));
  order.set(Order::Split);
  order.firstPart = QString::number(nextNumber_);
  for (double left = order.quantity; left > 0; left -= most) {
    order.quantity = std::min(left, most);
    place(order);
  }
  return *find(order.firstPart);
}

std::vector<Order*> OrderDesk::partsOf(Order& order) {
  if (order.firstPart.isEmpty()) return {&order};
  std::vector<Order*> parts;
  for (Order& other : orders_)
    if (other.firstPart == order.firstPart) parts.push_back(&other);
  return parts;
}

void OrderDesk::placeOrReject(Order order) {
  const auto refusal = refuseOrder(market_, order);
  Order& placed = place(std::move(order));
  if (!refusal) return;
  const QString& code = refusal->errNo.isEmpty() ? refusal->code : refusal->errNo;
  reject(placed, code.toLatin1().constData(), refusal->description);
}

// The next state on the order's way to the exchange: held, credit check, trigger, or none of these.
OrderStatus OrderDesk::nextStatus(const Order& order) const {
  if (order.has(Order::HeldMark, 'H')) return OrderStatus::Held;
  const bool waits = order.waitsForTrigger();
  const bool isCheckedLater = waits && order.has(Order::ChecksOnTrigger);
  if (!isCheckedLater && !order.hasCredit && missingMoney(market_, order) > 0) return OrderStatus::Credit;
  return waits ? OrderStatus::Waiting : OrderStatus::New;
}

// Outside its session, an order neither trades nor is triggered.
bool OrderDesk::isItsSession(const Order& order) const {
  return !order.instrument->isAmerican() || order.isForAllSessions() ||
         market_.calendar.usSession == Calendar::UsSession::Regular;
}

void OrderDesk::enterNextState(Order& order) {
  order.status = nextStatus(order);
  tell(order, "PUSH_ORD_STATUS_UPD");
  moveOn(order);
}

void OrderDesk::moveOn(Order& order) {
  if (order.status == OrderStatus::New) later(order, [this](Order& due) { queue(due); });
  if (order.status == OrderStatus::Waiting) later(order, [this](Order& due) { checkTrigger(due); });
  if (order.status == OrderStatus::Credit) later(order, [this](Order& due) { decideCredit(due); });
}

void OrderDesk::decideCredit(Order& order) {
  order.hasCredit = missingMoney(market_, order) <= kLentShare * Valuation(*order.account, market_.instruments).ledger;
  order.hasCredit ? enterNextState(order) : reject(order, "EXCEEDPB", u"Exceed Buy Power"_s);
}

void OrderDesk::queue(Order& order) {
  if (order.instrument->isSuspended) return reject(order, "50202", u"Symbol Suspended"_s);
  order.status = order.filled > 0 ? OrderStatus::PartlyFilled : OrderStatus::Queued;
  order.queuedAt = market_.calendar.nowText();
  tell(order, "PUSH_ORD_QUE");
  tradeAtOnce(order);
}

// Trades the order against the odd-lot order that it names, or rejects it.
void OrderDesk::tradeOddLot(Order& order) {
  const OddLotOrder other{.id = order.matching.toULongLong(),
                          .isBuy = !order.isBuy,
                          .price = order.price,
                          .quantity = int(order.quantity),
                          .broker = order.counterParty.toInt()};
  if (market_.feed.oddLots().take(*order.instrument, other))
    fill(order, order.quantity, order.price);
  else
    reject(order, "50304", u"The odd-lot order no longer stands"_s);
}

void OrderDesk::tradeAtOnce(Order& order) {
  if (!isItsSession(order)) return;
  if (!order.matching.isEmpty()) return tradeOddLot(order);
  for (const Execution& execution : matchOnArrival(order)) {
    fill(order, execution.quantity, execution.price);
    isTrading_ = true;
    const auto printed = qint64(std::ceil(execution.quantity));  // the exchange knows no fractions
    market_.prices.trade(*order.instrument, execution.price, printed, order.isBuy ? 'B' : 'A');
    isTrading_ = false;
  }
  if (order.isInMarket() && keepsNoRest(order)) endRest(order);
}

void OrderDesk::release(Order& order) {
  if (order.status == OrderStatus::Waiting) order.isTriggered = true;
  order.set(Order::HeldMark, 'N');
  note(order, "Release", order.price, order.quantity);
  enterNextState(order);
}

void OrderDesk::reject(Order& order, const char* code, const QString& reason) {
  order.status = OrderStatus::Rejected;
  order.pending = Order::Nothing;
  order.rejectCode = QLatin1StringView(code);
  order.rejectReason = reason;
  order.rejectedAt = market_.calendar.nowText();
  note(order, "Reject", order.price, order.quantity, reason);
  tell(order, "PUSH_ORD_REJ");
  tellBalances(order);
}

// Trading

void OrderDesk::fill(Order& order, double quantity, Price price) {
  if (quantity <= 0) return;
  const double money = quantity * toDouble(price);
  order.filled = exactShares(order.filled + quantity);
  order.consideration += money;
  const double fees =
      totalOf(feesOf(*order.account, *order.instrument, order.isBuy, order.filled, order.consideration));
  market_.ledger.trade(*order.account, *order.instrument, order.isBuy, quantity, price, fees - order.fees,
                       market_.tradeDateOf(order.instrument->exchange));
  order.fees = fees;
  order.filledAt = market_.calendar.nowText();
  order.status = order.filled >= order.quantity ? OrderStatus::Filled : OrderStatus::PartlyFilled;
  if (order.status == OrderStatus::Filled) order.pending = Order::Nothing;
  order.fills.push_back({.number = int(order.fills.size()) + 1,
                         .quantity = quantity,
                         .price = price,
                         .left = order.quantity - order.filled,
                         .time = order.filledAt,
                         .brokerId = order.matching.isEmpty() ? market_.prices.anyBroker() : order.counterParty});
  const Fill& last = order.fills.back();
  XmlElement detail = TradingServer::push("PUSH_ORD_FIL_DET");
  describeFill(detail, order, last);
  market_.trading.pushToAccount(order.account->id, detail);
  note(order, "Fill", price, quantity);
  tell(order, "PUSH_ORD_FIL");
  tellBalances(order);
  followUp(order, quantity, price);
}

void OrderDesk::endRest(Order& order) {
  order.pending = Order::Nothing;
  if (order.filled > 0) {
    order.quantity = order.filled;
    order.status = OrderStatus::Filled;
  } else {
    order.status = OrderStatus::Cancelled;
  }
  note(order, "Cancel", order.price, order.quantity);
  tell(order, "PUSH_ORD_STATUS_UPD");
  tellBalances(order);
}

// What the market does by itself after a fill: the next slice of an iceberg, or the order in the other direction.
void OrderDesk::followUp(Order& order, double quantity, Price price) {
  const bool isDone = order.status == OrderStatus::Filled;
  if (order.isIceberg() && isDone) {
    QJsonObject rest = order.parameters();
    const double sent = rest["totalfilledqty"].toDouble() + order.filled;
    const double left = rest["totalqty"].toDouble() - sent;
    if (left <= 0) return;
    rest["totalfilledqty"] = sent;
    if (!rest.contains("headorderno"_L1)) rest["headorderno"] = order.number;
    rest["eachqty"] = std::min(left, rest["eachqty"].toDouble());
    Order next = order;
    next.instruction = QString::fromUtf8(QJsonDocument(rest).toJson(QJsonDocument::Compact));
    next.restart(rest["eachqty"].toDouble(), next.price);
    placeOrReject(next);
  } else if (order.has(Order::Auto) && (isDone || order.has(Order::AutoPartly))) {
    // A round is an order and its counter-order, so that nothing is left at the end.
    const int rounds = order.has(Order::AutoLoop) ? order.mostLoops : 1;
    if (order.loops + 1 >= 2 * rounds) return;
    Order next = order;
    next.isBuy = !order.isBuy;
    next.loops = order.loops + 1;
    next.set(Order::AutoKind, 'S');
    next.restart(order.has(Order::AutoPartly) ? quantity : order.filled, priceAfter(price, next));
    placeOrReject(next);
  }
}

void OrderDesk::onTrade(Instrument& instrument) {
  if (isTrading_ || instrument.quote.trades.empty()) return;
  const Quote::Trade trade = instrument.quote.trades.back();
  // Without orders that are placed during this loop: they were not there for the trade.
  const size_t count = orders_.size();
  for (size_t i = 0; i < count; ++i) {
    Order& order = orders_[i];
    if (order.status == OrderStatus::Waiting) checkTrigger(order);
    if (order.instrument != &instrument || !order.isInMarket() || !isItsSession(order)) continue;
    for (PriceCondition& condition : order.conditions) {
      (trade.side == 'B' ? condition.bought : condition.sold) += double(trade.quantity);
    }
    checkOtherLeg(order);
    checkCondition(order);
    const Execution execution = matchInQueue(order, trade);
    fill(order, execution.quantity, execution.price);
  }
}

void OrderDesk::onSecond() {
  for (size_t i = 0; i < orders_.size(); ++i) {
    if (orders_[i].status == OrderStatus::Waiting && orders_[i].isTimed()) checkTrigger(orders_[i]);
  }
}

void OrderDesk::checkTrigger(Order& order) {
  if (order.pending || !isItsSession(order)) return;
  if (order.isTimed()) {
    const QTime due = QTime::fromString(order.parameters().value("time"_L1).toString(), u"hhmmss"_s);
    if (market_.calendar.now().time() < due) return;
  }
  const char condition = order.flags[Order::TriggerCondition].toLatin1();
  if (condition == '1' || condition == '2') {
    const Quote* watched = &order.instrument->quote;
    if (const Instrument* other = market_.instruments.find(order.instrument->exchange, order.triggerSymbol))
      watched = &other->quote;
    Hit hit{watched->last, watched->bid, watched->ask};
    if (const MarketIndex* index = market_.prices.index(order.triggerSymbol)) hit = {toPrice(index->value)};
    if (!hasReached(hit.last, condition, order.triggerPrice)) return;
    hit.time = market_.calendar.nowText();
    order.hits.push_back(hit);
  }
  order.isTriggered = true;
  note(order, "Trigger", order.price, order.quantity);
  enterNextState(order);
}

void OrderDesk::checkOtherLeg(Order& order) {
  if (!order.has(Order::OneCancelsOther, 'S') || order.has(Order::OtherTriggered)) return;
  const char condition = order.has(Order::OtherCondition, '1') ? '1' : '2';
  if (!hasReached(order.instrument->quote.last, condition, order.otherTrigger)) return;
  order.set(Order::OtherTriggered);
  order.price = order.otherPrice;
  note(order, "Trigger", order.price, order.quantity);
  tell(order, "PUSH_ORD_MOD_APP");
  tellBalances(order);
  tradeAtOnce(order);
}

// Conditions on an order's price

void OrderDesk::addCondition(Order& order, PriceCondition condition) {
  condition.number = int(order.conditions.size()) + 1;
  condition.madeAt = market_.calendar.nowText();
  order.conditions.push_back(std::move(condition));
  XmlElement push = TradingServer::push("PUSH_ORD_ALG_NEW");
  describeCondition(push, order, order.conditions.back());
  market_.trading.pushToAccount(order.account->id, push);
  market_.changed();
}

void OrderDesk::endCondition(Order& order, PriceCondition& condition, PriceCondition::State state) {
  condition.state = state;
  condition.endedAt = market_.calendar.nowText();
  XmlElement push = TradingServer::push(state == PriceCondition::Triggered   ? "PUSH_ORD_ALG_TRIG"
                                        : state == PriceCondition::Cancelled ? "PUSH_ORD_ALG_CAN"
                                                                             : "PUSH_ORD_ALG_REJ");
  describeCondition(push, order, condition);
  market_.trading.pushToAccount(order.account->id, push);
  market_.changed();
}

void OrderDesk::checkCondition(Order& order) {
  PriceCondition* condition = order.waitingCondition();
  const Price price = condition && !order.pending ? actionPrice(*condition, *order.instrument) : 0;
  if (price <= 0) return;
  order.hits.push_back({.last = order.instrument->quote.last,
                        .bid = order.instrument->quote.bid,
                        .ask = order.instrument->quote.ask,
                        .time = market_.calendar.nowText()});
  endCondition(order, *condition, PriceCondition::Triggered);
  change(order, {.quantity = order.quantity, .price = price});
}

void OrderDesk::changeAuto(Order& order) {
  note(order, "Modify", order.price, order.quantity);
  tell(order, "PUSH_ORD_MOD_AUTO_ALGO");
}

void OrderDesk::endDay(const QString& zone) {
  const QString today = Calendar::text(market_.calendar.tradeDate(zone));
  for (Order& order : orders_) {
    if (order.isPast || order.account->zone() != zone) continue;
    order.pending = Order::Nothing;
    order.isPast = !order.isWorking() || order.timeInForce != u"GT" || order.expiry.left(8) < today ||
                   market_.hasRunOut(*order.instrument);
    order.filledBefore = order.filled;
    if (order.isPast && order.isWorking()) order.status = OrderStatus::Deleted;
    moveOn(order);
  }
  for (Account& account : market_.accounts.all()) holdMoneyAndShares(account);
}

void OrderDesk::note(const Order& order, const char* action, Price price, double quantity, const QString& comment) {
  market_.ledger.steps.push_back({.accountId = order.account->id,
                                  .accountType = order.account->type,
                                  .exchange = order.instrument->exchange,
                                  .symbol = order.instrument->symbol,
                                  .isBuy = order.isBuy,
                                  .orderNo = order.number,
                                  .number = int(market_.ledger.steps.size()) + 1,
                                  .action = QLatin1StringView(action),
                                  .price = price,
                                  .quantity = quantity,
                                  .comment = comment,
                                  .time = market_.calendar.nowText()});
}
