#include "orders/ticket/FillRules.h"

#include "orders/ticket/Exchanges.h"

FillFit fitOf(const InstrumentKey& order, const InstrumentKey& pad, bool isSymbolLocked, bool isExchangeLocked,
              Zone zone) {
  if (!isSymbolLocked) return FillFit::Whole;
  if (order == pad) return FillFit::SameSymbol;
  const bool staysLocked = zone.isGlobal() || isExchangeLocked || order.exchange == pad.exchange;
  return staysLocked ? FillFit::OnlyClearsPrice : FillFit::UnlocksAll;
}

double handedPrice(double price, const QString& exchange, Zone zone) {
  return zone.isGlobal() ? RoundPriceToExchangePrecision(price, exchange) : price;
}
