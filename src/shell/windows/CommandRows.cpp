#include <algorithm>
#include <iterator>

#include "resources/Text.h"
#include "shell/windows/CommandTable.h"

namespace {

using K = WindowKind;
constexpr std::optional<Zone> InA = Zone::HongKong, InB = Zone::Global, Both;
constexpr CommandRow::UnderLock Always{true, true}, Unlocked{false, false}, Greyed{true, false}, Idle{false, true};
constexpr K None = K::Count;

constexpr CommandRow kCommandRows[] = {
    // Order pads, Hong Kong
    {32771, Text::PlaceOrderTitle, InA, Unlocked, "PLACEORDER", K::OrderInputHKG},
    {32846, Text::PlaceOrderStyle2Title, InA, Unlocked, "PLACEORDER2", K::OrderInputLongHKG},
    {32893, Text::PlaceOrderStyle3Title, InA, Unlocked, "PLACEORDER3", K::OrderInputQuickHKG},
    {32931, Text::PlaceOrderStyle4Title, InA, Unlocked, "", K::OrderInputS1},
    {32932, Text::PlaceOrderStyle5Title, InA, Unlocked, "", K::OrderInputS2},
    {32934, Text::PlaceOrderStyle6Title, InA, Unlocked, "", K::OrderInputS3},
    {32935, Text::PlaceOrderStyle7Title, InA, Unlocked, "", K::OrderInputS4},
    {32943, Text::PlaceOrderStyle8Title, InA, Unlocked, "", K::OrderInputS5},
    {32956, Text::PlaceOrderStyle9Title, InA, Unlocked, "", K::OrderInputS6},
    {32790, Text::BuyInputTitle, InA, Unlocked, "BUYINPUT", K::OrderSimpleInputHKGBuy},
    {32791, Text::SellInputTitle, InA, Unlocked, "SELLINPUT", K::OrderSimpleInputHKGSell},
    {32906, Text::BuyGreyOrderTitle, InA, Unlocked, "", K::OrderInputGreyBuy},
    {32907, Text::SellGreyOrderTitle, InA, Unlocked, "", K::OrderInputGreySell},
    {32944, Text::PlaceGreyOrderTitle, InA, Unlocked, "", K::OrderInputGreyS1},
    {32891, Text::BuyAfterSellTitle, InA, Unlocked, "BUYAUTO", K::OrderSimpleAutoHKGBuy},
    {32892, Text::SellAfterBuyTitle, InA, Unlocked, "SELLAUTO", K::OrderSimpleAutoHKGSell},
    {32902, Text::PlaceOcoOrderTitle, InA, Unlocked, "", K::OrderInputOCO},
    {32863, 0, Both, Unlocked, "AIORDER", K::AIOrdersInput},
    {32865, 0, Both, Unlocked, "AIORDERCONTROLLER", K::AIOrdersController},
    // Quotes and alerts, Hong Kong
    {32773, Text::PriceQuoteTitle, InA, Unlocked, "PRICEQUOTE", K::RealTimeQuoteView},
    {32811, Text::MiniQuoteTitle, InA, Unlocked, "MINIQUOTE", K::MiniQuoteView},
    {32909, Text::OddLotEnquiryTitle, InA, Unlocked, "ODDLOT", K::OddLotEnquiryView},
    {32882, Text::SseSzseMultiQuoteTitle, InA, Unlocked, "", K::MultiQuoteView},
    {32885, Text::SseSzseSingleQuoteTitle, InA, Unlocked, "", K::QuoteSSEView},
    {32916, Text::GreyMarketTradingMartMenu, InA, Unlocked, "CORVANMARTQUOTE", K::CorvanMartQuoteView},
    {32881, Text::GreyMarketTradingMartMenu, InA, Unlocked, "CORVANMARTQUOTE", K::CorvanMartQuoteView},
    {32815, Text::PriceAlertTitle, InA, Unlocked, "", K::TriggerPriceInput},
    {32818, Text::PriceAlertReportTitle, InA, Unlocked, "", K::TriggerPriceView},
    // Orders and balances, Hong Kong
    {32772, Text::OrderBookTitle, InA, Unlocked, "ORDERBOOK", K::OrderBookHKG},
    {32774, Text::IntegratedBalanceTitle, InA, Unlocked, "INTEGRATEDBALANCE", K::CashSummaryView},
    {32775, Text::InstrumentBalanceTitle, InA, Unlocked, "INSTRUMENTBALANCE", K::InstrumentBalanceView},
    {32859, 0, InA, Unlocked, "", K::AssetAllocationView},
    {32792, Text::CashVoucherTitle, InA, Unlocked, "", K::CashVoucherView},
    {32777, Text::TransactionHistoryTitle, InA, Unlocked, "", K::TxnHistoryView},
    {32802, Text::OrdersHistoryTitle, InA, Unlocked, "", K::OrdersHistoryView},
    {32914, Text::PLEnquiryTitle, InA, Unlocked, "", K::PLEnquiryView},
    {32913, Text::PLDetailTitle, InA, Unlocked, "", K::PLDetailView},
    // Order pads, global
    {32822, Text::PlaceOrderTitle, InB, Unlocked, "PLACEORDER", K::OrderInputGlobal},
    {32955, Text::PlaceOrderStyle2Title, InB, Unlocked, "", K::OrderInputGlobalS1},
    {32841, Text::BuyInputTitle, InB, Unlocked, "BUYINPUT", K::OrderSimpleInputGlobalBuy},
    {32843, Text::SellInputTitle, InB, Unlocked, "SELLINPUT", K::OrderSimpleInputGlobalSell},
    {32947, Text::BuyAfterSellTitle, InB, Unlocked, "BUYAUTO", K::OrderSimpleAutoGlobalBuy},
    {32948, Text::SellAfterBuyTitle, InB, Unlocked, "SELLAUTO", K::OrderSimpleAutoGlobalSell},
    {32957, Text::PlaceGlobalOcoOrderTitle, InB, Unlocked, "", K::OrderInputOCOGlobal},
    {32953, Text::BuyFractionalShareOrderTitle, InB, Unlocked, "", K::OrderFractionalShareInputGlobalBuy},
    {32951, Text::SellFractionalShareOrderTitle, InB, Unlocked, "", K::OrderFractionalShareInputGlobalSell},
    {32890, Text::PlaceOptionsOrderTitle, InB, Unlocked, "", K::OrderInputOptions},
    {32884, Text::BuyOptionsInputTitle, InB, Unlocked, "", K::OrderSimpleInputOptionsBuy},
    {32889, Text::SellOptionsInputTitle, InB, Unlocked, "", K::OrderSimpleInputOptionsSell},
    // Quotes and alerts, global
    {32833, Text::PriceQuoteTitle, InB, Unlocked, "PRICEQUOTE", K::QuoteGlobalView},
    {32919, Text::UsQuoteTitle, InB, Unlocked, "", K::USQuoteView},
    {32918, Text::UsQuoteServiceTitle, InB, Unlocked, "", K::USQuoteSubscriptionView},
    {32942, Text::PriceAlertTitle, InB, Unlocked, "", K::TriggerPriceGlobalInput},
    {32941, Text::PriceAlertReportTitle, InB, Unlocked, "", K::TriggerPriceGlobalView},
    // Orders and balances, global
    {32827, Text::OrderBookTitle, InB, Unlocked, "ORDERBOOK", K::OrderBookGlobalView},
    {32825, Text::IntegratedBalanceTitle, InB, Unlocked, "INTEGRATEDBALANCE", K::CashSummaryGlobalView},
    {32826, Text::InstrumentBalanceTitle, InB, Unlocked, "INSTRUMENTBALANCE", K::InstrumentBalanceGlobalView},
    {32829, Text::CashBalanceTitle, InB, Unlocked, "CASHBALANCE", K::CashBalanceGlobalView},
    {32922, Text::CashVoucherTitle, InB, Unlocked, "", K::CashVoucherViewGlobal},
    {32831, Text::TransactionHistoryTitle, InB, Unlocked, "", K::TxnHistoryGlobalView},
    {32832, Text::OrdersHistoryTitle, InB, Unlocked, "", K::OrdersHistoryGlobalView},
    {32925, Text::PLEnquiryTitle, InB, Unlocked, "", K::PLEnquiryViewGlobal},
    {32924, Text::PLDetailTitle, InB, Unlocked, "", K::PLDetailViewGlobal},
    // The user, their account and their settings
    {32801, Text::AccountInformationTitle, Both, Unlocked, "ACCOUNTINFO", K::AccountInfoView},
    {32782, Text::ChangePasswordTitle, Both, Unlocked, "", K::SSOChangePINView},
    {32783, Text::ChangeLoginIdTitle, Both, Unlocked, "", K::ChangeLogonIDView},
    {32911, Text::AccountSwitchTitle, Both, Unlocked, "", K::EAccountView},
    {32785, Text::LoginHistoryTitle, Both, Unlocked, "", K::LogonHistoryView},
    {32899, Text::LastLoginAt, Both, Idle, "", K::LogonHistoryView},
    {kPreferences, Text::PreferenceTitle, Both, Unlocked, "", K::OptionView},
    {32855, Text::HkExchangeMenu, InA, Greyed, "", None},
    {32856, Text::GlobalExchangeMenu, InB, Greyed, "", None},
    // News, services and pages
    {32803, Text::NorlaNoticeTitle, Both, Unlocked, "", K::NoticeListView},
    {32880, Text::PromotionTitle, Both, Unlocked, "", K::AdsListView},
    {32862, Text::HotPickTitle, Both, Idle, "", K::HotPickListView},
    {32869, Text::Top10Title, InA, Unlocked, "", K::TopTenView},
    {32870, Text::LocalIndices, Both, Unlocked, "", K::LocalIndicesView},
    {32871, Text::WorldIndices, Both, Unlocked, "", K::GlobalIndicesView},
    {kAdditionalServices, Text::AdditionalServicesTitle, Both, Unlocked, "", K::AdditionalServicesView},
    {32915, Text::ProductRisksTitle, Both, Unlocked, "", K::RiskDisclosureView},
    {32806, Text::ResearchReportTitle, Both, Always, "", None},
    {32837, Text::CustomerSuggestionsTitle, Both, Always, "", None},
    {32866, Text::UserGuide, Both, Greyed, "", None},
    {32929, Text::AlgoModifyGuideTitle, Both, Greyed, "", None},
    {32930, Text::InvestmentEduZoneTitle, Both, Greyed, "", None},
    {32850, Text::ReleaseHistoryTitle, Both, Unlocked, "", K::ReleaseHistoryView},
    {kBasicPriceNotice, Text::BasicMarketPrice, Both, Always, "", None},
    {kNorthboundNotice, Text::Disclaimer, Both, Always, "", None},
    // The program and its windows
    {32794, Text::English, Both, Always, "", None},
    {32797, Text::TraditionalChinese, Both, Always, "", None},
    {32798, Text::SimplifiedChinese, Both, Always, "", None},
    {32857, Text::LoadDefaultLayoutTitle, Both, Unlocked, "", None},
    {32781, Text::LoadLayoutTitle, Both, Unlocked, "", None},
    {32780, Text::SaveLayoutTitle, Both, Unlocked, "", None},
    {32813, Text::ToggleLayoutLock, Both, Always, "LOCKLAYOUT", None},
    {32839, 0, Both, Always, "", None},
    {32784, Text::LockApplicationTitle, Both, Always, "", None},
    {32800, Text::ExitMenu, Both, Always, "", None},
    {57650, Text::CascadeMenu, Both, Always, "", None},
    {57651, Text::TileMenu, Both, Always, "", None},
    {57649, Text::ArrangeIconsMenu, Both, Always, "", None},
    {57664, Text::AboutTitle, Both, Unlocked, "", None},
};

}  // namespace

const CommandRow* CommandTable::row(int command) {
  const auto row = std::ranges::find(kCommandRows, command, &CommandRow::command);
  return row == std::end(kCommandRows) ? nullptr : row;
}

const CommandRow* CommandTable::findAction(const QString& action, Zone zone) {
  if (action.isEmpty()) return nullptr;
  const auto row = std::ranges::find_if(
      kCommandRows, [&](const CommandRow& r) { return action == QLatin1String(r.hotkey) && r.worksIn(zone); });
  return row == std::end(kCommandRows) ? nullptr : row;
}
