#include "orders/ai/AIOrderChecks.h"

#include "model/LotMath.h"
#include "model/records/AIOrderRecord.h"
#include "model/records/CSymbol.h"
#include "orders/ai/AIOrderTexts.h"
#include "resources/Text.h"

std::optional<AIOrderFault> findAIOrderFault(const AIOrderRecord& order) {
  using F = AIOrderFault;
  const CSymbol* symbol = actionOf(order).loaded();
  if (order.Symbol.isEmpty()) return F{Text::FillInSymbol, F::TriggerSymbol};
  if (!triggerOf(order).loaded()) return F{Text::InvalidSymbol, F::TriggerSymbol};
  if (order.ActionSymbol.isEmpty()) return F{Text::FillInSymbol, F::ActionSymbol};
  if (!symbol) return F{Text::InvalidSymbol, F::ActionSymbol};
  if (order.ActionSide.isEmpty()) return F{Text::FillInSide, F::Side};
  if (order.ActionQty < 1) return F{Text::FillInQuantity, F::Quantity};
  if (!symbol->IsOnTick(order.ActionPx)) return F{Text::PriceNotOnSpread, F::Price};
  const bool isOddLot = order.ActionQty <= symbol->LotSize;
  if (symbol->LotSize <= 0 || !(isOddLot || isWholeLots(order.ActionQty, symbol->LotSize)))
    return F{Text::NotWholeLots, F::Quantity};
  if (!order.ConditionControl.contains(u'Y')) return F{Text::NoTriggerConditionSelected, F::None};
  return {};
}
