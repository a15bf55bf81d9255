#include "practice/orders/Order.h"

#include <QJsonDocument>

#include "core/Format.h"
#include "practice/reference/Shares.h"

using namespace Qt::StringLiterals;

namespace {

int statusCode(const Order& order) {
  // An order at the credit desk has no code of its own for being cancelled.
  const bool isCancelledEarly = order.status == OrderStatus::Credit && order.pending == Order::Cancelling;
  return int(isCancelledEarly ? OrderStatus::New : order.status) + order.pending;
}

}  // namespace

QString PriceCondition::term(const char* name) const {
  for (const auto& [key, value] : terms) {
    if (key == QLatin1StringView(name)) return value;
  }
  return {};
}

double Order::claim() const { return isBuy ? left() * toDouble(price > 0 ? price : instrument->quote.ask) : 0; }

QJsonObject Order::parameters() const { return QJsonDocument::fromJson(instruction.toUtf8()).object(); }
bool Order::isTimed() const { return parameters().value("name"_L1) == "timeorder"_L1; }
bool Order::isIceberg() const { return parameters().value("name"_L1) == "iceberg"_L1; }

bool Order::waitsForTrigger() const {
  return !isTriggered && (has(TriggerCondition, '1') || has(TriggerCondition, '2') || isTimed());
}

PriceCondition* Order::waitingCondition() {
  for (PriceCondition& condition : conditions) {
    if (condition.state == PriceCondition::Waiting) return &condition;
  }
  return nullptr;
}

AutoTerms Order::autoTerms() const {
  return {buySteps, sellSteps, mostLoops, has(AutoPartly), has(AutoLoop), autoBestPrice, autoModifyPrice};
}

void Order::describe(XmlElement& element) const {
  element.attr("OrderNo", number)
      .attr("ROrderNo", firstPart)
      .attr("VersionNo", version)
      .attr("AccountID", account->id)
      .attr("AccountType", account->type)
      .attr("Exchange", instrument->exchange)
      .attr("Symbol", instrument->symbol)
      .attr("Currency", instrument->currency)
      .attr("SettleCurrency", instrument->currency)
      .attr("Side", isBuy ? "B" : "S")
      .attr("OrdType", type)
      .attr("Status", statusCode(*this))
      .attr("Price", toText(price))
      .attr("OrderQty", sharesText(quantity))
      .attr("CumQty", sharesText(filled))
      .attr("LeaveQty", sharesText(left()))
      .attr("DayOrderQty", sharesText(quantity - filledBefore))
      .attr("DayCumQty", sharesText(filled - filledBefore))
      .attr("EODLeaveQty", sharesText(left()))
      .attr("ExecutedPrice", fixedText(averagePrice(), 4))
      .attr("TotalFees", fixedText(fees, 2))
      .attr("NetAmt", fixedText(isBuy ? consideration + fees : consideration - fees, 2))
      .attr("TimeInForce", timeInForce)
      .attr("ExpiryDate", expiry)
      .attr("StatusFlag", flags)
      .attr("ControlFlag", control)
      .attr("TriggerPx", toText(triggerPrice))
      .attr("TriggerSymbol", triggerSymbol)
      .attr("OCOPx", toText(otherPrice))
      .attr("OCOTrigPx", toText(otherTrigger))
      .attr("GMBrk", greyBroker)
      .attr("CashOrderQty", fixedText(cashAmount, 2))
      .attr("InstructionPre", instruction)
      .attr("InstructionPost", "")
      .attr("BSpd", buySteps)
      .attr("SSpd", sellSteps)
      .attr("MxLp", mostLoops)
      .attr("GenLvl", loops)
      .attr("AlgoBestPx", toText(autoBestPrice))
      .attr("AlgoModifyPx", toText(autoModifyPrice))
      .attr("AIRefNo", aiOrder)
      .attr("MatchingRefNo", matching)
      .attr("CounterPartyID", counterParty)
      .attr("BrokerID", "1799")
      .attr("Dealer", "")
      .attr("SalesRep", account->handlingAe)
      .attr("PlacedBy", account->id)
      .attr("Channel", "1")
      .attr("SubmitCount", 1)
      .attr("BSOrderRef", number)
      .attr("RejectCode", rejectCode)
      .attr("RejectReason", rejectReason)
      .attr("RejectBy", rejectReason.isEmpty() ? "" : "SYSTEM")
      .attr("Remark", "")
      .attr("OrderDateTime", madeAt)
      .attr("InputDateTime", madeAt)
      .attr("ReleaseDateTime", queuedAt)
      .attr("SendDateTime", queuedAt)
      .attr("QueuedDateTime", queuedAt)
      .attr("RejectDateTime", rejectedAt)
      .attr("LastFillDT", filledAt);
}

void Order::restart(double newQuantity, Price newPrice) {
  quantity = newQuantity;
  price = newPrice;
  filled = filledBefore = consideration = fees = 0;
  status = OrderStatus::New;
  pending = Nothing;
  hasCredit = false;
  number.clear();
  firstPart.clear();
  set(Split, 'N');
  queuedAt.clear();
  filledAt.clear();
  fills.clear();
  changes.clear();
  conditions.clear();
  hits.clear();
  autoChanges.clear();
}

void describeFill(XmlElement& element, const Order& order, const Fill& fill) {
  element.attr("OrderNo", order.number)
      .attr("AccountID", order.account->id)
      .attr("SeqNo", fill.number)
      .attr("FillQty", sharesText(fill.quantity))
      .attr("Price", toText(fill.price))
      .attr("ExecutedDateTime", fill.time)
      .attr("BrokerID", "1799")
      .attr("LeaveQty", sharesText(fill.left))
      .attr("Status", "1")
      .attr("ShortSell", "N")
      .attr("Hedge", "N")
      .attr("Origin", "")
      .attr("CounterPartyID", fill.brokerId);
}

void describeCondition(XmlElement& element, const Order& order, const PriceCondition& condition) {
  element.attr("OrderNo", order.number)
      .attr("AccountID", order.account->id)
      .attr("SeqNo", condition.number)
      .attr("Status", int(condition.state));
  for (const auto& [name, value] : condition.terms) element.attr(name.toLatin1().constData(), value);
  const auto endedIf = [&](PriceCondition::State state) {
    return condition.state == state ? condition.endedAt : QString();
  };
  element.attr("InputDateTime", condition.madeAt)
      .attr("TriggerDateTime", endedIf(PriceCondition::Triggered))
      .attr("CancelDateTime", endedIf(PriceCondition::Cancelled))
      .attr("RejectDateTime", endedIf(PriceCondition::Rejected))
      .attr("TriggerAlgoNo", "")
      .attr("ModifySeqNo", "")
      .attr("Snapshot", "")
      .attr("RejectReason", "");
}
