#include "orders/ai/AIOrderRequests.h"

#include "core/Format.h"
#include "core/XmlElement.h"
#include "model/records/AIOrderRecord.h"
#include "model/records/RecordText.h"

QString BuildAIOrdersInsert(const AIOrderRecord& order) {
  const auto flag = [&](int position) { return flagText({flagAt(order.StatusFlag, position)}); };
  return XmlElement("AIORDERS_INSERT")
      .attr("AccountID", order.AccountID)
      .attr("AccountType", order.AccountType)
      .attr("RepeatCount", 1)
      .attr("Status", order.Status)
      .attr("Exchange", order.Exchange)
      .attr("Symbol", order.Symbol)
      .price("BidPx", order.BidPx)
      .price("AskPx", order.AskPx)
      .quantity("BidQueueIncQty", order.BidQueueIncQty)
      .quantity("AskQueueIncQty", order.AskQueueIncQty)
      .quantity("BidFilledQty", order.BidFilledQty)
      .quantity("AskFilledQty", order.AskFilledQty)
      .attr("BidQueueRatio", fixedText(order.BidQueueRatio, 2))
      .attr("AskQueueRatio", fixedText(order.AskQueueRatio, 2))
      .quantity("BidQueueQty", order.BidQueueQty)
      .quantity("AskQueueQty", order.AskQueueQty)
      .attr("BidQueueBrokerID", order.BidQueueBrokerID)
      .attr("AskQueueBrokerID", order.AskQueueBrokerID)
      .attr("ConditionControl", order.ConditionControl)
      .attr("ActionExchange", order.ActionExchange)
      .attr("ActionSymbol", order.ActionSymbol)
      .attr("ActionSide", order.ActionSide)
      .price("ActionPx", order.ActionPx)
      .quantity("ActionQty", order.ActionQty)
      .attr("ActionOrdType", order.ActionOrdType)
      .price("ActionGainPx", order.ActionGainPx)
      .price("ActionStopPx", order.ActionStopPx)
      .price("StopBidPx", order.StopBidPx)
      .price("StopAskPx", order.StopAskPx)
      .quantity("StopBidQueueIncQty", order.StopBidQueueIncQty)
      .quantity("StopAskQueueIncQty", order.StopAskQueueIncQty)
      .quantity("StopBidFilledQty", order.StopBidFilledQty)
      .quantity("StopAskFilledQty", order.StopAskFilledQty)
      .attr("StopBidQueueRatio", fixedText(order.StopBidQueueRatio, 2))
      .attr("StopAskQueueRatio", fixedText(order.StopAskQueueRatio, 2))
      .quantity("StopBidQueueQty", order.StopBidQueueQty)
      .quantity("StopAskQueueQty", order.StopAskQueueQty)
      .attr("StopBidQueueBrokerID", order.StopBidQueueBrokerID)
      .attr("StopAskQueueBrokerID", order.StopAskQueueBrokerID)
      .attr("StopControl", "NNNNN")
      .attr("RunNow", flag(0))
      .attr("GainProfit", flag(1))
      .attr("StopLoss", flag(2))
      .text();
}

QString BuildAIOrdersUpdate(const AIOrderRecord& order, AIOrderPart type) {
  return XmlElement("AIORDERS_UPDATE")
      .attr("AIRefNo", order.AIRefNo)
      .attr("Type", int(type))
      .price("BidPx", order.BidPx)
      .price("AskPx", order.AskPx)
      .price("ActionPx", order.ActionPx)
      .text();
}

QString BuildAIOrdersUpdateStatus(const AIOrderRecord& order, AIOrderPart type, const QString& status,
                                  const QString& actionedBy) {
  return XmlElement("AIORDERS_UPDATESTATUS")
      .attr("AIRefNo", order.AIRefNo)
      .attr("Type", int(type))
      .attr("Status", status)
      .attr("ActionedBy", actionedBy)
      .text();
}
