#include "orders/ticket/ProductRisk.h"

#include "model/records/AccountRecords.h"
#include "model/records/CSymbol.h"

namespace {

constexpr ProductRisk kProducts[] = {
    {"CBBC", 5, 105800, 105820, 105810, 200214, 0},
    {"WRNT", 6, 105801, 105821, 105811, 200215, 0},
    {"ETF", 7, 105802, 105822, 105812, 200216, 0},
    {"LVRGED", 13, 105803, 105823, 105813, 200217, 0},
    {"INWRNT", 15, 105804, 105824, 105814, 200218, 0},
    {"CRYPTO", 18, 105805, 105825, 105815, 200219, 200220},
    // It has no statement of its own: the general explanation is all there is to read.
    {"TBOND", 20, 0, 300006, 0, 0, 0},
};

}  // namespace

const ProductRisk* missingConsent(const CSymbol& symbol, const CAccountType& account) {
  for (const ProductRisk& product : kProducts)
    if (symbol.InstrumentType == QLatin1String(product.productType))
      return account.StatusFlag.size() > product.consentFlag && account.StatusFlag[product.consentFlag] == u'Y'
                 ? nullptr
                 : &product;
  return nullptr;
}
