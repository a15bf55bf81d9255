#include "orders/ticket/FillRules.h"

FillFit fitOf(const InstrumentKey& order, const InstrumentKey& pad, bool isSymbolLocked, bool isExchangeLocked) {
  if (!isSymbolLocked) return FillFit::Whole;
  if (order == pad) return FillFit::SameSymbol;
  if (isExchangeLocked) return FillFit::ClearsNumbers;
  return order.exchange == pad.exchange ? FillFit::WithoutPrice : FillFit::UnlocksAll;
}
