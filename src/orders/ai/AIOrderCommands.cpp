#include "orders/ai/AIOrderCommands.h"

#include "controls/edit/SteppedNumber.h"
#include "model/records/AIOrderRecord.h"
#include "orders/ai/AIOrderColumns.h"
#include "orders/ai/AIOrderRequests.h"
#include "orders/ai/AIOrderTexts.h"
#include "resources/Text.h"

namespace {

template <const char* status>
QString changeStatus(const AIOrderRecord& order) {
  return BuildAIOrdersUpdateStatus(order, AIOrderPart::Trigger, status);
}

QString redo(const AIOrderRecord& order) {
  AIOrderRecord again = order;
  again.Status = QLatin1String(AIOrderStatus::Running);
  return BuildAIOrdersInsert(again);
}

template <bool up>
QString StepTriggerPrices(const AIOrderRecord& order) {
  const CSymbol* symbol = triggerOf(order).loaded();
  if (!symbol) return {};
  return BuildAIOrdersUpdate(order, AIOrderPart::Trigger, steppedPrice(symbol, order.BidPx, up),
                             steppedPrice(symbol, order.AskPx, up), order.ActionPx);
}

template <bool up>
QString StepActionPrice(const AIOrderRecord& order) {
  const CSymbol* symbol = actionOf(order).loaded();
  if (!symbol) return {};
  return BuildAIOrdersUpdate(order, AIOrderPart::Action, order.BidPx, order.AskPx,
                             steppedPrice(symbol, order.ActionPx, up));
}

}  // namespace

std::span<const AIOrderCommand> aiOrderCommands() {
  namespace C = AIOrderColumn;
  using R = AIOrderRecord;
  using look::Icon;
  static const AIOrderCommand kCommands[] = {
      {Text::RunButton, Icon::Auto, {}, &R::CanRun, changeStatus<AIOrderStatus::Running>},
      {Text::StopButton, Icon::Held, {}, &R::CanStop, changeStatus<AIOrderStatus::Stopped>},
      {Text::CancelButton, Icon::Cancel, C::Cancel, &R::CanCancel, changeStatus<AIOrderStatus::Cancelled>},
      {Text::ReDoButton, Icon::Refresh, {}, &R::CanRedo, redo},
      {Text::PriceUpButton, Icon::Up, C::PricesUp, &R::CanAdjustPrice, StepTriggerPrices<true>},
      {Text::PriceDownButton, Icon::Down, C::PricesDown, &R::CanAdjustPrice, StepTriggerPrices<false>},
      {Text::ActPxUpButton, Icon::Up, C::ActionPriceUp, &R::CanAdjustPrice, StepActionPrice<true>},
      {Text::ActPxDownButton, Icon::Down, C::ActionPriceDown, &R::CanAdjustPrice, StepActionPrice<false>},
  };
  return kCommands;
}
