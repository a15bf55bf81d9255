#include "orders/ai/AIOrderCommands.h"

#include "controls/edit/SteppedNumber.h"
#include "model/records/AIOrderRecord.h"
#include "orders/ai/AIOrderColumns.h"
#include "orders/ai/AIOrderRequests.h"
#include "orders/ai/AIOrderTexts.h"
#include "resources/Text.h"

namespace {

using R = AIOrderRecord;

template <const char* status>
void setStatus(R& order) {
  order.Status = QLatin1String(status);
}

// Steps the prices of the watched sides. A side that is not watched has no price, and gets none.
template <bool up>
void stepTriggerPrices(R& order) {
  for (double* price : {&order.BidPx, &order.AskPx})
    if (*price > 0) *price = steppedPrice(triggerOf(order).loaded(), *price, up);
}

template <bool up>
void stepActionPrice(R& order) {
  order.ActionPx = steppedPrice(actionOf(order).loaded(), order.ActionPx, up);
}

QString statusRequest(const R& order) { return BuildAIOrdersUpdateStatus(order, AIOrderPart::Trigger, order.Status); }

template <AIOrderPart part>
QString priceRequest(const R& order) {
  return BuildAIOrdersUpdate(order, part);
}

}  // namespace

std::span<const AIOrderCommand> aiOrderCommands() {
  namespace C = AIOrderColumn;
  namespace S = AIOrderStatus;
  using enum AIOrderPart;
  using enum AIOrderCommand::Terms;
  using look::Icon;
  static const AIOrderCommand kCommands[] = {
      {Text::RunButton, Icon::Auto, {}, &R::CanRun, Checked, setStatus<S::Running>, statusRequest},
      {Text::StopButton, Icon::Held, {}, &R::CanStop, Whatever, setStatus<S::Stopped>, statusRequest},
      {Text::CancelOrderButton, Icon::Cancel, C::Cancel, &R::CanCancel, Whatever, setStatus<S::Cancelled>,
       statusRequest},
      {Text::ReDoButton, Icon::Refresh, {}, &R::CanRedo, Checked, setStatus<S::Running>, BuildAIOrdersInsert},
      {Text::PriceUpButton, Icon::Up, C::PricesUp, &R::CanAdjustPrice, Checked, stepTriggerPrices<true>,
       priceRequest<Trigger>},
      {Text::PriceDownButton, Icon::Down, C::PricesDown, &R::CanAdjustPrice, Checked, stepTriggerPrices<false>,
       priceRequest<Trigger>},
      {Text::ActPxUpButton, Icon::Up, C::ActionPriceUp, &R::CanAdjustPrice, Checked, stepActionPrice<true>,
       priceRequest<Action>},
      {Text::ActPxDownButton, Icon::Down, C::ActionPriceDown, &R::CanAdjustPrice, Checked, stepActionPrice<false>,
       priceRequest<Action>},
  };
  return kCommands;
}
