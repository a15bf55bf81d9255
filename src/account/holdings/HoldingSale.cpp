#include "account/holdings/HoldingSale.h"

#include <cmath>

#include "model/InstrumentKey.h"
#include "model/records/CSymbol.h"
#include "model/records/RecordLookup.h"
#include "model/records/ReferenceRecords.h"

HoldingSale saleOf(const CInstrumentBalance& holding, Zone zone) {
  const CExchange* exchange = lookUpExchange(holding.Exchange);
  if (zone.isGlobal() && !(exchange && exchange->AllowTrade)) return {HoldingSale::NotPossible};
  const double sellable = zone.pick(holding.MaxSellLedger, holding.Ledger);
  if (sellable <= 0) return {HoldingSale::NothingToSell};
  const CSymbol* symbol = InstrumentKey{holding.Symbol, holding.Exchange}.loaded();
  if (!symbol || symbol->LotSize < 1) return {HoldingSale::NotPossible};

  const bool takesOddLots = zone.isHongKong() && isMainland(holding.Exchange);
  const QString orderType = QLatin1String(zone.pick(takesOddLots ? "EL" : "LL", "PL"));
  const double shares = std::trunc(holding.Ledger), oddLot = std::fmod(shares, symbol->LotSize);
  if (oddLot == 0 || takesOddLots) return {HoldingSale::Whole, sellable, 0, orderType};
  if (holding.Ledger < symbol->LotSize) return {HoldingSale::NothingToSell};
  return {HoldingSale::WholeLotsOnly, shares - oddLot, oddLot, orderType};
}
