#pragma once

#include "model/records/CSymbol.h"
#include "model/records/RiskProducts.h"

// The product whose risks the account must accept before it buys the instrument. Null when there is nothing to accept.
inline const RiskProduct* missingConsent(const CSymbol& symbol, const CAccountType& account) {
  const RiskProduct* product = findRiskProduct(symbol.InstrumentType);
  return product && !(account.*product->isTradable)() ? product : nullptr;
}
