#include "model/requests/AlgoRequests.h"

#include "core/XmlElement.h"
#include "model/records/OrderRecords.h"

namespace {

constexpr int kAtMost = -1;  // a queue triggers when it has shrunk

}  // namespace

QString BuildOrdersAlgoInsert(const COrdersAlgo& c) {
  QString used;
  for (const bool uses :
       {c.UseCondition1, c.UseCondition2, c.UseCondition3, c.UseCondition4, c.UseCondition5, c.UseCondition6})
    used += QLatin1String(wireFlag(uses));
  return XmlElement("ORDERS_ALGO_INSERT")
      .attr("OrderNo", c.OrderNo)
      .price("BestBid", c.BestBid)
      .attr("Comparator1", c.Comparator1)
      .price("ActPx1", c.ActPx1)
      .price("BestAsk", c.BestAsk)
      .attr("Comparator2", c.Comparator2)
      .price("ActPx2", c.ActPx2)
      .price("BidPx", c.BidPx)
      .attr("AtBestBid", wireFlag(c.AtBestBid))
      .quantity("BidQty", c.BidQty)
      .attr("Comparator3", kAtMost)
      .price("ActPx3", c.ActPx3)
      .price("AskPx", c.AskPx)
      .attr("AtBestAsk", wireFlag(c.AtBestAsk))
      .quantity("AskQty", c.AskQty)
      .attr("Comparator4", kAtMost)
      .price("ActPx4", c.ActPx4)
      .quantity("TradeQtyBid", c.TradeQtyBid)
      .price("ActPx5", c.ActPx5)
      .quantity("TradeQtyAsk", c.TradeQtyAsk)
      .price("ActPx6", c.ActPx6)
      .attr("StatusFlag", used)
      .text();
}

QString BuildOrdersAlgoCancel(const QString& orderNo, const QString& seqNo) {
  return XmlElement("ORDERS_ALGO_CANCEL").attr("OrderNo", orderNo).attr("SeqNo", seqNo.toInt()).text();
}

QString BuildOrdersModifyAutoAlgo(const QString& orderNo, const AutoAlgoParameters& p) {
  return XmlElement("ORDERS_MODIFY_AUTO_ALGO")
      .attr("OrderNo", orderNo)
      .attr("BuySpread", p.buySpread)
      .attr("SellSpread", p.sellSpread)
      .attr("PartialFill", wireFlag(p.partialFill))
      .attr("Loop", wireFlag(p.loop))
      .attr("MaxLoop", p.maxLoop)
      .price("AlgoBestPx", p.bestPrice)
      .price("AlgoModifyPx", p.modifyPrice)
      .text();
}
