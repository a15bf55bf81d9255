#include "model/records/RiskProducts.h"

#include <algorithm>

namespace {

constexpr RiskProduct kProducts[] = {
    {"CBBC", 105800, &CAccountType::IsCbbcFlagSet, 105820, 105810, {200214}, 105830},
    {"WRNT", 105801, &CAccountType::IsWarrantFlagSet, 105821, 105811, {200215}, 105831},
    {"ETF", 105802, &CAccountType::IsEtfFlagSet, 105822, 105812, {200216}, 105832},
    {"LVRGED", 105803, &CAccountType::IsLeveragedFlagSet, 105823, 105813, {200217}, 105833},
    {"INWRNT", 105804, &CAccountType::IsInlineWarrantFlagSet, 105824, 105814, {200218}, 105834},
    {"CRYPTO", 105805, &CAccountType::IsCryptoFlagSet, 105825, 105815, {200219, 200220}, 105835},
    {"TBOND", 105806, &CAccountType::IsTBondFlagSet, 105826, 105816, {200221}, 105836, true},
};

}  // namespace

std::span<const RiskProduct> riskProducts() { return kProducts; }

const RiskProduct* findRiskProduct(const QString& instrumentType) {
  const auto found = std::find_if(std::begin(kProducts), std::end(kProducts), [&](const RiskProduct& product) {
    return instrumentType == QLatin1String(product.instrumentType);
  });
  return found == std::end(kProducts) ? nullptr : found;
}
