// What only the book of Hong Kong does to orders: conditions, and steps to the best price.
#include "model/records/WholeOrder.h"
#include "model/requests/AlgoRequests.h"
#include "model/requests/PadRequests.h"
#include "orders/book/COrderBookHKG.h"
#include "orders/change/ChangeRequests.h"
#include "orders/change/OrderDialog.h"
#include "orders/change/OrderLookups.h"
#include "orders/ticket/AwaitedAnswer.h"
#include "platform/UsersTurn.h"
#include "platform/windows/Application.h"
#include "platform/windows/Hand.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/frame/CMainFrame.h"
#include "shell/requests/RequestOutcome.h"
#include "shell/requests/RequestWatch.h"
#include "shell/views/UserTyping.h"

namespace {
double priceToCome(const COrders& order) { return valueToCome(order, "Price", order.Price); }
}  // namespace

void COrderBookHKG::OnApiReply(const CApiReplyData& reply) {
  if (reply.API == u"SYMBOL_GET_MARKETPRICE") return onBestPrice(reply);
  if (reply.API == u"ORDERS_ALGO_CANCEL") onAlgoCancelled(reply);
}

void COrderBookHKG::CancelOneOrder(COrders& order) {
  const COrdersAlgo* algo = order.GetActiveAlgo();
  if (!algo) return OrderBookView::CancelOneOrder(order);
  if (!theApp().m_bAllowAlgoModify) return CAlertDlg::Show(Text::AlgoExistsNoCancel);
  if (isMeant(Text::CancelOrderTitle) && sendOnce(BuildOrdersAlgoCancel(algo->OrderNo, algo->SeqNo)))
    cancelsAfterAlgo_ << algo->OrderNo;
}

// Now that its condition is cancelled, cancels the order itself.
void COrderBookHKG::onAlgoCancelled(const CApiReplyData& reply) {
  const QByteArray request = reply.requestText ? reply.requestText->toUtf8() : QByteArray();
  const QString orderNo = XmlNode::parse(request).attr("OrderNo");
  const bool waits = cancelsAfterAlgo_.remove(orderNo);
  const COrders* order = waits && !wasRefused(reply) ? theModel().orders.GetOrder(orderNo) : nullptr;
  if (order) sendChange(cancelRequest(*order));
}

void COrderBookHKG::OnAlgo() {
  COrders* order = GetSelectedOrder();
  if (order && order->CanAddAlgo) askAboutSelected([&] { return changeAlgo(*order, isChoiceCertain()); });
}

void COrderBookHKG::OnModifyAlgo() {
  if (COrders* order = GetSelectedOrder(); order && order->CanModifyAutoAlgo)
    askAboutSelected([&] { return changeAutoAlgo(*order, isChoiceCertain()); });
}

// Asks for the best price; `onBestPrice` then changes the order.
void COrderBookHKG::modifyToBest(bool bid) {
  const COrders* order = GetSelectedOrder();
  if (!order || !isOpenToKey(*order, &COrders::CanModify) || !isPriceChangeable(*order)) return;
  if (order->GetActiveAlgo() || !isMeant(Text::ModifyOrderTitle)) return;
  if (!SendRequestWithContext(BuildMarketPriceQueryRequest(order->Symbol, order->Exchange), ++lastTag_))
    return WatchedRequests::tellNothingWasSent();
  bestPrices_[order->OrderNo] = {lastTag_, bid, priceToCome(*order), platform::Application::presses()};
  patience_.startOnce(AwaitedAnswer::kPatience, [this] { tellUnchanged(std::exchange(bestPrices_, {})); });
}

// Tells the user which orders keep their price, since no best price has come.
void COrderBookHKG::tellUnchanged(const std::map<QString, BestPrice>& unchanged) {
  QStringList lines;
  for (const auto& [orderNo, best] : unchanged)
    if (const COrders* order = theModel().orders.GetDisplayOrder(orderNo))
      lines << orderInWords(order->IsBuy, order->Symbol, order->OrderQty);
  if (lines.isEmpty()) return;
  CAlertDlg alert;
  alert.SetPlainText((lines << textOf(Text::BestPriceMissing)).join(u'\n'));
  alert.DoModal();
}

void COrderBookHKG::onBestPrice(const CApiReplyData& reply) {
  const auto isAnswered = [&](const auto& asked) { return asked.second.tag == reply.callerTag; };
  const auto asked = std::ranges::find_if(bestPrices_, isAnswered);
  if (asked == bestPrices_.end()) return;
  const auto [orderNo, best] = *asked;
  bestPrices_.erase(asked);
  const double price = reply.element.attr(best.bid ? "Bid" : "Ask").toDouble();
  if (price <= 0) return tellUnchanged({{orderNo, best}});
  changeToBest(orderNo, best, price);
}

// Changes the order to the best price that the server has told. If a dialog comes before that change, it waits while
// the user is typing: it would take the keys of their next order.
void COrderBookHKG::changeToBest(const QString& orderNo, const BestPrice& best, double price) {
  if (asksBeforeChange() && isUserTyping()) {
    const auto goOn = [=, this] { changeToBest(orderNo, best, price); };
    connect(&platform::Application::hand(), &platform::Hand::left, this, goOn, Qt::SingleShotConnection);
    return;
  }
  COrders* order = theModel().orders.GetDisplayOrder(orderNo);
  if (!order || !isAllowed(*order, &COrders::CanModify)) return;
  if (theApp().mainFrame().requestWatch().isCancelling(*order)) return;
  if (priceToCome(*order) != best.priceBefore || OrderDialog::isOpenFor(*order)) return;
  if (!isPriceChangeable(*order) || order->GetActiveAlgo()) return;
  // Without another press since the key, the user waits for the change's dialog: it hears the first Enter.
  if (best.press == platform::Application::presses()) platform::Turn::goOnAsUser();
  ModifyOrderToPrice(*order, price);
}
