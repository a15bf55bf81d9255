#pragma once

#include "model/records/CSymbol.h"
#include "model/records/RiskProducts.h"

// Whether the account may buy the instrument: its kind has no special risks, or the client has accepted them.
inline bool HasProductRiskConsent(const CSymbol& symbol, const CAccountType& account) {
  const RiskProduct* product = findRiskProduct(symbol.InstrumentType);
  return !product || (account.*product->isTradable)();
}
