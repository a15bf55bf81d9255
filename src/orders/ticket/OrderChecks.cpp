#include "orders/ticket/OrderChecks.h"

#include "model/InstrumentKey.h"
#include "model/LotMath.h"
#include "model/records/AccountRecords.h"
#include "model/records/CSymbol.h"
#include "orders/ticket/ProductRisk.h"
#include "resources/Text.h"

namespace {

constexpr double kSmallestPrice = 0.00001;

using enum PadDialogs::Mark;

// Less than one share would be sent as none.
bool isQuantity(double quantity) { return quantity >= 1 && quantity <= kLargestQuantity; }

bool isBelowTable(const OrderDraft& order) { return order.symbol->GetMinPrice() > order.price; }

// An order without a limit takes any price.
bool isPriceValid(const OrderDraft& order) { return !order.needsPrice() || order.symbol->IsOnTick(order.price); }

}  // namespace

namespace checks {

bool symbolGiven(Submission& s) {
  return !s.order.symbolText.isEmpty() || s.refuse(Text::FillInSymbol, PadField::Symbol);
}

bool symbolShown(Submission& s) {
  const CSymbol* symbol = s.order.symbol;
  return (symbol && symbol->Symbol == s.order.symbolText && symbol->Exchange == s.order.exchangeText) ||
         s.refuse(Text::InvalidSymbol, PadField::Symbol, Select);
}

bool symbolLoaded(Submission& s) { return s.order.symbol || s.refuse(Text::InvalidSymbol, PadField::Symbol, Select); }

bool symbolUnchanged(Submission& s) { return s.order.symbol->Symbol == s.order.symbolText; }

bool orderTypeGiven(Submission& s) {
  return !s.order.orderType.isEmpty() || s.refuse(Text::ChooseOrderType, PadField::OrderType);
}

bool sideGiven(Submission& s) { return s.order.sideChosen || s.refuse(Text::FillInSide, PadField::Side); }

bool priceGiven(Submission& s) {
  return !s.order.needsPrice() || s.order.price >= kSmallestPrice || s.refuse(Text::FillInPrice, PadField::Price);
}

bool ocoPriceGiven(Submission& s) {
  return !s.order.needsPrice() || s.order.ocoPrice >= kSmallestPrice || s.refuse(Text::FillInPrice, PadField::OcoPrice);
}

bool quantityGiven(Submission& s) {
  return isQuantity(s.order.quantity) || s.refuse(Text::FillInQuantity, PadField::Quantity);
}

bool priceOnTick(Submission& s) { return isPriceValid(s.order) || s.refuse(Text::PriceNotOnSpread, PadField::Price); }

bool priceOnTickUnlessAllowed(Submission& s) {
  return (isBelowTable(s.order) && s.trader.mayTradeBelowTable) || priceOnTick(s);
}

bool priceOnTickUnlessAllowedOrExpert(Submission& s) {
  return (isBelowTable(s.order) && s.trader.skill.level == 2) || priceOnTickUnlessAllowed(s);
}

bool ocoPriceOnTick(Submission& s) {
  return !s.order.needsPrice() || s.order.symbol->IsOnTick(s.order.ocoPrice) ||
         s.refuse(Text::PriceNotOnSpread, PadField::OcoPrice);
}

bool wholeLots(Submission& s) {
  return isWholeLots(s.order.quantity, s.order.symbol->LotSize) ||
         s.refuse(kOddLotNotSupported, PadField::Quantity, Select);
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
  if (order.quantity > lotSize && !special) return s.refuse(Text::NotWholeLots, PadField::Quantity, Select);
  s.oddLotConfirmed = s.dialogs.askOddLot(special ? Text::ConfirmSpecialLot : Text::ConfirmOddLot);
  if (!s.oddLotConfirmed) s.dialogs.focus(PadField::Quantity, Select);
  return s.oddLotConfirmed;
}

// Whatever the user answers, the order waits: he places it again once the account has the consent.
bool riskUnderstood(Submission& s) {
  if (s.order.side != BuySide || !s.order.account || HasProductRiskConsent(*s.order.symbol, *s.order.account))
    return true;
  const RiskProduct& risk = *findRiskProduct(s.order.symbol->InstrumentType);
  if (!s.dialogs.askToLearnRisk(risk)) {
    s.dialogs.focus(PadField::Symbol, Select);
  } else if (s.trader.sharesAccount) {
    s.dialogs.alert(Text::NotForSharedAccounts);
  } else if (!s.dialogs.showRiskTerms(risk)) {
    s.dialogs.focus(PadField::Symbol, Select);
  } else {
    s.dialogs.runRiskQuiz(s.order.symbol->InstrumentType);
  }
  return false;
}

bool triggerSymbolKnown(Submission& s) {
  const OrderDraft& order = s.order;
  if (order.target != TriggerTarget::OtherSymbol) return true;
  const bool known = order.triggerSymbol && !order.triggerSymbolText.isEmpty() &&
                     order.triggerSymbol->Symbol == order.triggerSymbolText &&
                     order.triggerSymbolText != order.symbolText;
  return known || s.refuse(Text::InvalidTriggerSymbol, PadField::TriggerSymbol, Select, {});
}

bool triggerPriceOnTick(Submission& s) {
  return s.order.target != TriggerTarget::OtherSymbol || s.order.triggerSymbol->IsOnTick(s.order.triggerPrice) ||
         s.refuse(Text::TriggerNotOnSpread, PadField::TriggerPrice, Keep, PadField::TriggerPrice);
}

bool conditionForTarget(Submission& s) {
  return s.order.target == TriggerTarget::SameSymbol || s.order.condition != TriggerCondition::None ||
         s.refuse(Text::CannotSendNow, PadField::TriggerCondition, Keep, {});
}

// The condition follows the side, so it is the side that the user has to choose.
bool ocoConditionGiven(Submission& s) {
  return s.order.ocoCondition != TriggerCondition::None || s.refuse(Text::FillInSide, PadField::Side);
}

bool sendTimeConfirmed(Submission& s) {
  const OrderDraft& order = s.order;
  if (order.sendTime == SendTime::AtTime) return s.dialogs.askTimedOrder();
  if (order.sendTime != SendTime::Iceberg) return true;
  return (isQuantity(order.eachQuantity) && order.eachQuantity <= order.quantity) ||
         s.refuse(Text::FillInQuantity, PadField::EachQuantity, Keep, {});
}

}  // namespace checks
