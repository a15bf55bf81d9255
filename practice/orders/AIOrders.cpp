#include "practice/orders/AIOrders.h"

#include <algorithm>

#include "core/Format.h"
#include "practice/PracticeMarket.h"

using namespace Qt::StringLiterals;

namespace {

// The conditions on each side, in the order of the flags in ConditionControl.
enum Condition { QueueGrown, Traded, QueueRatio, QueueQuantity, QueueBroker, ConditionCount };

struct QueueView {
  Price wantedPrice;
  Price best;
  double queued;
  double queuedOpposite;
  const AIOrder::Side& since;
  const std::vector<int>& brokers;
};

bool holds(const AIOrder& order, const QByteArray& side, Condition condition, const QueueView& queue) {
  if (queue.wantedPrice <= 0 || (condition != Traded && queue.wantedPrice != queue.best)) return false;
  const auto reaches = [&](const char* name, double value) {
    const double wanted = order.number((side + name).constData());
    return wanted > 0 && value >= wanted;
  };
  switch (condition) {
    case QueueGrown:
      return reaches("QueueIncQty", queue.queued - queue.since.queuedAtStart);
    case Traded:
      return reaches("FilledQty", queue.since.traded);
    case QueueRatio:
      return reaches("QueueRatio", queue.queued / std::max(1.0, queue.queuedOpposite));
    case QueueQuantity:
      return reaches("QueueQty", queue.queued);
    default: {
      const int broker = order.text((side + "QueueBrokerID").constData()).toInt();
      return broker > 0 && std::find(queue.brokers.begin(), queue.brokers.end(), broker) != queue.brokers.end();
    }
  }
}

// The first condition that holds; ConditionCount when none does.
int reachedCondition(const AIOrder& order, const Quote& quote) {
  const double bids = double(quote.bids[0].quantity);
  const double asks = double(quote.asks[0].quantity);
  const QueueView bid{toPrice(order.text("BidPx")), quote.bid, bids, asks, order.bid, quote.bids[0].brokers};
  const QueueView ask{toPrice(order.text("AskPx")), quote.ask, asks, bids, order.ask, quote.asks[0].brokers};
  const QString wanted = order.text("ConditionControl");
  for (int i = 0; i < ConditionCount; ++i) {
    if (wanted.mid(i, 1) != u"Y") continue;
    if (holds(order, "Bid", Condition(i), bid) || holds(order, "Ask", Condition(i), ask)) return i;
  }
  return ConditionCount;
}

}  // namespace

AIOrder* AIOrders::find(const QString& refNo) {
  const auto at =
      std::find_if(orders_.begin(), orders_.end(), [&](const AIOrder& one) { return one.text("AIRefNo") == refNo; });
  return at == orders_.end() ? nullptr : &*at;
}

const AIOrder& AIOrders::add(Fields wanted) {
  wanted["AIRefNo"] = QString::number(orders_.empty() ? 1 : orders_.back().text("AIRefNo").toInt() + 1);
  QString flags;
  for (const char* flag : {"RunNow", "GainProfit", "StopLoss"}) {
    flags += wanted.take(QLatin1StringView(flag)) == "Y"_L1 ? u'Y' : u'N';
  }
  wanted["StatusFlag"] = flags;
  wanted["CreateDateTime"] = market_.calendar.nowText();
  AIOrder& order = orders_.emplace_back(AIOrder{.fields = wanted});
  if (order.text("Status") == u"1") start(order);
  tell("PUSH_AIORDERS_INSERT", order);
  return order;
}

void AIOrders::start(AIOrder& order) {
  const Instrument* instrument = market_.instruments.find(order.text("Exchange"), order.text("Symbol"));
  order.bid = {.queuedAtStart = instrument ? double(instrument->quote.bids[0].quantity) : 0};
  order.ask = {.queuedAtStart = instrument ? double(instrument->quote.asks[0].quantity) : 0};
}

void AIOrders::changePrices(AIOrder& order, const Fields& wanted) {
  for (const auto name : {"BidPx"_L1, "AskPx"_L1, "ActionPx"_L1}) order.fields[name] = wanted[name];
  tell("PUSH_AIORDERS_UPDATE", order);
}

void AIOrders::changeStatus(AIOrder& order, const QString& status, const QString& actionedBy) {
  order.fields["Status"] = status;
  order.fields["ActionedBy"] = actionedBy;
  if (status == u"1") start(order);
  if (status == u"3" || status == u"4") order.fields["CompleteTime"] = market_.calendar.nowText();
  tell("PUSH_AIORDERS_UPDATESTATUS", order);
}

void AIOrders::tell(const char* name, const AIOrder& order) {
  XmlElement push = TradingServer::push(name);
  market_.trading.pushToAccount(order.text("AccountID"), describe(push, order.fields));
  market_.changed();
}

void AIOrders::onTrade(const Instrument& instrument) {
  if (instrument.quote.trades.empty()) return;
  const Quote::Trade& trade = instrument.quote.trades.back();
  for (AIOrder& order : orders_) {
    if (order.text("Status") != u"1" || order.text("Symbol") != instrument.symbol ||
        order.text("Exchange") != instrument.exchange) {
      continue;
    }
    if (trade.price == toPrice(order.text("BidPx"))) order.bid.traded += double(trade.quantity);
    if (trade.price == toPrice(order.text("AskPx"))) order.ask.traded += double(trade.quantity);
    const int condition = reachedCondition(order, instrument.quote);
    if (condition == ConditionCount) continue;
    const bool takesGain = order.text("StatusFlag").mid(1, 1) == u"Y" && order.text("ActionSide") == u"B";
    changeStatus(order, takesGain ? u"5"_s : u"3"_s, QString::number(condition));
    placeOrder(order);
  }
}

void AIOrders::onPurchaseEnded(int refNo) {
  AIOrder* order = find(QString::number(refNo));
  if (order && order->text("Status") == u"5") changeStatus(*order, u"3"_s, order->text("ActionedBy"));
}

void AIOrders::placeOrder(const AIOrder& source) {
  Order order;
  order.account = market_.accounts.find(source.text("AccountID"), source.text("AccountType"));
  order.instrument = market_.instruments.find(source.text("ActionExchange"), source.text("ActionSymbol"));
  if (!order.account || !order.instrument) return;
  order.isBuy = source.text("ActionSide") == u"B";
  order.type = source.text("ActionOrdType");
  order.quantity = source.number("ActionQty");
  order.price = toPrice(source.text("ActionPx"));
  order.aiOrder = source.text("AIRefNo").toInt();
  market_.orders.placeOrReject(std::move(order));
}

QJsonArray AIOrders::save() const {
  QJsonArray saved;
  for (const AIOrder& order : orders_) saved.append(order.fields);
  return saved;
}

void AIOrders::load(const QJsonArray& saved) {
  for (const QJsonValue& fields : saved) {
    orders_.push_back({.fields = fields.toObject()});
    start(orders_.back());
  }
}
