// Placing orders, and everything that clients do with them afterwards.
#include <algorithm>

#include "core/Format.h"
#include "practice/PracticeMarket.h"
#include "practice/clients/Fees.h"
#include "practice/clients/Valuation.h"
#include "practice/requests/Tables.h"
#include "practice/trading/TradingSession.h"

using namespace Qt::StringLiterals;

namespace {

// Prices in changes may have commas.
Price priceOf(const Request& request, const char* attribute) { return toPrice(request.text(attribute).remove(u',')); }

std::optional<Price> priceIfGiven(const Request& request, const char* attribute) {
  return request.text(attribute).isEmpty() ? std::nullopt : std::optional(priceOf(request, attribute));
}

QString refused(const Request& request, const Refusal& refusal) {
  if (!refusal.errNo.isEmpty()) return request.refused(refusal.errNo.toLatin1().constData(), refusal.description);
  return request.rows({XmlElement("ROW").attr("OrderNo", "").attr("Code", refusal.code).text()});
}

Order* ownOrder(const Request& request, const QString& number) {
  Order* order = request.market.orders.find(number);
  return order && !order->isPast && request.session.account(order->account->id, order->account->type) ? order : nullptr;
}
Order* ownOrder(const Request& request) { return ownOrder(request, request.text("OrderNo")); }

constexpr const char* kNoOrder = "50304";

// Placing

// Attributes with a code of one letter, and its position in the order's flags.
constexpr struct {
  const char* attribute;
  Order::Flag flag;
} kFlags[] = {
    {"TriggerCondition", Order::TriggerCondition},
    {"TriggerPxSession", Order::TriggerSession},
    {"ChkOnTriggered", Order::ChecksOnTrigger},
    {"AON", Order::AllOrNone},
    {"TradingSessionID", Order::Session},
    {"PartialFill", Order::AutoPartly},
    {"Loop", Order::AutoLoop},
    {"IsAutomated", Order::Auto},
    {"OCAType", Order::OneCancelsOther},
    {"OCOTrigCondition", Order::OtherCondition},
    {"FractionalShare", Order::Fractional},
};

Order readOrder(const Request& request, Account& account, Instrument& instrument) {
  Order order;
  order.account = &account;
  order.instrument = &instrument;
  order.isBuy = request.text("BuySell") == u"B";
  order.type = request.text("OrderType");
  order.timeInForce = request.text("TimeInForce");
  order.expiry = request.text("Expiry");
  order.quantity = request.number("Qty");
  order.price = priceOf(request, "Price");
  order.triggerPrice = priceOf(request, "TriggerPx");
  order.triggerSymbol = request.text("TriggerSymbol");
  order.otherPrice = priceOf(request, "OCOPx");
  order.otherTrigger = priceOf(request, "OCOTrigPx");
  order.greyBroker = request.text("GMBrk");
  order.cashAmount = request.number("CashOrderQty");
  order.instruction = request.text("InstructionPre");
  order.buySteps = request.text("BuySpread").toInt();
  order.sellSteps = request.text("SellSpread").toInt();
  order.mostLoops = request.text("MaxLoop").toInt();
  order.autoBestPrice = priceOf(request, "AlgoBestPx");
  order.autoModifyPrice = priceOf(request, "AlgoModifyPx");
  order.aiOrder = request.text("AIRefNo").toInt();
  order.matching = request.text("MatchingRefNo");
  order.counterParty = request.text("CounterPartyID");

  for (const auto& [attribute, flag] : kFlags) {
    const QString code = request.text(attribute);
    if (!code.isEmpty()) order.flags[flag] = code[0];
  }
  if (request.isYes("IsHeld")) order.set(Order::HeldMark, 'H');
  if (order.has(Order::Auto)) order.set(Order::AutoKind, 'P');
  const bool isOddLot = std::fmod(order.quantity, instrument.lotSize) != 0;
  if (request.text("InputType") == u"G")
    order.set(Order::Kind, 'G');
  else if (instrument.exchange == u"HKG" && isOddLot)
    order.set(Order::Kind, 'S');
  // A stop order waits below the market to sell, and above it to buy.
  if (order.isStop()) order.set(Order::TriggerCondition, order.isBuy ? '1' : '2');
  if (order.cashAmount > 0 && order.quantity == 0) {
    const Price paid = order.price > 0 ? std::min(order.price, instrument.quote.ask) : instrument.quote.ask;
    order.quantity = TruncateToDecimals(order.cashAmount / toDouble(paid), kShareDecimals);
  }
  return order;
}

// "Y" when a global account lacks cash in the instrument's currency to settle the order. Called once the order's money
// is held.
const char* lacksCashToSettle(const Order& order) {
  const Cash& cash = order.account->cash[order.instrument->currency];
  return order.account->isGlobal && order.isBuy && cash.held > cash.ledger ? "Y" : "N";
}

QString create(Request& request) {
  Account* account = request.account();
  if (!account) return request.refused("50101");
  Instrument* instrument = request.market.instruments.find(request.text("Exchange"), request.text("Symbol"));
  if (!instrument) return request.refused("50209");
  Order order = readOrder(request, *account, *instrument);
  reduceToPossible(request.market, order);
  if (const auto refusal = refuseOrder(request.market, order)) return refused(request, *refusal);
  const double missing = missingMoney(request.market, order);
  if (missing > 0 && request.text("PreCreditCheck") == u"1") {
    return refused(request, {.code = account->isGlobal ? u"EXCEEDPBG"_s : u"EXCEEDPB"_s});
  }
  const Order& placed = request.market.orders.placeInParts(std::move(order));
  return request.answer()
      .attr("OrderNo", placed.number)
      .attr("ServiceID", "")
      .attr("SettleNeg", lacksCashToSettle(placed))
      .text();
}

// Changing

// Applies `act` to the order or, for a group, to each of its parts. Refused only when every part refuses.
template <class Action>
std::optional<Refusal> toOrderOrGroup(Request& request, Order& order, Action act) {
  if (!request.isYes("Group")) return act(order);
  std::optional<Refusal> problem;
  bool isDone = false;
  for (Order* part : request.market.orders.partsOf(order)) {
    const auto refusal = act(*part);
    if (refusal) problem = refusal;
    isDone |= !refusal;
  }
  return isDone ? std::nullopt : problem;
}

// A part that has ended unfilled counts with what it has traded.
double quantityOfAll(const std::vector<Order*>& parts) {
  double sum = 0;
  for (const Order* part : parts)
    sum +=
        part->status >= OrderStatus::Rejected && part->status <= OrderStatus::Deleted ? part->filled : part->quantity;
  return sum;
}

QString modify(Request& request) {
  Order* order = ownOrder(request);
  if (!order) return request.refused(kNoOrder);
  // A group can only change its price. Quantities are changed part by part.
  if (request.isYes("Group") && request.number("Qty") != quantityOfAll(request.market.orders.partsOf(*order)))
    return request.refused("50538");
  WantedChange wanted{.quantity = request.number("Qty"),
                      .price = priceOf(request, "Price"),
                      .triggerPrice = priceIfGiven(request, "TriggerPx"),
                      .otherPrice = priceIfGiven(request, "OCOPx"),
                      .otherTrigger = priceIfGiven(request, "OCOTrigPx")};
  const auto changeOne = [&](Order& one) {
    if (request.isYes("Group")) wanted.quantity = one.quantity;
    const auto refusal = refuseChange(request.market, one, wanted);
    if (!refusal) request.market.orders.change(one, wanted);
    return refusal;
  };
  if (const auto refusal = toOrderOrGroup(request, *order, changeOne)) return refused(request, *refusal);
  return request.answer().attr("OrderNo", order->number).text();
}

std::optional<Refusal> cancelOne(PracticeMarket& market, Order& order) {
  const auto refusal = refuseCancel(order);
  if (!refusal) market.orders.cancel(order);
  return refusal;
}

QString cancel(Request& request) {
  Order* order = ownOrder(request);
  if (!order) return request.refused(kNoOrder);
  const auto refusal = toOrderOrGroup(request, *order, [&](Order& one) { return cancelOne(request.market, one); });
  if (refusal) return refused(request, *refusal);
  return request.answer().attr("OrderNo", order->number).text();
}

// Applies `act` to each order of the list. The answer has the last refusal.
template <class Action>
QString toEach(Request& request, Action act) {
  std::optional<Refusal> problem;
  for (const QString& number : request.text("OrderNoList").split(u',', Qt::SkipEmptyParts)) {
    Order* order = ownOrder(request, number);
    const auto refusal = order ? act(*order) : std::optional(Refusal{.errNo = QLatin1StringView(kNoOrder)});
    if (refusal) problem = refusal;
  }
  return problem ? refused(request, *problem) : request.answer().attr("SettleNeg", "N").text();
}

QString cancelMany(Request& request) {
  return toEach(request, [&](Order& order) { return cancelOne(request.market, order); });
}

std::optional<Refusal> releaseOne(PracticeMarket& market, Order& order) {
  if (order.pending || (order.status != OrderStatus::Held && order.status != OrderStatus::Waiting)) {
    return Refusal{.errNo = QLatin1StringView(kNoOrder)};
  }
  market.orders.release(order);
  return {};
}

QString release(Request& request) {
  Order* order = ownOrder(request);
  if (!order) return request.refused(kNoOrder);
  const auto refusal = toOrderOrGroup(request, *order, [&](Order& one) { return releaseOne(request.market, one); });
  if (refusal) return refused(request, *refusal);
  return request.answer().attr("OrderNo", order->number).attr("SettleNeg", lacksCashToSettle(*order)).text();
}

QString releaseMany(Request& request) {
  return toEach(request, [&](Order& order) { return releaseOne(request.market, order); });
}

std::optional<Refusal> hideOne(Request& request, Order& order) {
  request.market.orders.hide(order, request.isYes("Hidden"));
  return {};
}

QString hide(Request& request) {
  Order* order = ownOrder(request);
  if (!order) return request.refused(kNoOrder);
  toOrderOrGroup(request, *order, [&](Order& one) { return hideOne(request, one); });
  return request.answer().text();
}

QString hideMany(Request& request) {
  return toEach(request, [&](Order& order) { return hideOne(request, order); });
}

QString addCondition(Request& request) {
  Order* order = ownOrder(request);
  if (!order || !order->isInMarket() || order->waitingCondition()) return request.refused(kNoOrder);
  PriceCondition condition;
  for (pugi::xml_attribute term : request.element.raw().attributes()) {
    if (term.name() != "OrderNo"_L1 && term.name() != "AccountID"_L1) {
      condition.terms.emplace_back(QString::fromUtf8(term.name()), QString::fromUtf8(term.value()));
    }
  }
  request.market.orders.addCondition(*order, std::move(condition));
  return request.answer().attr("OrderNo", order->number).text();
}

QString cancelCondition(Request& request) {
  Order* order = ownOrder(request);
  PriceCondition* condition = order ? order->waitingCondition() : nullptr;
  if (!condition || condition->number != request.text("SeqNo").toInt()) return request.refused("50565");
  request.market.orders.endCondition(*order, *condition, PriceCondition::Cancelled);
  return request.answer().attr("OrderNo", order->number).text();
}

QString changeAuto(Request& request) {
  Order* order = ownOrder(request);
  if (!order || !order->has(Order::AutoKind, 'P') || !order->isWorking()) return request.refused(kNoOrder);
  order->autoChanges.push_back({.old = order->autoTerms(), .time = request.market.calendar.nowText()});
  order->buySteps = request.text("BuySpread").toInt();
  order->sellSteps = request.text("SellSpread").toInt();
  order->mostLoops = request.text("MaxLoop").toInt();
  order->set(Order::AutoPartly, request.isYes("PartialFill") ? 'Y' : 'N');
  order->set(Order::AutoLoop, request.isYes("Loop") ? 'Y' : 'N');
  order->autoBestPrice = priceOf(request, "AlgoBestPx");
  order->autoModifyPrice = priceOf(request, "AlgoModifyPx");
  order->autoChanges.back().now = order->autoTerms();
  request.market.orders.changeAuto(*order);
  return request.answer().text();
}

// What an order may cost

QString balancesForNewOrder(Request& request) {
  Account* account = request.account();
  if (!account) return request.refused("50101");
  const Instrument* instrument = request.market.instruments.find(request.text("Exchange"), request.text("Symbol"));
  if (!instrument) return request.refused("50209");
  const Valuation value(*account, request.market.instruments);
  const auto held = account->holdings.find({instrument->exchange, instrument->symbol});
  const double holding = held == account->holdings.end() ? 0 : held->second.ledger - held->second.held;
  const bool isLate = account->isGlobal && !account->quotes.isActive;
  const char* session = instrument->isAmerican() ? request.market.calendar.usSessionTag() : "";
  XmlElement answer = request.answer();
  answer.attr("Symbol", instrument->symbol)
      .attr("Exchange", instrument->exchange)
      .attr("Currency", instrument->currency)
      .attr("BP", fixedText(value.buyingPower, 2))
      .attr("AIOBP", fixedText(value.buyingPower, 2))
      .attr("CashLedger", fixedText(value.ledger, 2))
      .attr("Holding", sharesText(holding))
      .attr("ClosingPrice", toText(instrument->close))
      .attr("Dly", isLate ? "D" : "R")
      .attr("RTSession", session)
      .attr("DlySession", session)
      .attr("DS", "")
      .attr("SecurityType", instrument->securityType);
  for (const char* kind : {"Dly", "RT"}) {
    const QByteArray prefix(kind);
    answer.attr((prefix + "Nom").constData(), toText(instrument->quote.last))
        .attr((prefix + "Bid").constData(), toText(instrument->quote.bid))
        .attr((prefix + "Ask").constData(), toText(instrument->quote.ask))
        .attr((prefix + "LastRef").constData(), toText(instrument->quote.last));
  }
  return answer.text();
}

QString buyingPower(Request& request) {
  const Account* account = request.account();
  if (!account) return request.refused("50101");
  return request.answer()
      .attr("AIOBP", fixedText(Valuation(*account, request.market.instruments).buyingPower, 2))
      .text();
}

QString mostToBuy(Request& request) {
  const Account* account = request.account();
  const Instrument* instrument = request.market.instruments.find(request.text("Exchange"), request.text("Symbol"));
  if (!account || !instrument) return request.refused("50209");
  const double asked = request.number("Price");
  const double price = asked > 0 ? asked : toDouble(instrument->quote.ask);
  const double quantity = affordableShares(request.market, *account, *instrument, price, request.number("Ratio"));
  return request.answer()
      .attr("Symbol", instrument->symbol)
      .attr("Exchange", instrument->exchange)
      .attr("MaxQty", fixedText(quantity, 0))
      .text();
}

constexpr RequestRow kOrderRows[] = {
    {"ORDERS_CREATE", create},
    {"ORDERS_REQUEST_MODIFY", modify},
    {"ORDERS_REQUEST_CANCEL", cancel},
    {"ORDERS_REQUEST_BULKCANCEL", cancelMany},
    {"ORDERS_HELD_TO_NEW_SINGLE", release},
    {"ORDERS_HELD_TO_NEW_MULTIPLE", releaseMany},
    {"ORDERS_HIDDEN", hide},
    {"ORDERS_HIDDENS", hideMany},
    {"ORDERS_ALGO_INSERT", addCondition},
    {"ORDERS_ALGO_CANCEL", cancelCondition},
    {"ORDERS_MODIFY_AUTO_ALGO", changeAuto},
    {"BALANCESFORNEWORDERS", balancesForNewOrder},
    {"BUYINGPOWERAIO", buyingPower},
    {"ORDERS_MAXQTYTOBUY", mostToBuy},
};

}  // namespace

std::span<const RequestRow> orderRequests() { return kOrderRows; }
