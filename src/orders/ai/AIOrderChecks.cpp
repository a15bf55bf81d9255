#include "orders/ai/AIOrderChecks.h"

#include "model/LotMath.h"
#include "model/records/AIOrderRecord.h"
#include "model/records/CSymbol.h"
#include "orders/ai/AIOrderTexts.h"
#include "resources/Text.h"

namespace {

bool watchesBids(const AIOrderRecord& order) {
  return order.BidQueueIncQty > 0 || order.BidFilledQty > 0 || order.BidQueueRatio > 0 || order.BidQueueQty > 0 ||
         !order.BidQueueBrokerID.isEmpty();
}

bool watchesAsks(const AIOrderRecord& order) {
  return order.AskQueueIncQty > 0 || order.AskFilledQty > 0 || order.AskQueueRatio > 0 || order.AskQueueQty > 0 ||
         !order.AskQueueBrokerID.isEmpty();
}

// True for a price on a tick. A side that is not watched needs no price; on one that is watched, the condition would
// never hold without it.
bool isTriggerPrice(double price, const CSymbol& symbol, bool isWatched) {
  return price > 0 ? symbol.IsOnTick(price) : !isWatched;
}

}  // namespace

std::optional<AIOrderFault> findActionFault(const AIOrderRecord& order) {
  using F = AIOrderFault;
  if (order.ActionSymbol.isEmpty()) return F{Text::FillInSymbol, F::ActionSymbol};
  const CSymbol* symbol = actionOf(order).loaded();
  if (!symbol) return F{Text::InvalidSymbol, F::ActionSymbol};
  if (order.ActionSide.isEmpty()) return F{Text::FillInSide, F::Side};
  if (order.ActionQty < 1) return F{Text::FillInQuantity, F::Quantity};
  if (order.ActionPx <= 0) return F{Text::FillInPrice, F::Price};
  if (!symbol->IsOnTick(order.ActionPx)) return F{Text::PriceNotOnSpread, F::Price};
  const bool isOddLot = order.ActionQty <= symbol->LotSize;
  if (symbol->LotSize <= 0 || !(isOddLot || isWholeLots(order.ActionQty, symbol->LotSize)))
    return F{Text::NotWholeLots, F::Quantity};
  return {};
}

std::optional<AIOrderFault> findAIOrderFault(const AIOrderRecord& order) {
  using F = AIOrderFault;
  if (order.Symbol.isEmpty()) return F{Text::FillInSymbol, F::TriggerSymbol};
  const CSymbol* watched = triggerOf(order).loaded();
  if (!watched) return F{Text::InvalidSymbol, F::TriggerSymbol};
  if (const auto fault = findActionFault(order)) return fault;
  if (!order.ConditionControl.contains(u'Y')) return F{Text::NoTriggerConditionSelected, F::None};
  if (!isTriggerPrice(order.BidPx, *watched, watchesBids(order) || !watchesAsks(order)))
    return F{Text::TriggerNotOnSpread, F::TriggerBid};
  if (!isTriggerPrice(order.AskPx, *watched, watchesAsks(order))) return F{Text::TriggerNotOnSpread, F::TriggerAsk};
  return {};
}
