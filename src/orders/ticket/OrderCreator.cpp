#include "orders/ticket/OrderCreator.h"

#include <tuple>

#include "model/requests/OrderCreation.h"
#include "platform/Clock.h"

namespace {

auto whatRepeats(const OrderRequestRecord& order) {
  return std::tie(order.Exchange, order.Symbol, order.side, order.quantity, order.price, order.OrderType,
                  order.AccountID, order.AccountType, order.MatchingRefNo, order.cashOrderQuantity);
}

QString build(const OrderRequestRecord& order, OrderCreator::Form form, const CreationTerms& terms) {
  switch (form) {
    case OrderCreator::Form::AutoAlgo:
      return BuildAutoAlgoOrdersCreateRequest(order, terms);
    case OrderCreator::Form::Oco:
      return BuildOcoOrdersCreateRequest(order, terms);
    case OrderCreator::Form::Options:
      return BuildOptionsOrdersCreateRequest(order, terms);
    case OrderCreator::Form::Fractional:
      return BuildFractionalOrdersCreateRequest(order, terms);
    case OrderCreator::Form::Plain:
      break;
  }
  return BuildOrdersCreateRequest(order, terms);
}

}  // namespace

std::optional<QString> OrderCreator::create(const OrderRequestRecord& order, Form form, const Terms& terms) {
  if (!CheckDuplicateOrder(order, terms)) {
    qInfo("An order that repeats the last one at once was dropped");
    return {};
  }
  const bool oddLot = form == Form::Plain && order.oddLotConfirmed && !terms.mayTradeBelowTable;
  CreationTerms creation;
  creation.preCreditCheck = !terms.preCreditCheckOff && (terms.skill.level == 2 || oddLot);
  last_ = order;
  lastAt_ = platform::steadyNow();
  return build(order, form, creation);
}

bool OrderCreator::CheckDuplicateOrder(const OrderRequestRecord& order, const Terms& terms) const {
  if (!last_ || order.skipDuplicateCheck || terms.doublesAllowed) return true;
  return whatRepeats(order) != whatRepeats(*last_) ||
         platform::steadyNow() - lastAt_ > terms.skill.orderRepeatInterval();
}
