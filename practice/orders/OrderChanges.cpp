// What clients do with an order that is in the market: change it, cancel it, hide it.
#include "practice/PracticeMarket.h"
#include "practice/orders/OrderDesk.h"

using namespace Qt::StringLiterals;

void OrderDesk::change(Order& order, const WantedChange& wanted) {
  order.pending = Order::Changing;
  const auto text = [](const std::optional<Price>& price) { return price ? toText(*price) : QString(); };
  order.changes.push_back({.number = int(order.changes.size()) + 1,
                           .action = Change::AskModify,
                           .quantity = wanted.quantity,
                           .price = wanted.price,
                           .oldQuantity = order.quantity,
                           .oldPrice = order.price,
                           .triggerPrice = text(wanted.triggerPrice),
                           .oldTriggerPrice = text(order.triggerPrice),
                           .otherPrice = text(wanted.otherPrice),
                           .oldOtherPrice = text(order.otherPrice),
                           .otherTrigger = text(wanted.otherTrigger),
                           .oldOtherTrigger = text(order.otherTrigger),
                           .askedAt = market_.calendar.nowText()});
  tell(order, "PUSH_ORD_MOD_REQ");
  later(order, [this, wanted](Order& due) { finishChange(due, wanted); });
}

void OrderDesk::finishChange(Order& order, const WantedChange& wanted) {
  order.pending = Order::Nothing;
  Change answer = order.changes.back();
  answer.number = int(order.changes.size()) + 1;
  answer.answeredAt = market_.calendar.nowText();
  // More than the new quantity may have traded since the client asked.
  if (wanted.quantity < order.filled) {
    answer.action = Change::ModifyRefused;
    answer.comment = u"The order has traded more than that"_s;
    order.changes.push_back(answer);
    note(order, "Modify Reject", wanted.price, wanted.quantity, answer.comment);
    return tell(order, "PUSH_ORD_MOD_REJ");
  }
  answer.action = Change::Modified;
  order.changes.push_back(answer);
  order.quantity = wanted.quantity;
  order.price = wanted.price;
  order.triggerPrice = wanted.triggerPrice.value_or(order.triggerPrice);
  order.otherPrice = wanted.otherPrice.value_or(order.otherPrice);
  order.otherTrigger = wanted.otherTrigger.value_or(order.otherTrigger);
  if (order.filled > 0 && order.filled >= order.quantity) order.status = OrderStatus::Filled;
  note(order, "Modify", order.price, order.quantity);
  tell(order, "PUSH_ORD_MOD_APP");
  tellBalances(order);
  if (order.isInMarket()) tradeAtOnce(order);
  moveOn(order);
}

void OrderDesk::cancel(Order& order) {
  order.pending = Order::Cancelling;
  order.changes.push_back({.number = int(order.changes.size()) + 1,
                           .action = Change::AskCancel,
                           .quantity = order.quantity,
                           .price = order.price,
                           .oldQuantity = order.quantity,
                           .oldPrice = order.price,
                           .askedAt = market_.calendar.nowText()});
  tell(order, "PUSH_ORD_MOD_REQ");
  later(order, [this](Order& due) { finishCancel(due); });
}

void OrderDesk::finishCancel(Order& order) {
  const bool wasSent = order.status != OrderStatus::Held;
  order.pending = Order::Nothing;
  Change answer = order.changes.back();
  answer.number = int(order.changes.size()) + 1;
  answer.action = Change::Cancelled;
  answer.answeredAt = market_.calendar.nowText();
  order.changes.push_back(answer);
  if (order.filled > 0) {
    order.quantity = order.filled;  // the fills stay
    order.status = OrderStatus::Filled;
  } else {
    order.status = wasSent ? OrderStatus::Cancelled : OrderStatus::Deleted;
  }
  if (PriceCondition* condition = order.waitingCondition()) endCondition(order, *condition, PriceCondition::Cancelled);
  note(order, "Cancel", order.price, order.quantity);
  tell(order, "PUSH_ORD_MOD_APP");
  tellBalances(order);
}

void OrderDesk::hide(Order& order, bool isHidden) {
  order.control[3] = isHidden ? u'Y' : u'N';
  tell(order, "PUSH_ORD_CTL_UPD");
}
