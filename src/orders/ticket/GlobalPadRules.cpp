#include "orders/ticket/GlobalPadRules.h"

#include "core/Format.h"
#include "model/LotMath.h"
#include "model/records/CSymbol.h"
#include "orders/ticket/OrderChecks.h"
#include "resources/Text.h"

using namespace checks;

namespace {

// Outside the normal hours a single small trade can set off the second leg.
bool thinTradingAccepted(Submission& s) {
  return s.order.session == u"N" || s.dialogs.askAfterWarning({Text::OcoAllSessionWarning});
}

bool isWrittenAsSomething(double number, int decimals) {
  return RoundToDecimals(number, decimals) > 0 && number <= kLargestQuantity;
}

bool amountOrFractionGiven(Submission& s) {
  if (s.order.side == BuySide)
    return isWrittenAsSomething(s.order.amount, kAmountDecimals) || s.refuse(Text::FillInAmount, PadField::Quantity);
  return isWrittenAsSomething(s.order.quantity, kFractionDecimals) ||
         s.refuse(Text::FillInQuantity, PadField::Quantity);
}

bool fractionsAllowed(Submission& s) {
  return s.order.symbol->IsFractionalShare || s.refuse(Text::FractionalNotAllowed, PadField::Symbol);
}

constexpr SubmitRules::Check kGlobalAutoChecks[] = {
    symbolGiven,    symbolShown,   orderTypeGiven, priceGiven,    quantityGiven, wholeLotsUnlessRestSold,
    riskUnderstood, optionAllowed, sessionAllowed, expiryAllowed, spreadsGiven,  loopCountAllowed};

constexpr SubmitRules::Check kGlobalOcoChecks[] = {
    symbolGiven,       symbolLoaded,   symbolUnchanged,  optionAllowed,   thinTradingAccepted, sessionAllowed,
    sideGiven,         orderTypeGiven, priceGiven,       ocoTriggerGiven, ocoPriceGiven,       quantityGiven,
    ocoConditionGiven, priceOnTick,    ocoTriggerOnTick, ocoPriceOnTick,  riskUnderstood,      expiryAllowed};

constexpr SubmitRules::Check kFractionalChecks[] = {symbolGiven,      symbolLoaded,          orderTypeGiven,
                                                    priceGiven,       amountOrFractionGiven, symbolUnchanged,
                                                    fractionsAllowed, riskUnderstood,        optionAllowed};

}  // namespace

const SubmitRules kGlobalAutoPadRules{kGlobalAutoChecks, SubmitRules::FastTrader::Told, BuildAutoAlgoOrderRequestRecord,
                                      OrderCreator::Form::AutoAlgo};
const SubmitRules kGlobalOcoPadRules{kGlobalOcoChecks, SubmitRules::FastTrader::Told, BuildOcoOrderRecord,
                                     OrderCreator::Form::Oco};
const SubmitRules kFractionalPadRules{kFractionalChecks, SubmitRules::FastTrader::Told,
                                      BuildFractionalOrderRequestRecord, OrderCreator::Form::Fractional};
