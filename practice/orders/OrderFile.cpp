// Saves orders between runs. Pending requests are not saved: the order is simply there again.
#include <QJsonObject>

#include <variant>

#include "practice/PracticeMarket.h"
#include "practice/orders/OrderDesk.h"

using namespace Qt::StringLiterals;

namespace {

struct Member {
  const char* name;
  std::variant<QString Order::*, double Order::*, qint64 Order::*, int Order::*, bool Order::*> member;
};
constexpr Member kMembers[] = {
    {"number", &Order::number},
    {"firstPart", &Order::firstPart},
    {"isBuy", &Order::isBuy},
    {"type", &Order::type},
    {"timeInForce", &Order::timeInForce},
    {"expiry", &Order::expiry},
    {"quantity", &Order::quantity},
    {"price", &Order::price},
    {"filled", &Order::filled},
    {"filledBefore", &Order::filledBefore},
    {"consideration", &Order::consideration},
    {"fees", &Order::fees},
    {"isTriggered", &Order::isTriggered},
    {"hasCredit", &Order::hasCredit},
    {"version", &Order::version},
    {"flags", &Order::flags},
    {"control", &Order::control},
    {"triggerPrice", &Order::triggerPrice},
    {"triggerSymbol", &Order::triggerSymbol},
    {"otherPrice", &Order::otherPrice},
    {"otherTrigger", &Order::otherTrigger},
    {"greyBroker", &Order::greyBroker},
    {"cashAmount", &Order::cashAmount},
    {"instruction", &Order::instruction},
    {"buySteps", &Order::buySteps},
    {"sellSteps", &Order::sellSteps},
    {"mostLoops", &Order::mostLoops},
    {"loops", &Order::loops},
    {"autoBestPrice", &Order::autoBestPrice},
    {"autoModifyPrice", &Order::autoModifyPrice},
    {"aiOrder", &Order::aiOrder},
    {"matching", &Order::matching},
    {"counterParty", &Order::counterParty},
    {"rejectCode", &Order::rejectCode},
    {"rejectReason", &Order::rejectReason},
    {"madeAt", &Order::madeAt},
    {"queuedAt", &Order::queuedAt},
    {"rejectedAt", &Order::rejectedAt},
    {"filledAt", &Order::filledAt},
};

void read(const QJsonValue& value, QString& into) { into = value.toString(); }
void read(const QJsonValue& value, double& into) { into = value.toDouble(); }
void read(const QJsonValue& value, qint64& into) { into = value.toInteger(); }
void read(const QJsonValue& value, int& into) { into = value.toInt(); }
void read(const QJsonValue& value, bool& into) { into = value.toBool(); }

QJsonArray savedFills(const Order& order) {
  QJsonArray fills;
  for (const Fill& fill : order.fills) {
    fills.append(QJsonArray{fill.number, fill.quantity, fill.price, fill.left, fill.time, fill.brokerId});
  }
  return fills;
}

QJsonArray savedConditions(const Order& order) {
  QJsonArray conditions;
  for (const PriceCondition& condition : order.conditions) {
    QJsonArray terms;
    for (const auto& [name, value] : condition.terms) terms.append(QJsonArray{name, value});
    conditions.append(QJsonArray{condition.number, int(condition.state), terms, condition.madeAt, condition.endedAt});
  }
  return conditions;
}

// What has happened to an order, as its detail window shows it.

constexpr QString Change::*kChangeTexts[] = {&Change::triggerPrice,  &Change::oldTriggerPrice, &Change::otherPrice,
                                             &Change::oldOtherPrice, &Change::otherTrigger,    &Change::oldOtherTrigger,
                                             &Change::askedAt,       &Change::answeredAt,      &Change::comment};

QJsonArray savedTerms(const AutoTerms& terms) {
  return {terms.buySteps, terms.sellSteps, terms.mostLoops,  terms.isPartly,
          terms.isLoop,   terms.bestPrice, terms.modifyPrice};
}

AutoTerms readTerms(const QJsonValue& kept) {
  return {kept[0].toInt(),  kept[1].toInt(),     kept[2].toInt(),    kept[3].toBool(),
          kept[4].toBool(), kept[5].toInteger(), kept[6].toInteger()};
}

QJsonObject savedHistory(const Order& order) {
  QJsonArray changes, hits, autoChanges;
  for (const Change& change : order.changes) {
    QJsonArray texts;
    for (const auto text : kChangeTexts) texts.append(change.*text);
    changes.append(QJsonArray{change.number, int(change.action), change.quantity, change.price, change.oldQuantity,
                              change.oldPrice, texts});
  }
  for (const Hit& hit : order.hits) hits.append(QJsonArray{hit.last, hit.bid, hit.ask, hit.time});
  for (const AutoChange& change : order.autoChanges)
    autoChanges.append(QJsonArray{savedTerms(change.old), savedTerms(change.now), change.time});
  return {{"changes", changes}, {"hits", hits}, {"autoChanges", autoChanges}};
}

void readHistory(const QJsonValue& history, Order& order) {
  for (const QJsonValue kept : history["changes"].toArray()) {
    Change change{kept[0].toInt(),    Change::Action(kept[1].toInt()),
                  kept[2].toDouble(), kept[3].toInteger(),
                  kept[4].toDouble(), kept[5].toInteger()};
    int place = 0;
    for (const auto text : kChangeTexts) change.*text = kept[6][place++].toString();
    order.changes.push_back(std::move(change));
  }
  for (const QJsonValue kept : history["hits"].toArray())
    order.hits.push_back({kept[0].toInteger(), kept[1].toInteger(), kept[2].toInteger(), kept[3].toString()});
  for (const QJsonValue kept : history["autoChanges"].toArray())
    order.autoChanges.push_back({readTerms(kept[0]), readTerms(kept[1]), kept[2].toString()});
}

}  // namespace

QJsonArray OrderDesk::save() const {
  QJsonArray all;
  for (const Order& order : orders_) {
    if (order.isPast) continue;
    QJsonObject saved{{"account", order.account->id},
                      {"accountType", order.account->type},
                      {"exchange", order.instrument->exchange},
                      {"symbol", order.instrument->symbol},
                      {"status", int(order.status)},
                      {"fills", savedFills(order)},
                      {"history", savedHistory(order)},
                      {"conditions", savedConditions(order)}};
    for (const Member& one : kMembers) {
      std::visit([&](auto member) { saved.insert(QLatin1StringView(one.name), order.*member); }, one.member);
    }
    all.append(saved);
  }
  return all;
}

void OrderDesk::load(const QJsonArray& all) {
  for (const QJsonValue& value : all) {
    const QJsonObject saved = value.toObject();
    Order order;
    order.account = market_.accounts.find(saved["account"].toString(), saved["accountType"].toString());
    order.instrument = market_.instruments.find(saved["exchange"].toString(), saved["symbol"].toString());
    if (!order.account || !order.instrument) continue;
    order.status = OrderStatus(saved["status"].toInt());
    for (const Member& one : kMembers) {
      std::visit([&](auto member) { read(saved[QLatin1StringView(one.name)], order.*member); }, one.member);
    }
    for (const QJsonValue& entry : saved["fills"].toArray()) {
      const QJsonArray fill = entry.toArray();
      order.fills.push_back({fill[0].toInt(), fill[1].toDouble(), fill[2].toInteger(), fill[3].toDouble(),
                             fill[4].toString(), fill[5].toString()});
    }
    for (const QJsonValue& entry : saved["conditions"].toArray()) {
      const QJsonArray kept = entry.toArray();
      PriceCondition condition{.number = kept[0].toInt(), .state = PriceCondition::State(kept[1].toInt())};
      for (const QJsonValue& term : kept[2].toArray()) {
        condition.terms.emplace_back(term.toArray()[0].toString(), term.toArray()[1].toString());
      }
      condition.madeAt = kept[3].toString();
      condition.endedAt = kept[4].toString();
      order.conditions.push_back(std::move(condition));
    }
    readHistory(saved["history"], order);
    nextNumber_ = std::max(nextNumber_, order.number.toInt() + 1);
    nextVersion_ = std::max(nextVersion_, order.version + 1);
    keep(std::move(order));
  }
  for (Account& account : market_.accounts.all()) holdMoneyAndShares(account);
  // Orders that were on their way when the last run ended continue now.
  for (Order& order : orders_) moveOn(order);
  // Numbers of past days' orders are not used again.
  for (const OrderStep& step : market_.ledger.steps) nextNumber_ = std::max(nextNumber_, step.orderNo.toInt() + 1);
}
