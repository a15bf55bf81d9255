// What only the book of Hong Kong does to orders: conditions, and steps to the best price.
#include "model/requests/AlgoRequests.h"
#include "model/requests/PadRequests.h"
#include "orders/book/COrderBookHKG.h"
#include "orders/book/OrderAttention.h"
#include "orders/change/ChangeRequests.h"
#include "orders/change/OrderLookups.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/requests/RequestOutcome.h"
#include "trading/OrderOpeners.h"

void COrderBookHKG::OnApiReply(const CApiReplyData& reply) {
  if (reply.API == u"SYMBOL_GET_MARKETPRICE") return onBestPrice(reply);
  if (reply.API == u"ORDERS_ALGO_CANCEL") return onAlgoCancelled(reply);
  OrderBookView::OnApiReply(reply);
}

void COrderBookHKG::CopyOrder(const COrders& order) { orderOpeners().OpenOrderFromOrderBook(order); }

bool COrderBookHKG::sendHide(const std::vector<COrders*>& orders, bool hidden) {
  return hideOrders(orders, hidden, *this);
}

void COrderBookHKG::CancelOneOrder(COrders& order) {
  const COrdersAlgo* algo = order.GetActiveAlgo();
  if (!algo) return OrderBookView::CancelOneOrder(order);
  if (!theApp().m_bAllowAlgoModify) return CAlertDlg::Show(Text::AlgoExistsNoCancel);
  if (sendChange(BuildOrdersAlgoCancel(algo->OrderNo, algo->SeqNo))) cancelsAfterAlgo_ << algo->OrderNo;
}

// The order itself follows its condition.
void COrderBookHKG::onAlgoCancelled(const CApiReplyData& reply) {
  const QByteArray request = reply.requestText ? reply.requestText->toUtf8() : QByteArray();
  const QString orderNo = XmlNode::parse(request).attr("OrderNo");
  const bool waits = cancelsAfterAlgo_.remove(orderNo);
  if (wasRefused(reply)) return showRefusal(Text::CancelOrderTitle, reply);
  if (const COrders* order = theApp().m_mainStorage.orders.GetOrder(orderNo); order && waits)
    sendChange(cancelRequest(*order));
}

void COrderBookHKG::OnAlgo() {
  COrders* order = GetSelectedOrder();
  if (order && order->CanAddAlgo) changeAlgo(*order);
}

void COrderBookHKG::OnModifyAlgo() {
  if (COrders* order = GetSelectedOrder(); order && order->CanModifyAutoAlgo) changeAutoAlgo(*order);
}

// The server's answer moves the price.
void COrderBookHKG::modifyToBest(bool bid) {
  const COrders* order = GetSelectedOrder();
  if (!order || !isOpenTo(*order, &COrders::CanModify) || !isPriceChangeable(*order) || order->GetActiveAlgo()) return;
  bestPrice_ = {bestPrice_.tag + 1, order->OrderNo, bid};
  if (!SendRequestWithContext(BuildMarketPriceQueryRequest(order->Symbol, order->Exchange), bestPrice_.tag))
    WatchedRequests::tellNothingWasSent();
}

void COrderBookHKG::onBestPrice(const CApiReplyData& reply) {
  COrders* order = GetSelectedOrder();
  if (reply.callerTag != bestPrice_.tag || !order || order->OrderNo != bestPrice_.orderNo) return;
  const double price = reply.element.attr(bestPrice_.bid ? "Bid" : "Ask").toDouble();
  if (price > 0 && isPriceChangeable(*order)) ModifyOrderToPrice(*order, price);
}
