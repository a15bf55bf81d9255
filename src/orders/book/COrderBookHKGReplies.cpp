// What the book sends, and what it makes of the server's answers, or of their absence.
#include "model/requests/Requests.h"
#include "model/routing/ReplyTable.h"
#include "orders/book/COrderBookHKG.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"

namespace {

void showRefusal(int heading, const CApiReplyData& reply) {
  CAlertDlg alert;
  alert.m_nHeadingId = heading;
  alert.SetReply(reply.element);
  alert.DoModal();
}

}  // namespace

void COrderBookHKG::requestOrders() {
  if (account_) SendRequest(BuildOrdersListByAccountId(account_->AccountID, account_->AccountType, zone_));
}

bool COrderBookHKG::sendChange(const std::optional<QString>& request) {
  return request && changes_.send(*request);  // none: the same order again, too soon
}

void COrderBookHKG::OnApiReply(const CApiReplyData& reply) {
  if (reply.API == u"SYMBOL_GET_MARKETPRICE") return onBestPrice(reply);
  if (reply.API == u"ORDERS_LISTBYACCOUNTID") RebuildList();
  const bool isAlgo = reply.API == u"ORDERS_ALGO_CANCEL";
  const bool isChange = reply.API == u"ORDERS_REQUEST_CANCEL" || reply.API == u"ORDERS_REQUEST_MODIFY";
  if (isAlgo) return onAlgoCancelled(reply);
  if (isRefusal(reply) && !theApp().m_bSilentPadErrors)
    showRefusal(isChange ? Text::CancelOrderTitle : Text::OrderBookTitle, reply);
}

void COrderBookHKG::onBestPrice(const CApiReplyData& reply) {
  COrders* order = GetSelectedOrder();
  if (reply.callerTag != bestPrice_.tag || !order || order->OrderNo != bestPrice_.orderNo) return;
  const double price = reply.element.attr(bestPrice_.bid ? "Bid" : "Ask").toDouble();
  if (price > 0 && order->CanModify) ModifyOrderToPrice(*order, price);
}

// The order itself follows its condition.
void COrderBookHKG::onAlgoCancelled(const CApiReplyData& reply) {
  const QByteArray request = reply.requestText ? reply.requestText->toUtf8() : QByteArray();
  const QString orderNo = XmlNode::parse(request).attr("OrderNo");
  const bool waits = cancelsAfterAlgo_.remove(orderNo);
  if (isRefusal(reply)) return showRefusal(Text::CancelOrderTitle, reply);
  if (const COrders* order = theApp().m_mainStorage.orders.GetOrder(orderNo); order && waits) sendCancel(*order, false);
}

// Nothing is sent again by itself: the user decides when he has seen his orders.
void COrderBookHKG::onLinkLost() { cancelsAfterAlgo_.clear(); }
