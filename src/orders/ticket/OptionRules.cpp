#include "orders/ticket/OptionRules.h"

#include "core/Format.h"
#include "model/storages/CMainStorage.h"
#include "orders/ticket/OrderChecks.h"
#include "resources/Text.h"

namespace {

bool choiceGiven(Submission& s, const QString& choice, int request, PadField list) {
  if (!choice.isEmpty()) return true;
  return s.order.awaits.symbol ? s.wait(Text::SymbolAwaited) : s.refuse(request, list);
}

bool maturityGiven(Submission& s) {
  return choiceGiven(s, s.order.maturity, Text::FillInMaturityDate, PadField::Maturity);
}
bool putOrCallGiven(Submission& s) {
  return choiceGiven(s, s.order.putOrCall, Text::FillInCallPut, PadField::PutOrCall);
}
bool strikeGiven(Submission& s) { return choiceGiven(s, s.order.strike, Text::FillInStrikePrice, PadField::Strike); }

bool underlyingKnown(Submission& s) {
  return !s.order.isUnderlyingUnknown || s.refuse(Text::InvalidSymbol, PadField::Symbol);
}

// True while the typed underlying is still that of the contract.
bool underlyingUnchanged(Submission& s) {
  return s.order.symbol->ISIN == s.order.symbolText || s.refuse(Text::InvalidSymbol, PadField::Symbol);
}

bool boughtWithLimit(Submission& s) {
  const COrderType* type = theModel().system.GetOrderType(s.order.orderType, s.order.exchangeText);
  return s.order.side != BuySide || (type && type->IsPriceRequired) ||
         s.refuse(Text::CannotBuyMarketOrder, PadField::OrderType);
}

constexpr SubmitRules::Check kOptionsChecks[] = {checks::symbolGiven,
                                                 underlyingKnown,
                                                 maturityGiven,
                                                 putOrCallGiven,
                                                 strikeGiven,
                                                 checks::symbolLoaded,
                                                 checks::sideGiven,
                                                 checks::orderTypeGiven,
                                                 checks::priceGiven,
                                                 checks::stopPriceGiven,
                                                 checks::quantityGiven,
                                                 underlyingUnchanged,
                                                 checks::wholeLotsUnlessRestSold,
                                                 boughtWithLimit,
                                                 checks::riskUnderstood,
                                                 checks::expiryAllowed};

constexpr SubmitRules::Check kSimpleOptionsChecks[] = {
    checks::symbolGiven,    underlyingKnown,       maturityGiven,
    putOrCallGiven,         strikeGiven,           checks::symbolLoaded,
    checks::orderTypeGiven, checks::priceGiven,    checks::stopPriceGiven,
    checks::quantityGiven,  underlyingUnchanged,   checks::wholeLotsUnlessRestSold,
    boughtWithLimit,        checks::riskUnderstood};

}  // namespace

const SubmitRules kOptionsPadRules{kOptionsChecks, SubmitRules::FastTrader::Told, BuildOptionsOrderRequestRecord,
                                   OrderCreator::Form::Options};
const SubmitRules kSimpleOptionsPadRules{kSimpleOptionsChecks, SubmitRules::FastTrader::Told,
                                         BuildOptionsOrderRequestRecord, OrderCreator::Form::Options};

OrderRequestRecord BuildOptionsOrderRequestRecord(const OrderDraft& order) {
  const CSymbol& contract = *order.symbol;
  OrderRequestRecord record = BuildOrderRequestRecord(order);
  record.Underlying = contract.ISIN;
  record.maturity = DateOf(contract.ExpiryDate);
  record.PutOrCall = contract.PutOrCall;
  record.strikePrice = contract.StrikePrice;
  record.OptionsName = contract.SymbolName;
  record.lotSize = contract.LotSize;
  record.closingPrice = contract.ClosingPrice;
  record.OptionsCCY = contract.Currency;
  return record;
}

bool optionOrderTypes(const COrderType& type, const OrderTypeAsker&) {
  return !type.DisableOnOptions && type.OrdType != u"MO" && type.OrdType != u"MIDPX" && type.OrdType != u"SMO";
}
