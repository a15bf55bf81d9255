#include "model/requests/OrderCreation.h"

#include "core/Format.h"
#include "core/XmlElement.h"

namespace {

const char* special(bool value) { return value ? "S" : "N"; }

QString expiryText(const OrderRequestRecord& order) {
  return order.TimeInForce == QLatin1String("GT") ? order.expiry.toString(QStringLiteral("yyyyMMdd000000")) : QString();
}

// The attributes that all forms begin with. `decimals` are those of the quantity.
XmlElement start(const OrderRequestRecord& order, const CreationTerms& terms, const char* buySell, int decimals = 0) {
  XmlElement element("ORDERS_CREATE");
  element.attr("AccountID", order.AccountID)
      .attr("AccountType", order.AccountType)
      .attr("Exchange", order.Exchange)
      .attr("Symbol", order.Symbol)
      .attr("BuySell", buySell)
      .attr("Qty", fixedText(order.quantity, decimals))
      .price("Price", order.price)
      .attr("OrderType", order.OrderType)
      .attr("Channel", order.Channel)
      .attr("ConfirmBox", order.ConfirmBox)
      .attr("IsHeld", wireFlag(order.held))
      .attr("PreCreditCheck", terms.preCreditCheck ? "1" : "N");
  return element;
}

XmlElement start(const OrderRequestRecord& order, const CreationTerms& terms) {
  return start(order, terms, order.side == 0 ? "B" : "S");
}

void addTrigger(XmlElement& element, const OrderRequestRecord& order, const QString& inputType) {
  element.attr("InputType", inputType)
      .attr("TimeInForce", order.TimeInForce)
      .attr("Expiry", expiryText(order))
      .attr("GainPx", "")
      .attr("StopPx", "")
      .price("TriggerPx", order.triggerPrice)
      .attr("TriggerCondition", order.TriggerCondition)
      .attr("TriggerPxSession", order.TriggerPxSession);
}

void addSource(XmlElement& element, const CreationTerms& terms) {
  element.attr("AIRefNo", terms.AIRefNo).attr("AIOrderType", terms.AIOrderType);
}

XmlElement startWithoutBroker(const OrderRequestRecord& order, const CreationTerms& terms) {
  XmlElement element = start(order, terms);
  addTrigger(element, order, QStringLiteral("N"));
  element.attr("ChkOnTriggered", wireFlag(order.checkOnTriggered))
      .attr("AON", wireFlag(order.allOrNothing))
      .attr("Skill", order.Skill)
      .attr("GMBrk", "N")
      .attr("TradingSessionID", order.TradingSessionID);
  addSource(element, terms);
  return element;
}

}  // namespace

QString BuildOrdersCreateRequest(const OrderRequestRecord& order, const CreationTerms& terms) {
  XmlElement element = start(order, terms);
  addTrigger(element, order, order.InputType);
  element.attr("ChkOnTriggered", wireFlag(order.checkOnTriggered))
      .attr("AON", wireFlag(order.allOrNothing))
      .attr("Skill", order.Skill)
      .attr("TradingSessionID", order.TradingSessionID);
  addSource(element, terms);
  return element.attr("MatchingRefNo", order.MatchingRefNo)
      .attr("CounterPartyID", order.CounterPartyID)
      .attr("GMBrk", order.GMBrk)
      .attr("SpecialHandleCode", order.SpecialHandleCode)
      .attr("TriggerSymbol", order.TriggerSymbol)
      .attr("InstructionPre", order.InstructionPre)
      .attr("InstructionPost", order.InstructionPost)
      .text();
}

QString BuildAutoAlgoOrdersCreateRequest(const OrderRequestRecord& order, const CreationTerms& terms) {
  return startWithoutBroker(order, terms)
      .attr("BuySpread", order.BuySpread)
      .attr("SellSpread", order.SellSpread)
      .attr("PartialFill", wireFlag(order.partialFill))
      .attr("Loop", wireFlag(order.loop))
      .attr("IsAutomated", wireFlag(order.automated))
      .attr("MaxLoop", order.MaxLoop)
      .attr("AlgoAction", special(order.algoAction))
      .price("AlgoBestPx", order.algoBestPrice)
      .price("AlgoModifyPx", order.algoModifyPrice)
      .attr("AlgoComparator", order.AlgoComparator)
      .text();
}

QString BuildOcoOrdersCreateRequest(const OrderRequestRecord& order, const CreationTerms& terms) {
  return startWithoutBroker(order, terms)
      .attr("OCAType", special(order.oneCancelsOther))
      .price("OCOPx", order.ocoPrice)
      .price("OCOTrigPx", order.ocoTriggerPrice)
      .attr("OCOTrigCondition", order.OCOTrigCondition)
      .attr("OCOTrigSession", order.OCOTrigSession)
      .attr("SpecialHandleCode", order.SpecialHandleCode)
      .text();
}

QString BuildOptionsOrdersCreateRequest(const OrderRequestRecord& order, const CreationTerms& terms) {
  XmlElement element = start(order, terms);
  addTrigger(element, order, QStringLiteral("N"));
  element.attr("AON", wireFlag(order.allOrNothing))
      .attr("Skill", order.Skill)
      .attr("GMBrk", "N")
      .attr("TradingSessionID", order.TradingSessionID);
  addSource(element, terms);
  return element.attr("Underlying", order.Underlying)
      .attr("Maturity", order.maturity.toString(QStringLiteral("yyyyMMdd")))
      .attr("PutOrCall", order.PutOrCall)
      .price("StrikePrice", order.strikePrice)
      .attr("OptionsName", order.OptionsName)
      .quantity("LotSize", order.lotSize)
      .price("ClosingPrice", order.closingPrice)
      .attr("OptionsCCY", order.OptionsCCY)
      .text();
}

QString BuildFractionalOrdersCreateRequest(const OrderRequestRecord& order, const CreationTerms& terms) {
  OrderRequestRecord fractional = order;
  fractional.Channel = QStringLiteral("1");
  return start(fractional, terms, order.side == 0 || order.side == 2 ? "B" : "S", 5)
      .attr("InputType", "N")
      .attr("TimeInForce", "DAY")
      .attr("Skill", order.Skill)
      .attr("GMBrk", "N")
      .attr("TradingSessionID", "N")
      .attr("FractionalShare", "Y")
      .attr("CashOrderQty", fixedText(order.cashOrderQuantity, 2))
      .text();
}
