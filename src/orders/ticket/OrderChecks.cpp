#include "orders/ticket/OrderChecks.h"

#include "model/InstrumentKey.h"
#include "model/LotMath.h"
#include "model/MarketTime.h"
#include "model/records/AccountRecords.h"
#include "model/records/CSymbol.h"
#include "model/storages/CMainStorage.h"
#include "orders/ticket/OrderTypes.h"
#include "orders/ticket/ProductRisk.h"
#include "platform/Clock.h"
#include "resources/Text.h"

namespace {

constexpr double kSmallestPrice = 0.00001;

// Less than one share would be sent as none.
bool isQuantity(double quantity) { return quantity >= 1 && quantity <= kLargestQuantity; }

bool needsPrice(const OrderDraft& order) { return needsPrice(order.orderType, order.exchangeText); }

bool isBelowTable(const OrderDraft& order) { return order.symbol->GetMinPrice() > order.price; }

// An order without a limit takes any price.
bool isPriceValid(const OrderDraft& order) { return !needsPrice(order) || order.symbol->IsOnTick(order.price); }

// By the market's clock. In the evening an order may be for the next day already.
bool hasSendTimePassed(const OrderDraft& order) {
  const QDateTime now = platform::hongKongNow();
  return orderDayOf(order.exchangeText) == now.date() && order.time <= now.time();
}

}  // namespace

namespace checks {

bool symbolGiven(Submission& s) {
  return !s.order.symbolText.isEmpty() || s.refuse(Text::FillInSymbol, PadField::Symbol);
}

bool symbolShown(Submission& s) {
  if (s.order.awaits.symbol) return s.wait(Text::SymbolAwaited);
  const CSymbol* symbol = s.order.symbol;
  return (symbol && symbol->Symbol == s.order.symbolText && symbol->Exchange == s.order.exchangeText) ||
         s.refuse(Text::InvalidSymbol, PadField::Symbol);
}

bool symbolLoaded(Submission& s) {
  if (s.order.awaits.symbol) return s.wait(Text::SymbolAwaited);
  return s.order.symbol || s.refuse(Text::InvalidSymbol, PadField::Symbol);
}

bool symbolUnchanged(Submission& s) {
  return InstrumentKey::of(*s.order.symbol) == InstrumentKey{s.order.symbolText, s.order.exchangeText};
}

bool orderTypeGiven(Submission& s) {
  if (!s.order.orderType.isEmpty()) return true;
  const bool areOffered = theModel().AllLoaded;
  return areOffered ? s.refuse(Text::ChooseOrderType, PadField::OrderType) : s.wait(Text::DataAwaited);
}

bool sideGiven(Submission& s) { return s.order.sideChosen || s.refuse(Text::FillInSide, PadField::Side); }

bool priceGiven(Submission& s) {
  if (!needsPrice(s.order)) return true;
  if (s.order.awaits.price) return s.wait(Text::PriceAwaited);
  return s.order.price >= kSmallestPrice || s.refuse(Text::FillInPrice, PadField::Price);
}

bool ocoTriggerGiven(Submission& s) {
  return s.order.ocoTriggerPrice >= kSmallestPrice || s.refuse(Text::FillInTriggerPrice, PadField::TriggerPrice);
}

bool ocoPriceGiven(Submission& s) {
  return !needsPrice(s.order) || s.order.ocoPrice >= kSmallestPrice ||
         s.refuse(Text::FillInNewOrderPrice, PadField::OcoPrice);
}

bool ocoOnlyPriceGiven(Submission& s) {
  return s.order.ocoPrice >= kSmallestPrice || s.refuse(Text::FillInTriggerPrice, PadField::OcoPrice);
}

bool stopPriceGiven(Submission& s) {
  return !isStopOrder(s.order.orderType) || s.order.stopPrice >= kSmallestPrice ||
         s.refuse(Text::FillInStopPrice, PadField::StopPrice);
}

bool expiryAllowed(Submission& s) {
  return s.order.timeInForce != u"GT" || s.order.expiry.isValid() ||
         s.refuse(Text::InvalidDateRange, PadField::Expiry, {});
}

bool quantityGiven(Submission& s) {
  if (s.order.awaits.share > 0) return s.wait(Text::QuantityAwaited);
  return isQuantity(s.order.quantity) || s.refuse(Text::FillInQuantity, PadField::Quantity);
}

bool priceOnTick(Submission& s) {
  if (isPriceValid(s.order)) return true;
  const bool isLoading = !s.order.symbol->HasTicks() && !theModel().AllLoaded;
  if (isLoading) return s.wait(Text::DataAwaited);  // after a new connection, every price would seem wrong
  return s.refuse(Text::PriceNotOnSpread, PadField::Price);
}

bool priceOnTickUnlessAllowed(Submission& s) {
  return (isBelowTable(s.order) && s.trader.mayTradeBelowTable) || priceOnTick(s);
}

bool priceOnTickUnlessAllowedOrExpert(Submission& s) {
  return (isBelowTable(s.order) && s.trader.skill.level == 2) || priceOnTickUnlessAllowed(s);
}

bool ocoPriceOnTick(Submission& s) {
  return !needsPrice(s.order) || s.order.symbol->IsOnTick(s.order.ocoPrice) ||
         s.refuse(Text::PriceNotOnSpread, PadField::OcoPrice);
}

bool wholeLots(Submission& s) {
  return isWholeLots(s.order.quantity, s.order.symbol->LotSize) || s.refuse(kOddLotNotSupported, PadField::Quantity);
}

bool multipleOfLot(Submission& s) {
  return isWholeLots(s.order.quantity, s.order.symbol->LotSize) || s.refuse(Text::NotWholeLots, PadField::Quantity);
}

bool wholeLotsOrAsked(Submission& s) {
  OrderDraft& order = s.order;
  const int lotSize = order.symbol->LotSize;
  if (isWholeLots(order.quantity, lotSize)) return true;
  if (s.trader.correctsLots) {
    order.quantity = downToWholeLots(order.quantity, lotSize);
    s.dialogs.setNumber(PadField::Quantity, order.quantity);
    return quantityGiven(s);
  }
  if (isMainland(order.symbol->Exchange)) return true;
  const bool special = !order.symbol->IsOnTick(order.price) && isBelowTable(order);
  if (order.quantity > lotSize && !special) return s.refuse(Text::NotWholeLots, PadField::Quantity);
  s.oddLotConfirmed = s.dialogs.askOddLot(special ? Text::ConfirmSpecialLot : Text::ConfirmOddLot, order);
  if (!s.oddLotConfirmed) s.dialogs.focus(PadField::Quantity);
  return s.oddLotConfirmed;
}

bool wholeLotsUnlessRestSold(Submission& s) {
  const OrderDraft& order = s.order;
  const int lotSize = order.symbol->LotSize;
  if (lotSize < 1) return s.refuse(Text::InvalidSymbol, PadField::Symbol);
  if (isWholeLots(order.quantity, lotSize)) return true;
  if (order.side == BuySide) return s.refuse(Text::CannotBuyOddLot, PadField::Quantity);
  if (isMainland(order.symbol->Exchange)) return true;
  if (order.quantity > lotSize) return s.refuse(Text::NotWholeLots, PadField::Quantity);
  if (s.dialogs.askOddLot(Text::ConfirmSellOddLot, order)) return true;
  s.dialogs.focus(PadField::Quantity);
  return false;
}

// Without the consent, the order is not sent, whatever the user answers: they place it again once they have consented.
bool riskUnderstood(Submission& s) {
  if (s.order.side != BuySide || !s.order.account || HasProductRiskConsent(*s.order.symbol, *s.order.account))
    return true;
  const RiskProduct& risk = *findRiskProduct(s.order.symbol->InstrumentType);
  if (!s.dialogs.askToLearnRisk(risk)) {
    s.dialogs.focus(PadField::Symbol);
  } else if (s.trader.sharesAccount) {
    s.dialogs.alert(Text::NotForSharedAccounts);
  } else if (!s.dialogs.showRiskTerms(risk)) {
    s.dialogs.focus(PadField::Symbol);
  } else {
    s.dialogs.runRiskQuiz(s.order.symbol->InstrumentType);
  }
  return false;
}

bool triggerSymbolKnown(Submission& s) {
  const OrderDraft& order = s.order;
  if (order.target != TriggerTarget::OtherSymbol) return true;
  if (order.awaits.triggerSymbol) return s.wait(Text::TriggerSymbolAwaited);
  const bool known = order.triggerSymbol && !order.triggerSymbolText.isEmpty() &&
                     order.triggerSymbol->Symbol == order.triggerSymbolText &&
                     order.triggerSymbolText != order.symbolText;
  return known || s.refuse(Text::InvalidTriggerSymbol, PadField::TriggerSymbol, {});
}

// Without its price, a condition holds at once, or never.
bool triggerPriceOnTick(Submission& s) {
  const OrderDraft& order = s.order;
  if (order.condition == TriggerCondition::None) return true;
  if (order.target == TriggerTarget::Index)
    return order.indexLevel > 0 || s.refuse(Text::FillInTriggerIndex, PadField::IndexLevel, PadField::IndexLevel);
  const CSymbol* watched = order.target == TriggerTarget::OtherSymbol ? order.triggerSymbol : order.symbol;
  const int fault = order.triggerPrice <= 0                  ? Text::FillInTriggerPrice
                    : !watched->IsOnTick(order.triggerPrice) ? Text::TriggerNotOnSpread
                                                             : 0;
  return !fault || s.refuse(fault, PadField::TriggerPrice, PadField::TriggerPrice);
}

bool ocoTriggerOnTick(Submission& s) {
  return s.order.symbol->IsOnTick(s.order.ocoTriggerPrice) ||
         s.refuse(Text::TriggerNotOnSpread, PadField::TriggerPrice, {});
}

bool conditionForTarget(Submission& s) {
  return s.order.target == TriggerTarget::SameSymbol || s.order.condition != TriggerCondition::None ||
         s.refuse(Text::CannotSendNow, PadField::TriggerCondition, {});
}

// The condition follows the side, so it is the side that the user has to choose.
bool ocoConditionGiven(Submission& s) {
  return s.order.ocoCondition != TriggerCondition::None || s.refuse(Text::FillInSide, PadField::Side);
}

bool sendTimeConfirmed(Submission& s) {
  const OrderDraft& order = s.order;
  if (order.sendTime == SendTime::AtTime) {
    const bool waitsForMore = order.held || order.condition != TriggerCondition::None;
    QList<int> warning{Text::CheckScheduledTime};
    if (!waitsForMore && hasSendTimePassed(order)) warning << Text::SendTimeHasPassed;
    return s.dialogs.askAfterWarning(warning);
  }
  if (order.sendTime != SendTime::Iceberg) return true;
  return (isQuantity(order.eachQuantity) && order.eachQuantity <= order.quantity) ||
         s.refuse(Text::FillInQuantity, PadField::EachQuantity, {});
}

bool greyBrokerGiven(Submission& s) {
  if (s.order.greyBroker.isEmpty()) s.dialogs.focus(PadField::GreyBroker);
  return !s.order.greyBroker.isEmpty();
}

bool lotsCorrected(Submission& s) {
  OrderDraft& order = s.order;
  if (!s.trader.correctsLots || isWholeLots(order.quantity, order.symbol->LotSize)) return true;
  order.quantity = downToWholeLots(order.quantity, order.symbol->LotSize);
  s.dialogs.setNumber(PadField::Quantity, order.quantity);
  if (order.quantity == 0 && order.side == BuySide) return s.refuse(Text::CannotBuyOddLot, PadField::Quantity);
  return quantityGiven(s);
}

bool optionAllowed(Submission& s) {
  const OrderDraft& order = s.order;
  if (order.symbol->SecurityType != u"OPT") return true;
  if (order.side == BuySide && order.account && !order.account->IsOptionFlagSet())
    return s.refuse(Text::OptionsNotAllowed, PadField::Symbol);
  if (order.orderType == u"MO") return s.refuse(Text::NoOptionsMarketOrder, PadField::OrderType);
  if (order.orderType == u"SMO") return s.refuse(Text::NoOptionsStopMarketOrder, PadField::OrderType);
  return order.orderType != u"SLO" || s.refuse(Text::NoOptionsStopLimitOrder, PadField::OrderType);
}

bool sessionAllowed(Submission& s) {
  const OrderDraft& order = s.order;
  if (order.session == u"N") return true;
  if (order.symbol->IsOTC) return s.refuse(Text::NoOtcInAllSession, PadField::Session);
  if (order.symbol->SecurityType == u"OPT") return s.refuse(Text::NoOptionsInAllSession, PadField::Session);
  if (order.allOrNothing) return s.refuse(Text::NoAllOrNoneInAllSession, PadField::Session);
  return !isStopOrder(order.orderType) || s.refuse(Text::NoStopInAllSession, PadField::Session);
}

// The order that follows needs its spread; in a loop, so does the one after that.
bool spreadsGiven(Submission& s) {
  const AlgoTerms& algo = s.order.algo;
  if ((s.order.side == BuySide || algo.loop) && algo.sellSpread <= 0)
    return s.refuse(Text::SellSpreadIsZero, PadField::SellSpread, {});
  if ((s.order.side == SellSide || algo.loop) && algo.buySpread <= 0)
    return s.refuse(Text::BuySpreadIsZero, PadField::BuySpread, {});
  return true;
}

bool loopCountAllowed(Submission& s) {
  const AlgoTerms& algo = s.order.algo;
  if (!algo.loop) return true;
  if (algo.loopCount < AlgoTerms::kFewestLoops) return s.refuse(Text::TooFewLoops, PadField::LoopCount, {});
  return algo.loopCount <= AlgoTerms::kMostLoops || s.refuse(Text::TooManyLoops, PadField::LoopCount, {});
}

bool spreadsAllowed(Submission& s) {
  const AlgoTerms& algo = s.order.algo;
  if (algo.sellSpread > AlgoTerms::kWidestSpread) return s.refuse(Text::SellSpreadTooLarge, PadField::SellSpread, {});
  return algo.buySpread <= AlgoTerms::kWidestSpread || s.refuse(Text::BuySpreadTooLarge, PadField::BuySpread, {});
}

}  // namespace checks
