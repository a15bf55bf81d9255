#include "model/records/RiskProducts.h"

#include <algorithm>

#include "resources/Text.h"

namespace {

constexpr RiskProduct kProducts[] = {
    {"CBBC",
     Text::ProductCbbc,
     &CAccountType::IsCbbcFlagSet,
     Text::CbbcNotAllowed,
     Text::CbbcDisclosure,
     {Text::CbbcRisks},
     Text::CbbcQuestionnaire},
    {"WRNT",
     Text::ProductWarrants,
     &CAccountType::IsWarrantFlagSet,
     Text::WarrantsNotAllowed,
     Text::WarrantDisclosure,
     {Text::WarrantRisks},
     Text::WarrantQuestionnaire},
    {"ETF",
     Text::ProductEtf,
     &CAccountType::IsEtfFlagSet,
     Text::EtfNotAllowed,
     Text::EtfDisclosure,
     {Text::EtfRisks},
     Text::EtfQuestionnaire},
    {"LVRGED",
     Text::ProductLeveraged,
     &CAccountType::IsLeveragedFlagSet,
     Text::LeveragedNotAllowed,
     Text::LeveragedDisclosure,
     {Text::LeveragedRisks},
     Text::LeveragedQuestionnaire},
    {"INWRNT",
     Text::ProductInlineWarrants,
     &CAccountType::IsInlineWarrantFlagSet,
     Text::InlineWarrantsNotAllowed,
     Text::InlineWarrantDisclosure,
     {Text::InlineWarrantRisks},
     Text::InlineWarrantQuestionnaire},
    {"CRYPTO",
     Text::ProductVirtualAssets,
     &CAccountType::IsCryptoFlagSet,
     Text::VirtualAssetsNotAllowed,
     Text::VirtualAssetDisclosure,
     {Text::VirtualAssetRisks, Text::VirtualAssetDerivativeRisks},
     Text::VirtualAssetQuestionnaire},
    {"TBOND",
     Text::ProductUsTreasury,
     &CAccountType::IsTBondFlagSet,
     Text::UsTreasuryNotAllowed,
     Text::UsTreasuryDisclosure,
     {Text::BondRisks},
     Text::UsTreasuryQuestionnaire,
     true},
};

}  // namespace

std::span<const RiskProduct> riskProducts() { return kProducts; }

const RiskProduct* findRiskProduct(const QString& instrumentType) {
  const auto found = std::find_if(std::begin(kProducts), std::end(kProducts), [&](const RiskProduct& product) {
    return instrumentType == QLatin1String(product.instrumentType);
  });
  return found == std::end(kProducts) ? nullptr : found;
}
