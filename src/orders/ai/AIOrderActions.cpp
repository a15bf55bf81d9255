#include "orders/ai/AIOrderActions.h"

#include "model/requests/OrderActions.h"
#include "model/requests/OrderCreation.h"
#include "orders/ai/AIOrderRequests.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

// Fills are kept until their order comes. For accounts that are not in use it never does, so only this many orders are
// awaited.
constexpr size_t kMostOrdersAwaited = 1000;

COrderStorage& storedOrders() { return theModel().orders; }

OrderRequestRecord actionOrderOf(const AIOrderRecord& order) {
  return {.AccountID = order.AccountID,
          .AccountType = order.AccountType,
          .Exchange = order.ActionExchange,
          .Symbol = order.ActionSymbol,
          .side = order.ActionSide == u"B" ? BuySide : SellSide,
          .quantity = order.ActionQty,
          .price = order.ActionPx,
          .OrderType = order.ActionOrdType,
          .ConfirmBox = QStringLiteral("N"),
          .Skill = TraderSkill{theApp().m_nUserLevel}.letter()};
}

}  // namespace

AIOrderActions::AIOrderActions() { theApp().RegisterProcessor(*this); }

void AIOrderActions::FireByRefNo(int aiRefNo) {
  const AIOrderRecord* order = storedOrders().GetAIOrder(aiRefNo);
  if (order && order->IsWorking) FireAIOrder(*order, kForcedByUser);
}

void AIOrderActions::FireAIOrder(const AIOrderRecord& order, int actionedBy) {
  const QString cause = QString::number(actionedBy);
  if (orders_.send(QStringList{BuildOrdersCreateRequest(actionOrderOf(order), {.AIRefNo = order.AIRefNoValue}),
                               BuildAIOrdersUpdateStatus(order, AIOrderPart::Action, AIOrderStatus::Completed, cause)}))
    storedOrders().SetAIOrderFired(order.AIRefNoValue, cause);
}

void AIOrderActions::OnApiPush(const CApiReplyData& push) {
  if (!push.API.startsWith(u"PUSH_ORD_") || !push.element.is("ANSWER")) return;
  const QString orderNo = push.element.attr("OrderNo");
  if (push.API == u"PUSH_ORD_FIL_DET") {
    if (unseenFills_.size() >= kMostOrdersAwaited) unseenFills_.erase(unseenFills_.begin());
    unseenFills_[orderNo] << push.element.attr("SeqNo");
  }
  followFills(orderNo);
}

void AIOrderActions::followFills(const QString& orderNo) {
  const COrders* order = storedOrders().GetOrder(orderNo);
  if (!order) return;
  const auto unseen = unseenFills_.extract(orderNo);
  // Only fills of purchases lead to a sale. The sale has the number of the AI order, too, and its fills must not lead
  // to another.
  if (unseen.empty() || !order->AIRefNo || !order->IsBuy) return;
  for (const QString& seqNo : unseen.mapped()) {
    const COrdersFill* fill = order->FindFill(seqNo);
    if (!fill || followedFills_.contains({orderNo, seqNo})) continue;
    followedFills_.insert({orderNo, seqNo});
    OnAIActionOrderFilled(order->AIRefNo, fill->FillQty);
  }
}

void AIOrderActions::OnAIActionOrderFilled(int aiRefNo, double quantity) {
  const AIOrderRecord* order = storedOrders().GetAIOrder(aiRefNo);
  const bool takesGain = order && order->StatusFlag1 && order->Status == QLatin1String(AIOrderStatus::TakingGain);
  if (!takesGain || order->ActionSide != u"B" || order->ActionGainPx <= 0) return;
  OrderRequestRecord sale = actionOrderOf(*order);
  sale.side = SellSide;
  sale.OrderType = QStringLiteral("EL");
  sale.quantity = quantity;
  sale.price = order->ActionGainPx;
  orders_.send(BuildOrdersCreateRequest(sale, {.AIRefNo = aiRefNo, .AIOrderType = QStringLiteral("P")}));
}

void AIOrderActions::onSessionEnd() {
  unseenFills_.clear();
  followedFills_.clear();
}
