#include "practice/orders/OrderRules.h"

#include "core/Format.h"
#include "practice/PracticeMarket.h"
#include "practice/clients/Fees.h"
#include "practice/clients/Valuation.h"
#include "practice/reference/DataTable.h"
#include "practice/reference/Products.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int kFarthestSteps = 24;    // above the best ask for a buy, below the best bid for a sell
constexpr double kDailyLimit = 0.10;  // Shanghai and Shenzhen: from the close
constexpr double kOddLotDeviation = 0.20;

std::optional<Refusal> numbered(const char* errNo, const QString& description = {}) {
  return Refusal{.errNo = QLatin1StringView(errNo), .description = description};
}
std::optional<Refusal> coded(const char* code) { return Refusal{.code = QLatin1StringView(code)}; }

bool needsPrice(const Order& order) {
  static const QStringList without{u"AO"_s, u"MO"_s, u"SMO"_s, u"MIDPX"_s};
  return !without.contains(order.type);
}

// The shares that no order has claimed.
double freeShares(const Order& order) {
  const auto held = order.account->holdings.find({order.instrument->exchange, order.instrument->symbol});
  return held == order.account->holdings.end() ? 0 : exactShares(held->second.ledger - held->second.held);
}

std::optional<Refusal> refusePrice(const Order& order, Price price) {
  const Instrument& instrument = *order.instrument;
  if (!needsPrice(order)) return {};
  if (!instrument.ticks->isValid(price)) return numbered("50365", u"Price not on spread"_s);
  const double distance = std::abs(double(price) / double(instrument.close) - 1);
  if (instrument.isMainland() && distance > kDailyLimit) return numbered("50365");
  // The price of a waiting order is for the market at its trigger, so it may be far from the present one.
  if (instrument.exchange != u"HKG" || order.has(Order::Kind, 'S') || order.waitsForTrigger()) return {};
  const Quote& quote = instrument.quote;
  const bool isTooFar = order.isBuy ? price > instrument.ticks->up(quote.ask, kFarthestSteps)
                                    : price < instrument.ticks->down(quote.bid, kFarthestSteps);
  return isTooFar ? numbered("50365") : std::nullopt;
}

std::optional<Refusal> refuseQuantity(const Order& order) {
  const Instrument& instrument = *order.instrument;
  if (order.quantity <= 0) return numbered("50538");
  if (order.has(Order::Fractional)) return instrument.isFractional ? std::nullopt : numbered("50538");
  const double odd = std::fmod(order.quantity, instrument.lotSize);
  if (odd == 0) return {};
  if (instrument.isMainland()) return order.isBuy ? numbered("50542") : std::nullopt;
  if (order.quantity > instrument.lotSize) return numbered("50360");
  const double deviation = std::abs(double(order.price) / double(instrument.quote.last) - 1);
  return deviation > kOddLotDeviation ? numbered("50326") : std::nullopt;
}

std::optional<Refusal> refuseAccount(const Order& order) {
  const Account& account = *order.account;
  if (account.status == u"4") return coded("DORMANT");
  if (order.instrument->exchange == u"HKG" && account.bcan.isEmpty()) return coded("NOBCAN");
  if (account.isGlobal != order.instrument->isAmerican()) return numbered("50108");
  if (!order.isBuy) return order.quantity > freeShares(order) ? coded("SSELL") : std::nullopt;
  const Product* product = findProduct(order.instrument->type);
  return product && account.restriction.mid(product->position, 1) != u"Y" ? coded(product->refusal) : std::nullopt;
}

bool hasPriceCondition(const Order& order) {
  return order.has(Order::TriggerCondition, '1') || order.has(Order::TriggerCondition, '2');
}

// `trigger` is a price of the watched instrument, or the level of an index.
std::optional<Refusal> refuseTrigger(PracticeMarket& market, const Order& order, Price trigger) {
  const Instrument* watched = order.instrument;
  if (!order.triggerSymbol.isEmpty()) {
    if (market.prices.index(order.triggerSymbol))
      return trigger > 0 ? std::nullopt : numbered("50365", u"No level to wait for"_s);
    watched = market.instruments.find(order.instrument->exchange, order.triggerSymbol);
    if (!watched) return numbered("50209");
  }
  return watched->ticks->isValid(trigger) ? std::nullopt : numbered("50365", u"Trigger price not on spread"_s);
}

std::optional<Refusal> refuseOtherLeg(const Order& order, Price price, Price trigger) {
  if (price <= 0 || trigger <= 0) return numbered("50561");
  if (!order.instrument->ticks->isValid(price)) return numbered("50562");
  return order.instrument->ticks->isValid(trigger) ? std::nullopt : numbered("50563");
}

// Checks only the conditions that the request changes.
std::optional<Refusal> refuseNewConditions(PracticeMarket& market, const Order& order, const WantedChange& wanted) {
  if (const Price trigger = wanted.triggerPrice.value_or(order.triggerPrice); trigger != order.triggerPrice) {
    if (!order.waitsForTrigger()) return numbered("50565");
    if (auto refusal = refuseTrigger(market, order, trigger)) return refusal;
  }
  const Price other = wanted.otherPrice.value_or(order.otherPrice);
  const Price otherTrigger = wanted.otherTrigger.value_or(order.otherTrigger);
  if (other == order.otherPrice && otherTrigger == order.otherTrigger) return {};
  if (!order.has(Order::OneCancelsOther, 'S') || order.has(Order::OtherTriggered)) return numbered("50566");
  return refuseOtherLeg(order, other, otherTrigger);
}

// Refuses a change that needs more money or shares than the account has.
std::optional<Refusal> refuseGrowth(PracticeMarket& market, const Order& order, const WantedChange& wanted) {
  if (!order.isBuy) {
    const double most = order.quantity + std::max(0.0, freeShares(order));
    if (wanted.quantity <= most) return {};
    return numbered("50321", u"Order quantity %1 exceeds the holding of %2"_s.arg(fixedText(wanted.quantity, 0),
                                                                                  fixedText(most, 0)));
  }
  Order changed = order;
  changed.quantity = wanted.quantity;
  changed.price = wanted.price;
  const double missing = changed.claim() > order.claim() ? missingMoney(market, changed) : 0;
  if (missing <= 0) return {};
  return numbered("50331",
                  u"Buying power short by %1 %2"_s.arg(order.account->baseCurrency(), FormatNumber(missing, 2, true)));
}

// Which types of order the exchange takes stands in `data/order-types.tsv`.
std::optional<Refusal> refuseAmericanTerms(const Order& order) {
  const Instrument& instrument = *order.instrument;
  const auto& types = DataTable::get("order-types").rows();
  const auto type = std::ranges::find_if(types, [&](const DataRow& row) {
    return row.text("Exchange") == instrument.exchange && row.text("OrdType") == order.type;
  });
  if (type == types.end()) return numbered("50349", u"No such order type at this exchange"_s);
  if (instrument.isOption() && type->is("DisableOnOptions", "Y"_L1)) return numbered("50348");
  if (!order.isForAllSessions()) return {};
  if (order.has(Order::AllOrNone)) return numbered("50351");
  return instrument.isOtc || instrument.isOption() || order.isStop() ? numbered("51313") : std::nullopt;
}

const DataRow* greyBrokerOf(const Order& order) {
  return order.has(Order::Kind, 'G') ? DataTable::get("grey-brokers").find("GMBrk", order.greyBroker) : nullptr;
}

bool greyBrokerForbids(const Order& order, const char* permission) {
  const DataRow* broker = greyBrokerOf(order);
  return broker && !broker->is(permission, "Y"_L1);
}

// The brokerage's own broker serves only some accounts, and the clients of some account executives.
std::optional<Refusal> refuseGreyBroker(const Order& order) {
  if (!order.has(Order::Kind, 'G')) return {};
  const DataRow* broker = greyBrokerOf(order);
  if (!broker) return numbered("50372");
  const auto admits = [&order](const DataRow& row) {
    return row.text("GMBrk") == order.greyBroker &&
           row.text("Code") == (row.is("Type", "0"_L1) ? order.account->id : order.account->handlingAe);
  };
  if (!broker->is("InternalUse", "Y"_L1) || std::ranges::any_of(DataTable::get("grey-authorized").rows(), admits))
    return {};
  return numbered("50378");
}

std::optional<Refusal> refuseTerms(PracticeMarket& market, const Order& order) {
  const Instrument& instrument = *order.instrument;
  if (order.timeInForce == u"GT") {
    if (instrument.isMainland()) return numbered("51127");
    const QDate expiry = QDate::fromString(order.expiry.left(8), u"yyyyMMdd"_s);
    if (!expiry.isValid() || expiry < market.tradeDateOf(instrument.exchange)) return numbered("50325");
  }
  if (instrument.isMainland() && order.type != u"EL") return numbered("50348");
  if (instrument.exchange == u"HKG" && order.type == u"MO" && order.waitsForTrigger() && !order.isTimed()) {
    return numbered("50347");
  }
  if (hasPriceCondition(order)) {
    if (auto refusal = refuseTrigger(market, order, order.triggerPrice)) return refusal;
  }
  if (order.has(Order::OneCancelsOther, 'S')) {
    if (auto refusal = refuseOtherLeg(order, order.otherPrice, order.otherTrigger)) return refusal;
  }
  return instrument.isAmerican() ? refuseAmericanTerms(order) : std::nullopt;
}

}  // namespace

double missingMoney(PracticeMarket& market, const Order& order) {
  if (!order.isBuy) return 0;
  const Instrument& instrument = *order.instrument;
  const Price price = needsPrice(order) ? order.price : instrument.quote.ask;
  const double cost = order.cashAmount > 0 ? order.cashAmount : (order.quantity - order.filled) * toDouble(price);
  const double fees = totalOf(feesOf(*order.account, instrument, true, order.quantity, cost));
  // The money that is held for this order can be used for it.
  const Order* known = market.orders.find(order.number);
  const double kept = known ? known->claim() : 0;
  const double needed = exchanged(cost + fees - kept, instrument.currency, order.account->baseCurrency());
  return std::max(0.0, needed - Valuation(*order.account, market.instruments).buyingPower);
}

double affordableShares(PracticeMarket& market, const Account& account, const Instrument& instrument, double price,
                        double ratio) {
  const double power =
      exchanged(Valuation(account, market.instruments).buyingPower, account.baseCurrency(), instrument.currency) *
      ratio;
  const double lot = instrument.lotSize;
  const auto isAffordable = [&](double shares) {
    return shares * price + totalOf(feesOf(account, instrument, true, shares, shares * price)) <= power;
  };
  // By bisection: at a very low price, counting lot by lot would take hours.
  constexpr double kMostLots = 1e12;
  double lots = 0, tooMany = price > 0 ? std::min(std::floor(power / price / lot) + 1, kMostLots) : 0;
  while (tooMany - lots > 1) {
    const double middle = std::floor((lots + tooMany) / 2);
    (isAffordable(middle * lot) ? lots : tooMany) = middle;
  }
  return lots * lot;
}

void reduceToPossible(PracticeMarket& market, Order& order) {
  constexpr int kBuyFlag = 16, kSellFlag = 17;
  const Account& account = *order.account;
  const Instrument& instrument = *order.instrument;
  if (account.statusFlag.mid(order.isBuy ? kBuyFlag : kSellFlag, 1) != u"Y") return;
  const Price price = needsPrice(order) ? order.price : instrument.quote.ask;
  const double possible = order.isBuy ? affordableShares(market, account, instrument, toDouble(price))
                                      : std::floor(freeShares(order) / instrument.lotSize) * instrument.lotSize;
  if (possible > 0) order.quantity = std::min(order.quantity, possible);
}

std::optional<Refusal> refuseOrder(PracticeMarket& market, const Order& order) {
  const Instrument& instrument = *order.instrument;
  if (market.session() == PracticeMarket::Session::Closed) return numbered("50324");
  if (market.session() == PracticeMarket::Session::PreClosed) return numbered("50320");
  if (instrument.isSuspended) return numbered("50202");
  if (market.hasRunOut(instrument)) return numbered("50209");
  if (instrument.isGrey != order.has(Order::Kind, 'G')) return numbered(instrument.isGrey ? "50210" : "50374");
  if (auto refusal = refuseGreyBroker(order)) return refusal;
  if (auto refusal = refuseTerms(market, order)) return refusal;
  if (auto refusal = refuseQuantity(order)) return refusal;
  if (auto refusal = refusePrice(order, order.price)) return refusal;
  return refuseAccount(order);
}

std::optional<Refusal> refuseChange(PracticeMarket& market, const Order& order, const WantedChange& wanted) {
  if (!order.isWorking() || order.pending) return numbered("50304");
  if (order.instrument->isMainland()) return numbered("50335");
  if (order.has(Order::Kind, 'S') || order.has(Order::Fractional)) return numbered("50361");
  if (greyBrokerForbids(order, "AllowClientModify")) return numbered("50376");
  if (wanted.quantity <= 0 || wanted.quantity < order.filled ||
      std::fmod(wanted.quantity, order.instrument->lotSize) != 0) {
    return numbered("50538");
  }
  if (wanted.quantity > order.quantity && market.setting("HV_AllowIncrementQty") != u"Y") return numbered("50317");
  if (wanted.price != order.price) {
    if (auto refusal = refusePrice(order, wanted.price)) return refusal;
  }
  if (auto refusal = refuseNewConditions(market, order, wanted)) return refusal;
  return refuseGrowth(market, order, wanted);
}

std::optional<Refusal> refuseCancel(const Order& order) {
  if (!order.isWorking() || order.pending == Order::Cancelling) {
    return numbered("50304", u"Order %1 has ended"_s.arg(order.number));
  }
  return greyBrokerForbids(order, "AllowClientCancel") ? numbered("50375") : std::nullopt;
}
