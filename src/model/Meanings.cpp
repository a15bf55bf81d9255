#include "model/Meanings.h"

#include "model/ModelHost.h"
#include "resources/Text.h"

namespace {

constexpr struct {
  int text, meaning;
} kMeanings[] = {
    {Text::BuyAfterSellTitle, Text::BuyThenSellTip},
    {Text::SellAfterBuyTitle, Text::SellThenBuyTip},
    {Text::BuyCentsFromLastSold, Text::CentsTip},
    {Text::SellCentsFromLastBought, Text::CentsTip},
    {Text::EffectiveDate, Text::LastDayOfAlertTip},
    {Text::OcoNewPrice, Text::NewOcoPriceTip},
    {Text::OcoNewPriceLabel, Text::NewOcoTriggerPriceTip},
    {Text::Remaining, Text::TradedTodayTip},
    {Text::ShowNonZeroRemaining, Text::OnlyTradedTodayTip},
    {Text::Compensate, Text::OffsetAmountTip},
    {Text::ValueDate, Text::TradeDateTip},
    {Text::WithdrawalAmountNote, Text::MaxWithdrawalTip},
};

// Captions such as "Best Bid + 10", which follow each other in the text table.
bool isPriceStepsAway(int textId) { return textId >= Text::BestBidPlus1 && textId <= Text::BestAskPlus8Send; }

}  // namespace

QString meaningOf(int textId) {
  if (isPriceStepsAway(textId)) return textOf(Text::PriceStepsTip);
  for (const auto& [text, meaning] : kMeanings)
    if (text == textId) return textOf(meaning);
  return {};
}
