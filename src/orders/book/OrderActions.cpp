#include "orders/book/OrderActions.h"

#include <cmath>

#include "model/requests/AlgoRequests.h"
#include "model/requests/OrderActions.h"
#include "model/requests/PadRequests.h"
#include "model/routing/ReplyTable.h"
#include "orders/book/OrderAttention.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CMessageDlg.h"

using namespace std::chrono_literals;

namespace {

constexpr int kNotSent = 200300, kLostBeforeAnswer = 200305;
constexpr int kCancelOrder = 400113, kOrderBook = 400051;

const OptionValues& options() { return theApp().m_mainStorage.options.current(); }

bool mayChangeWholes(const CAccountType* accountType, bool (CSystemStorage::*isOn)(bool, int) const) {
  CMainStorage& model = theApp().m_mainStorage;
  const CAccount* account = accountType ? model.accounts.GetAccount(accountType->AccountID) : nullptr;
  return (model.system.*isOn)(account && account->IsAccountNature4, theApp().m_nUserLevel);
}

std::chrono::milliseconds lockPeriod() {
  if (theApp().m_bFastActionGuard) return 0ms;
  return theApp().m_nUserLevel == 2 ? 100ms : 1000ms;
}

const CSymbol* symbolOf(const COrders& order) {
  return theApp().m_mainStorage.symbols.GetSymbol(order.Symbol, order.Exchange);
}

bool isPriceChangeable(const COrders& order) {
  return order.CanModifyPrice(theApp().m_mainStorage.system.GetOrderType(order.GetDisplayOrdType(), order.Exchange));
}

void showRefusal(int heading, const CApiReplyData& reply) {
  CAlertDlg alert;
  alert.m_nHeadingId = heading;
  alert.SetReply(reply.element);
  alert.DoModal();
}

// Those that are still there and still allow it: the user may have been asked in between.
void keepPossible(std::vector<COrders*>& orders, bool COrders::* isPossible) {
  std::erase_if(orders, [=](const COrders* order) { return !order->isLinked() || !(order->*isPossible); });
}

}  // namespace

OrderActions::OrderActions(CApiProcessor& book, const CAccountType* account, std::function<void(bool)> lockChanged)
    : book_(book),
      changesWholes_(mayChangeWholes(account, &CSystemStorage::CheckHvFlags)),
      endsWholes_(mayChangeWholes(account, &CSystemStorage::CheckHvFlags2)),
      lock_(lockPeriod(), std::move(lockChanged)) {}

bool OrderActions::isWhole(const COrders& order, bool allowed) const {
  return allowed && (order.IsGroupSummary || (order.IsCombinedMember && !order.IsGroupChild));
}

bool OrderActions::isHeldByAlgo(const COrders& order) const {
  if (theApp().m_bAllowAlgoModify || !order.GetActiveAlgo()) return false;
  CAlertDlg::Show(200256);
  return true;
}

bool OrderActions::send(const std::optional<QString>& request) {
  if (!request) return false;  // the same order again, too soon
  const bool sent = book_.SendRequest(*request);
  sent ? void(++unanswered_) : CAlertDlg::Show(kNotSent);
  return sent;
}

void OrderActions::Release(std::vector<COrders*> orders) {
  const bool several = orders.size() > 1;
  keepPossible(orders, &COrders::CanRelease);
  if (orders.empty()) return;
  if (options().confirmRelease && !CMessageDlg::Ask(104001, several ? 200014 : 200013)) return;
  keepPossible(orders, &COrders::CanRelease);
  if (orders.empty()) return;
  if (several) {
    QStringList numbers;
    for (const COrders* order : orders) numbers << order->OrderNo;
    send(BuildOrdersHeldToNewMultiple(ListOrderNos(numbers)));
    return;
  }
  const COrders& order = *orders.front();
  const bool whole = endsWholes_ && order.IsCombinedMember;
  send(whole ? BuildOrdersHeldToNewSingleGroup(order.OrderNo) : BuildOrdersHeldToNewSingle(order.OrderNo));
}

void OrderActions::Cancel(std::vector<COrders*> orders) {
  if (orders.size() == 1) return CancelOneOrder(*orders.front());
  if (orders.empty() || (options().confirmCancel && !CMessageDlg::Ask(103661, 200007))) return;
  keepPossible(orders, &COrders::CanCancel);
  if (!orders.empty() && !theApp().isConnected()) return CAlertDlg::Show(kNotSent);
  for (const COrders* order : orders)
    sendCancel(*order, order->IsGroupSummary && options().combineLargeOrder && endsWholes_);
}

void OrderActions::sendCancel(const COrders& order, bool whole) {
  send(whole ? theApp().MakeGroupOrderActionRequest(order.OrderNo, true, 0, 0)
             : theApp().MakeOrderActionRequest(order.OrderNo, true, {}, 0, 0));
}

void OrderActions::CancelOneOrder(COrders& order) {
  if (const COrdersAlgo* algo = order.GetActiveAlgo()) {
    if (!theApp().m_bAllowAlgoModify) return CAlertDlg::Show(200257);
    if (send(BuildOrdersAlgoCancel(algo->OrderNo, algo->SeqNo))) cancelsAfterAlgo_ << algo->OrderNo;
    return;
  }
  const bool whole = isWhole(order, endsWholes_);
  if (!whole && !order.CanCancel) return;
  if (options().confirmCancel)
    changeOrder(order, {.what = OrderChange::Cancel, .wholeGroup = whole});
  else
    sendCancel(order, whole);
}

void OrderActions::ModifyOrder(COrders& order, OrderChange::What first) {
  if (isHeldByAlgo(order)) return;
  const bool whole = isWhole(order, changesWholes_);
  if (whole ? first == OrderChange::Price : order.CanModify) changeOrder(order, {.what = first, .wholeGroup = whole});
}

void OrderActions::Hide(const std::vector<COrders*>& orders, bool hidden) {
  if (!hideOrders(orders, hidden, endsWholes_, book_)) CAlertDlg::Show(kNotSent);
}

void OrderActions::ChangeAlgo(COrders& order) {
  if (order.CanAddAlgo && !isWhole(order, changesWholes_)) changeAlgo(order);
}

void OrderActions::ChangeAutoAlgo(COrders& order) {
  if (order.CanModifyAutoAlgo) changeAutoAlgo(order);
}

void OrderActions::CopyOrder(const COrders& order) { theApp().OpenOrderFromOrderBook(order); }

void OrderActions::StepPrice(COrders& order, bool up) {
  const CSymbol* symbol = symbolOf(order);
  if (lock_.isLocked() || !symbol || !isPriceChangeable(order)) return;
  lock_.lock();
  if (isHeldByAlgo(order)) return lock_.release();
  ModifyOrderToPrice(order, up ? symbol->TickUp(order.Price, 1) : symbol->TickDown(order.Price, 1));
}

void OrderActions::ModifyOrderToPrice(COrders& order, double price) {
  const bool whole = isWhole(order, changesWholes_);
  if (options().confirmPlace) {
    const bool sent = changeOrder(order, {.what = OrderChange::Price, .wholeGroup = whole, .price = price});
    return sent ? lock_.releaseLater() : lock_.release();
  }
  send(whole ? theApp().MakeGroupOrderActionRequest(order.OrderNo, false, order.OrderQty, price)
             : theApp().MakeOrderActionRequest(order.OrderNo, false, {}, order.OrderQty, price));
  lock_.releaseLater();
}

void OrderActions::StepQuantity(COrders& order, bool up) {
  const CSymbol* symbol = symbolOf(order);
  if (lock_.isLocked() || !order.CanModify || !symbol || symbol->LotSize <= 0) return;
  if (up && !(options().allowIncQty &&
              theApp().m_mainStorage.system.GetSystemSettingValue(QStringLiteral("HV_AllowIncrementQty")) == u"Y"))
    return;
  const double now = std::floor(order.OrderQty);
  const double less = now - symbol->LotSize;
  const double wanted = up ? now + symbol->LotSize : less > 0 && less >= order.CumQty ? less : now;
  if (isHeldByAlgo(order)) return;
  const bool whole = order.IsGroupSummary && changesWholes_;
  if (options().confirmPlace) {
    changeOrder(order, {.what = OrderChange::Quantity, .wholeGroup = whole, .quantity = wanted});
    return;
  }
  changeQuantity(order, wanted, whole);
  lock_.lock();
  lock_.releaseLater();
}

void OrderActions::changeQuantity(COrders& order, double quantity, bool whole) {
  const CombinedOrder* group = whole ? theApp().m_mainStorage.orders.GetOrderGroup(order.ROrderNo) : nullptr;
  if (!group) {
    send(theApp().MakeOrderActionRequest(order.OrderNo, false, {}, quantity, order.Price));
    return;
  }
  const QString skill = TraderSkill{theApp().m_nUserLevel}.letter();
  const auto plan = quantity > order.OrderQty ? group->PlanQtyIncrease(quantity) : group->PlanQtyReduction(quantity);
  for (const QtyPlanEntry& part : plan)
    if (!send(part.newQuantity > 0 ? BuildOrdersRequestModify(part.OrderNo, skill, part.newQuantity, part.price)
                                   : BuildOrdersRequestCancel(part.OrderNo, skill)))
      return;
}

void OrderActions::AskBestPrice(const COrders& order, bool bid) {
  if (!isPriceChangeable(order) || order.GetActiveAlgo()) return;
  bestPrice_ = {bestPrice_.tag + 1, order.OrderNo, bid};
  if (!book_.SendRequestWithContext(BuildMarketPriceQueryRequest(order.Symbol, order.Exchange), bestPrice_.tag))
    CAlertDlg::Show(kNotSent);
}

void OrderActions::OnApiReply(const CApiReplyData& reply, COrders* selected) {
  if (reply.API == u"SYMBOL_GET_MARKETPRICE") return bestPriceAnswered(reply, selected);
  const bool isAlgo = reply.API == u"ORDERS_ALGO_CANCEL";
  const bool isChange = reply.API == u"ORDERS_REQUEST_CANCEL" || reply.API == u"ORDERS_REQUEST_MODIFY";
  if (isAlgo || isChange || reply.API.startsWith(u"ORDERS_HELD_TO_NEW")) --unanswered_;
  if (isAlgo) return algoCancelAnswered(reply);
  if (isRefusal(reply) && !theApp().m_bSilentPadErrors) showRefusal(isChange ? kCancelOrder : kOrderBook, reply);
}

// Nothing is sent again by itself: the user decides when he has seen his orders.
void OrderActions::LinkLost() {
  cancelsAfterAlgo_.clear();
  if (std::exchange(unanswered_, 0) > 0) CAlertDlg::Show(kLostBeforeAnswer);
}

void OrderActions::bestPriceAnswered(const CApiReplyData& reply, COrders* selected) {
  if (reply.callerTag != bestPrice_.tag || !selected || selected->OrderNo != bestPrice_.orderNo) return;
  const double price = reply.element.attr(bestPrice_.bid ? "Bid" : "Ask").toDouble();
  if (price > 0 && selected->CanModify) ModifyOrderToPrice(*selected, price);
}

// The order itself follows its condition.
void OrderActions::algoCancelAnswered(const CApiReplyData& reply) {
  const QString orderNo = XmlNode::parse(reply.requestText ? reply.requestText->toUtf8() : QByteArray()).attr("OrderNo");
  const bool waits = cancelsAfterAlgo_.remove(orderNo);
  if (isRefusal(reply)) return showRefusal(kCancelOrder, reply);
  const COrders* order = theApp().m_mainStorage.orders.GetOrder(orderNo);
  if (waits && order) send(theApp().MakeOrderActionRequest(orderNo, true, {}, 0, 0));
}
