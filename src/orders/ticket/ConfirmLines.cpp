#include "orders/ticket/ConfirmLines.h"

#include "core/Format.h"
#include "model/BaseCurrency.h"
#include "model/MarketTime.h"
#include "model/ModelHost.h"
#include "model/storages/CMainStorage.h"
#include "orders/ticket/DraftRecords.h"
#include "orders/ticket/FeeEstimate.h"
#include "orders/ticket/OrderTypes.h"
#include "resources/Text.h"

namespace {

using Lines = QList<ConfirmLine>;

QString yesOrNo(bool value) { return textOf(value ? Text::Yes : Text::No); }
QString priceIn(Zone zone, double value) { return FormatNumber(value, zone.priceDecimals(), true); }
ConfirmLine plainLine(int name, const QString& value) { return {textOf(name), value}; }
ConfirmLine boldLine(int name, const QString& value, ConfirmLine::Spoken spoken = ConfirmLine::Later) {
  return {textOf(name), value, {}, true, spoken};
}
// A term that most orders don't have. Screen readers leave out the usual value.
ConfirmLine condition(int name, const QString& value, bool isGiven = true) {
  return {textOf(name), value, {}, false, isGiven ? ConfirmLine::First : ConfirmLine::Never};
}

// What stands before an amount if the account is kept in another currency: "CNY ". Else empty.
QString foreignCurrency(const OrderRequestRecord& order, const CSymbol& symbol) {
  const bool isForeign = !symbol.Currency.isEmpty() && !isBaseCurrency(symbol.Currency, order.AccountType);
  return isForeign ? symbol.Currency + u' ' : QString();
}

QString brokerName(const QString& gmBrk) {
  const CGreyMktBroker* broker = theModel().system.GetGreyMarketBroker(gmBrk);
  return broker ? broker->GetName(ModelHost::current().GetLanguage()) : textOf(Text::GreyNotAvailable);
}

QString targetName(const QString& code) {
  for (const TriggerIndex& index : kTriggerIndices)
    if (code == QLatin1String(index.code)) return textOf(index.name);
  return code;
}

ConfirmLine timeInForceLine(const OrderRequestRecord& order) {
  if (order.TimeInForce == u"GT")
    return condition(Text::TimeInForce, textOf(Text::GoodTill) + u' ' + order.expiry.toString(u"yyyy/MM/dd"));
  const bool isFillOrKill = order.TimeInForce == u"FOK";
  return condition(Text::TimeInForce, textOf(isFillOrKill ? Text::FillOrKill : Text::Today), isFillOrKill);
}

Lines autoLines(const OrderRequestRecord& order) {
  return {condition(Text::BuySpread, FormatNumberTrimmed(order.BuySpread)),
          condition(Text::SellSpread, FormatNumberTrimmed(order.SellSpread)),
          condition(Text::PartialFill, yesOrNo(order.partialFill)),
          condition(Text::Loop, order.loop ? FormatNumberTrimmed(order.MaxLoop) : yesOrNo(false))};
}

Lines triggerLines(const OrderRequestRecord& order) {
  const bool waits = order.TriggerCondition == u"1" || order.TriggerCondition == u"2";
  const int comparison = order.TriggerCondition == u"1" ? Text::SendIfAtOrAbove : Text::SendIfAtOrBelow;
  const QString trigger = textOf(comparison) + u' ' + priceIn(Zone::HongKong, order.triggerPrice);
  Lines lines;
  if (!order.TriggerSymbol.isEmpty()) lines << condition(Text::TriggerTarget, targetName(order.TriggerSymbol), waits);
  const QTime time = sendTimeOf(order);
  if (waits || !time.isValid())
    lines << condition(Text::TriggerCondition, waits ? trigger : textOf(Text::SendNow), waits);
  if (time.isValid())
    lines << boldLine(Text::TimeToSend, asHongKongTime(time.toString(u"HH:mm:ss")), ConfirmLine::First);
  return lines << timeInForceLine(order)
               << plainLine(Text::TriggerInAuctionLabel,
                            waits ? yesOrNo(order.TriggerPxSession == u"1") : textOf(Text::NotAvailable))
               << plainLine(Text::UpdateBalancesOption,
                            waits ? yesOrNo(order.checkOnTriggered) : textOf(Text::NotAvailable));
}

Lines sessionLines(const OrderRequestRecord& order) {
  Lines lines;
  if (isStopOrder(order.OrderType))
    lines << boldLine(Text::StopPrice, priceIn(Zone::Global, order.triggerPrice), ConfirmLine::First);
  const bool isNormal = order.TradingSessionID == u"N";
  return lines << condition(Text::Session, textOf(isNormal ? Text::NormalSession : Text::AllSession), !isNormal)
               << timeInForceLine(order);
}

// The two lines read as one sentence. In English it begins with the action, in Chinese with the condition.
Lines ocoLines(const OrderRequestRecord& order, Zone zone) {
  QString first = textOf(order.OCOTrigCondition == u"1" ? Text::OcoIfAtOrAbove : Text::OcoIfAtOrBelow) + u' ' +
                  priceIn(zone, order.ocoTriggerPrice);
  QString second = textOf(Text::ModifyOrderPriceTo) + u' ' + priceIn(zone, order.ocoPrice);
  if (ModelHost::current().GetLanguage() == 0) std::swap(first, second);
  return {condition(Text::OcoParameters, first), {{}, second, {}, false, ConfirmLine::First}};
}

Lines priceLines(const OrderRequestRecord& order, const CSymbol& symbol, Zone zone, const QString& whyUnusual) {
  const bool isPriced = needsPrice(order.OrderType, order.Exchange);
  const QString price = foreignCurrency(order, symbol) + priceIn(zone, order.price);
  Lines lines{boldLine(Text::OrderPrice, isPriced ? price : textOf(Text::NotAvailable), ConfirmLine::First)};
  if (!isPriced || whyUnusual.isEmpty()) return lines;
  lines.first().isUnusual = true;
  return lines << ConfirmLine{.value = whyUnusual, .spoken = ConfirmLine::First};
}

// `when`: the lines that say when the order is sent and how long it stands.
Lines orderLines(const OrderRequestRecord& order, const CSymbol& symbol, Zone zone, const QString& whyUnusual,
                 const Lines& when) {
  Lines lines{plainLine(Text::Exchange, order.Exchange)};
  if (order.isGrey()) lines << plainLine(Text::GreyMkt, brokerName(order.GMBrk));
  using enum ConfirmLine::Spoken;
  lines << boldLine(Text::Symbol, order.Symbol, Never) << boldLine(Text::SymbolName, symbol.GetName())
        << priceLines(order, symbol, zone, whyUnusual)
        << (order.cashOrderQuantity > 0 ? boldLine(Text::AmountLabel, FormatAmount(order.cashOrderQuantity), Never)
                                        : boldLine(Text::OrderQty, FormatNumberTrimmed(order.quantity), Never))
        << ConfirmLine{.name = textOf(Text::OrderType), .value = orderTypeName(order.OrderType), .spoken = Later};
  if (order.automated) lines << autoLines(order);
  lines << condition(zone.pick(Text::AllOrNothing, Text::AllOrNone), yesOrNo(order.allOrNothing), order.allOrNothing)
        << when << condition(Text::Held, yesOrNo(order.held), order.held);
  if (order.oneCancelsOther) lines << ocoLines(order, zone);
  return lines;
}

}  // namespace

Lines hongKongOrderLines(const OrderRequestRecord& order, const CSymbol& symbol, const QString& whyUnusual) {
  return orderLines(order, symbol, Zone::HongKong, whyUnusual, triggerLines(order));
}

Lines globalOrderLines(const OrderRequestRecord& order, const CSymbol& symbol, const QString& whyUnusual) {
  return orderLines(order, symbol, Zone::Global, whyUnusual, sessionLines(order));
}

Lines feeLines(const OrderRequestRecord& order, const CSymbol& symbol) {
  if (!needsPrice(order.OrderType, order.Exchange) && order.cashOrderQuantity <= 0) {
    const QString unknown = textOf(Text::NotAvailable);
    return {{textOf(Text::Consideration), {}, unknown},
            {textOf(Text::TotalFees), {}, unknown},
            {textOf(Text::NetAmount), {}, unknown, true}};
  }
  const FeeEstimate estimate(order);
  const QString currency = foreignCurrency(order, symbol);
  Lines lines{{textOf(Text::Consideration), {}, currency + FormatAmount(estimate.consideration)}};
  for (const COrdersFees::Item& fee : estimate.fees.items) {
    if (fee.FeeID.isEmpty()) continue;
    // A fee that only buyers or only sellers pay has no line when it is 0.
    const CFeeID* definition = theModel().system.GetFee(fee.FeeID);
    const bool isOneSided = !definition || definition->ApplySide == u"1" || definition->ApplySide == u"8";
    if (fee.Fee != 0 || !isOneSided) lines << ConfirmLine{fee.FeeName, FormatAmount(fee.Fee)};
  }
  return lines << ConfirmLine{textOf(Text::TotalFees), {}, estimate.totalText()}
               << ConfirmLine{textOf(Text::NetAmount), {}, estimate.netText(currency), true};
}
