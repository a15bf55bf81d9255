#include "orders/ticket/DraftRecords.h"

#include <QJsonDocument>
#include <QJsonValue>

#include "core/Format.h"
#include "model/InstrumentKey.h"
#include "model/records/AccountRecords.h"
#include "model/records/CSymbol.h"

using namespace Qt::StringLiterals;

namespace {

constexpr QStringView kTimeFormat = u"HHmmss";

QString conditionCode(TriggerCondition condition) { return QString::number(int(condition)); }

QString instruction(const OrderDraft& order) {
  switch (order.sendTime) {
    case SendTime::AtTime:
      return uR"({"name":"timeorder", "time":"%1"})"_s.arg(order.time.toString(kTimeFormat));
    case SendTime::Iceberg:
      return uR"({"name":"iceberg", "totalqty":%1, "eachqty":%2 })"_s.arg(fixedText(order.quantity, 0),
                                                                          fixedText(order.eachQuantity, 0));
    case SendTime::Now:
      break;
  }
  return {};
}

// What triggers the order, if not its own price. The code in the hidden field of another target does not count.
QString triggerName(const OrderDraft& order) {
  if (order.target == TriggerTarget::SameSymbol) return {};
  return order.target == TriggerTarget::Index ? order.index : order.triggerSymbolText;
}

// The enhanced limit order is "LL" in Hong Kong and "EL" on the mainland.
QString orderTypeCode(const OrderDraft& order) {
  return order.orderType == u"EL" && !isMainland(order.symbol->Exchange) ? u"LL"_s : order.orderType;
}

}  // namespace

OrderRequestRecord BuildOrderRequestRecord(const OrderDraft& order) {
  OrderRequestRecord record;
  record.AccountID = order.account->AccountID;
  record.AccountType = order.account->AccountType;
  record.Exchange = order.symbol->Exchange;
  record.Symbol = order.symbol->Symbol;
  record.side = order.side;
  record.quantity = order.quantity;
  record.price = order.price;
  record.OrderType = orderTypeCode(order);
  record.held = order.held;
  record.TimeInForce = order.timeInForce;
  if (order.timeInForce == u"GT") record.expiry = order.expiry;  // a day order has none: the field moves on at night
  record.TriggerCondition = conditionCode(order.condition);
  record.TriggerSymbol = triggerName(order);
  record.triggerPrice = order.target == TriggerTarget::Index ? order.indexLevel : order.triggerPrice;
  if (order.condition != TriggerCondition::None) record.TriggerPxSession = order.triggersInAuction ? u"1"_s : u"2"_s;
  record.checkOnTriggered = order.checkOnTriggered;
  record.allOrNothing = order.allOrNothing;
  record.InstructionPre = instruction(order);
  record.TradingSessionID = order.session;
  if (order.stopPrice != 0) record.triggerPrice = order.stopPrice;
  if (order.symbol->InstrumentType == u"TBOND") record.SpecialHandleCode = u"128"_s;
  return record;
}

OrderRequestRecord BuildFractionalOrderRequestRecord(const OrderDraft& order) {
  OrderRequestRecord record = BuildOrderRequestRecord(order);
  record.cashOrderQuantity = order.amount;
  return record;
}

OrderRequestRecord BuildAutoAlgoOrderRequestRecord(const OrderDraft& order) {
  OrderRequestRecord record = BuildOrderRequestRecord(order);
  record.automated = true;
  record.BuySpread = order.algo.buySpread;
  record.SellSpread = order.algo.sellSpread;
  record.partialFill = order.algo.partialFill;
  record.loop = order.algo.loop;
  record.MaxLoop = order.algo.loop ? order.algo.loopCount : 0;
  return record;
}

OrderRequestRecord BuildGreyOrderRecord(const OrderDraft& order) {
  OrderRequestRecord record = BuildOrderRequestRecord(order);
  record.OrderType = u"EL"_s;
  record.InputType = u"G"_s;
  record.GMBrk = order.greyBroker;
  return record;
}

OrderRequestRecord BuildOddLotOrderRecord(const OrderDraft& order) {
  OrderRequestRecord record = BuildOrderRequestRecord(order);
  record.OrderType = u"PL"_s;
  record.InputType = u"S"_s;
  record.MatchingRefNo = order.matchingRefNo;
  record.CounterPartyID = order.counterPartyId;
  return record;
}

OrderRequestRecord BuildOcoOrderRecord(const OrderDraft& order) {
  OrderRequestRecord record = BuildOrderRequestRecord(order);
  record.oneCancelsOther = true;
  record.ocoPrice = order.ocoPrice;
  record.ocoTriggerPrice = order.ocoTriggerPrice;
  record.OCOTrigCondition = conditionCode(order.ocoCondition);
  record.OCOTrigSession = order.session == u"2" ? u"1"_s : u"2"_s;  // "1": outside the normal hours as well
  record.SpecialHandleCode = u"21"_s;
  return record;
}

QTime sendTimeOf(const OrderRequestRecord& order) {
  return QTime::fromString(QJsonDocument::fromJson(order.InstructionPre.toUtf8())[u"time"].toString(), kTimeFormat);
}
