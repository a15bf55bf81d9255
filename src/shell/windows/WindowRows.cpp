#include <algorithm>

#include "resources/Text.h"
#include "shell/windows/WindowCatalogue.h"
#include "shell/windows/WindowKind.h"

namespace {

using K = WindowKind;
using R = WindowRow;
constexpr std::optional<Zone> A = Zone::HongKong, B = Zone::Global, EitherZone;

// In the order of WindowKind.
// clang-format off
constexpr WindowRow kRows[] = {
    {.kind = K::OrderInputHKG, .zone = A, .keeper = R::OrderPads, .pad = {.buys = true, .sells = true},
     .title = Text::PlaceOrderTitle, .hotkey = "PLACEORDER", .windowKey = "OrdInputHK", .positionKey = "OrdInputHK"},
    {.kind = K::OrderInputOCO, .zone = A, .isSpecialPad = true, .title = Text::PlaceOcoOrderTitle,
     .windowKey = "OrdInputOCO", .positionKey = "OrdInputOCO"},
    {.kind = K::OrderInputLongHKG, .zone = A, .keeper = R::OrderPads, .pad = {.buys = true, .sells = true},
     .title = Text::PlaceOrderStyle2Title, .hotkey = "PLACEORDER2",
     .windowKey = "OrdInputHK2", .positionKey = "OrdInputHK2"},
    {.kind = K::OrderInputQuickHKG, .zone = A, .keeper = R::OrderPads,
     .pad = {.sells = true, .isCycled = false, .isSmall = true},
     .title = Text::PlaceOrderStyle3Title, .hotkey = "PLACEORDER3",
     .windowKey = "OrdInputHK3", .positionKey = "OrdInputHK3"},
    {.kind = K::OrderInputS1, .zone = A, .keeper = R::OrderPads, .pad = {.buys = true, .isSmall = true},
     .title = Text::PlaceOrderStyle4Title, .windowKey = "OrdInputS1", .positionKey = "OrdInputS1"},
    {.kind = K::OrderInputS2, .zone = A, .keeper = R::OrderPads,
     .pad = {.buys = true, .sells = true, .isSmall = true}, .title = Text::PlaceOrderStyle5Title,
     .windowKey = "OrdInputS2", .positionKey = "OrdInputS2"},
    {.kind = K::OrderInputS3, .zone = A, .keeper = R::OrderPads, .pad = {.buys = true, .isSmall = true},
     .title = Text::PlaceOrderStyle6Title, .windowKey = "OrdInputS3", .positionKey = "OrdInputS3"},
    {.kind = K::OrderInputS4, .zone = A, .keeper = R::OrderPads,
     .pad = {.buys = true, .sells = true, .isSmall = true}, .title = Text::PlaceOrderStyle7Title,
     .windowKey = "OrdInputS4", .positionKey = "OrdInputS4"},
    {.kind = K::OrderInputS5, .zone = A, .keeper = R::OrderPads,
     .pad = {.buys = true, .sells = true, .isSmall = true}, .title = Text::PlaceOrderStyle8Title,
     .windowKey = "OrdInputS5", .positionKey = "OrdInputS5"},
    {.kind = K::OrderInputS6, .zone = A, .keeper = R::OrderPads,
     .pad = {.buys = true, .sells = true, .isSmall = true}, .title = Text::PlaceOrderStyle9Title,
     .windowKey = "OrdInputS6", .positionKey = "OrdInputS6"},
    {.kind = K::OrderSimpleInputHKGBuy, .zone = A, .keeper = R::OrderPads,
     .pad = {.buys = true, .turnsInto = K::OrderSimpleInputHKGSell},
     .title = Text::BuyInputTitle, .hotkey = "BUYINPUT", .windowKey = "OrdBuyHK", .positionKey = "OrdBuyHK"},
    {.kind = K::OrderSimpleInputHKGSell, .zone = A, .keeper = R::OrderPads,
     .pad = {.sells = true, .turnsInto = K::OrderSimpleInputHKGBuy}, .side = 1,
     .title = Text::SellInputTitle, .hotkey = "SELLINPUT", .windowKey = "OrdSellHK", .positionKey = "OrdSellHK"},
    {.kind = K::OrderSimpleAutoHKGBuy, .zone = A, .keeper = R::OrderPads,
     .pad = {.buys = true, .turnsInto = K::OrderSimpleAutoHKGSell, .isCycled = false},
     .title = Text::BuyAfterSellTitle, .hotkey = "BUYAUTO", .windowKey = "OrdBuyAutoHK", .positionKey = "OrdBuyAutoHK"},
    {.kind = K::OrderSimpleAutoHKGSell, .zone = A, .keeper = R::OrderPads,
     .pad = {.sells = true, .turnsInto = K::OrderSimpleAutoHKGBuy, .isCycled = false}, .side = 1,
     .title = Text::SellAfterBuyTitle, .hotkey = "SELLAUTO",
     .windowKey = "OrdSellAutoHK", .positionKey = "OrdSellAutoHK"},
    {.kind = K::OrderInputGreyBuy, .zone = A, .keeper = R::OrderPads,
     .pad = {.buys = true, .turnsInto = K::OrderInputGreySell, .isCycled = false}, .title = Text::BuyGreyOrderTitle,
     .windowKey = "OrdGreyBuy", .positionKey = "OrdGreyBuy", .isReopened = false},
    {.kind = K::OrderInputGreySell, .zone = A, .keeper = R::OrderPads,
     .pad = {.sells = true, .turnsInto = K::OrderInputGreyBuy, .isCycled = false}, .side = 1,
     .title = Text::SellGreyOrderTitle, .windowKey = "OrdGreySell", .positionKey = "OrdGreySell", .isReopened = false},
    {.kind = K::OrderInputGreyS1, .zone = A, .keeper = R::OrderPads,
     .pad = {.buys = true, .sells = true, .isCycled = false}, .title = Text::PlaceGreyOrderTitle,
     .windowKey = "OrdGreyS1", .positionKey = "OrdGreyS1", .isReopened = false},

    {.kind = K::OrderInputGlobal, .zone = B, .keeper = R::OrderPads, .pad = {.buys = true, .sells = true},
     .title = Text::PlaceOrderTitle, .hotkey = "PLACEORDER",
     .windowKey = "OrdInputGlobal", .positionKey = "OrdInputGlobal"},
    {.kind = K::OrderInputGlobalS1, .zone = B, .keeper = R::OrderPads, .pad = {.buys = true, .isSmall = true},
     .title = Text::PlaceOrderStyle2Title, .windowKey = "OrdInputGlobalS1", .positionKey = "OrdInputGlobalS1"},
    {.kind = K::OrderSimpleInputGlobalBuy, .zone = B, .keeper = R::OrderPads,
     .pad = {.buys = true, .turnsInto = K::OrderSimpleInputGlobalSell},
     .title = Text::BuyInputTitle, .hotkey = "BUYINPUT", .windowKey = "OrdBuyGlobal", .positionKey = "OrdBuyGlobal"},
    {.kind = K::OrderSimpleInputGlobalSell, .zone = B, .keeper = R::OrderPads,
     .pad = {.sells = true, .turnsInto = K::OrderSimpleInputGlobalBuy}, .side = 1,
     .title = Text::SellInputTitle, .hotkey = "SELLINPUT",
     .windowKey = "OrdSellGlobal", .positionKey = "OrdSellGlobal"},
    {.kind = K::OrderSimpleAutoGlobalBuy, .zone = B, .keeper = R::OrderPads,
     .pad = {.buys = true, .turnsInto = K::OrderSimpleAutoGlobalSell, .isCycled = false},
     .title = Text::BuyAfterSellTitle, .hotkey = "BUYAUTO",
     .windowKey = "OrdBuyAutoGlobal", .positionKey = "OrdBuyAutoGlobal"},
    {.kind = K::OrderSimpleAutoGlobalSell, .zone = B, .keeper = R::OrderPads,
     .pad = {.sells = true, .turnsInto = K::OrderSimpleAutoGlobalBuy, .isCycled = false}, .side = 1,
     .title = Text::SellAfterBuyTitle, .hotkey = "SELLAUTO",
     .windowKey = "OrdSellAutoGlobal", .positionKey = "OrdSellAutoGlobal"},
    {.kind = K::OrderFractionalShareInputGlobalBuy, .zone = B, .isSpecialPad = true, .side = 2,
     .title = Text::BuyFractionalShareOrderTitle},
    {.kind = K::OrderFractionalShareInputGlobalSell, .zone = B, .isSpecialPad = true, .side = 1,
     .title = Text::SellFractionalShareOrderTitle},
    {.kind = K::OrderInputOptions, .zone = B, .isSpecialPad = true, .title = Text::PlaceOptionsOrderTitle,
     .windowKey = "OrdInputOptions", .positionKey = "OrdInputOptions"},
    {.kind = K::OrderSimpleInputOptionsBuy, .zone = B, .isSpecialPad = true, .title = Text::BuyOptionsInputTitle,
     .windowKey = "OrdBuyGlobalOptions", .positionKey = "OrdBuyGlobalOptions"},
    {.kind = K::OrderSimpleInputOptionsSell, .zone = B, .isSpecialPad = true, .side = 1,
     .title = Text::SellOptionsInputTitle,
     .windowKey = "OrdSellGlobalOptions", .positionKey = "OrdSellGlobalOptions"},
    {.kind = K::OrderInputOCOGlobal, .zone = B, .isSpecialPad = true, .title = Text::PlaceGlobalOcoOrderTitle,
     .windowKey = "OrdInputOCOGlobal", .positionKey = "OrdInputOCOGlobal"},

    {.kind = K::OrderBookHKG, .zone = A, .keeper = R::OrderBooks, .title = Text::OrderBookTitle, .hotkey = "ORDERBOOK",
     .windowKey = "OrdBkHK", .positionKey = "OrdBkHK", .columnKey = "OrdBkHK"},
    {.kind = K::OrderBookGlobalView, .zone = B, .keeper = R::OrderBooks,
     .title = Text::OrderBookTitle, .hotkey = "ORDERBOOK",
     .windowKey = "OrdBkGlobal", .positionKey = "OrdBkGlobal", .columnKey = "OrdBkGlobal"},
    {.kind = K::OrderBookAlert, .zone = A, .positionKey = "OrdBkHK_Alert", .columnKey = "OrdBkAlert"},
    {.kind = K::OrderDetailView, .zone = A, .positionKey = "OrdDetail"},
    {.kind = K::OrderDetailGlobalView, .zone = B, .positionKey = "OrdDetailGlobal"},
    {.kind = K::AIOrdersInput, .keeper = R::AIOrderInputs, .hotkey = "AIORDER",
     .windowKey = "AIOrdInput", .positionKey = "AIOrdInput"},
    {.kind = K::AIOrdersController, .zone = A, .hotkey = "AIORDERCONTROLLER", .opensFromBothZones = true,
     .windowKey = "AIOrdController", .positionKey = "AIOrdController", .columnKey = "AIOrdBk"},
    {.kind = K::AIOrdersDetailView, .zone = A, .positionKey = "AIOrdDetail"},

    {.kind = K::CashSummaryView, .zone = A, .keeper = R::CashSummaries,
     .title = Text::IntegratedBalanceTitle, .hotkey = "INTEGRATEDBALANCE",
     .windowKey = "CshSmry", .positionKey = "CshSum"},
    {.kind = K::CashSummaryGlobalView, .zone = B, .title = Text::IntegratedBalanceTitle, .hotkey = "INTEGRATEDBALANCE",
     .windowKey = "CshSmryGlobal", .positionKey = "CshSumGlobal"},
    {.kind = K::InstrumentBalanceView, .zone = A, .title = Text::InstrumentBalanceTitle, .hotkey = "INSTRUMENTBALANCE",
     .windowKey = "InstBal", .positionKey = "InstBal", .columnKey = "InstBal"},
    {.kind = K::InstrumentBalanceGlobalView, .zone = B,
     .title = Text::InstrumentBalanceTitle, .hotkey = "INSTRUMENTBALANCE",
     .windowKey = "InstBalGlobal", .positionKey = "InstBalGlobal", .columnKey = "InstBalGlobal"},
    {.kind = K::CashBalanceView, .zone = A, .windowKey = "CshBal", .positionKey = "CshBal", .isReopened = false},
    {.kind = K::CashBalanceGlobalView, .zone = B, .title = Text::CashBalanceTitle, .hotkey = "CASHBALANCE",
     .windowKey = "CshBalGlobal", .positionKey = "CshBalGlobal"},
    {.kind = K::AssetAllocationView, .zone = A, .positionKey = "AsssetAllocate"},  // the name that servers know
    {.kind = K::CashVoucherView, .zone = A, .title = Text::CashVoucherTitle, .positionKey = "CshVchr"},
    {.kind = K::CashVoucherViewGlobal, .zone = B, .title = Text::CashVoucherTitle, .positionKey = "CshVchr"},
    {.kind = K::AccountInfoView, .title = Text::AccountInformationTitle, .hotkey = "ACCOUNTINFO",
     .positionKey = "AccInfo"},
    {.kind = K::AdditionalServicesView, .title = Text::AdditionalServicesTitle,
     .windowKey = "Services", .positionKey = "Services"},
    {.kind = K::TxnHistoryView, .zone = A, .title = Text::TransactionHistoryTitle, .positionKey = "Txn_Hist"},
    {.kind = K::TxnHistoryGlobalView, .zone = B, .title = Text::TransactionHistoryTitle,
     .positionKey = "Txn_HistGlobal"},
    {.kind = K::OrdersHistoryView, .zone = A, .title = Text::OrdersHistoryTitle, .positionKey = "Ord_Hist"},
    {.kind = K::OrdersHistoryGlobalView, .zone = B, .title = Text::OrdersHistoryTitle, .positionKey = "Ord_HistGlobal"},
    {.kind = K::PLEnquiryView, .zone = A, .title = Text::PLEnquiryTitle, .positionKey = "PLEnquiry"},
    {.kind = K::PLEnquiryViewGlobal, .zone = B, .title = Text::PLEnquiryTitle, .positionKey = "PLEnquiryGlobal"},
    {.kind = K::PLDetailView, .zone = A, .title = Text::PLDetailTitle, .positionKey = "PLDetail"},
    {.kind = K::PLDetailViewGlobal, .zone = B, .title = Text::PLDetailTitle, .positionKey = "PLDetailGlobal"},
    {.kind = K::FeeCalculatorView, .zone = A, .positionKey = "FeeCalc"},
    {.kind = K::FeeCalculatorGlobalView, .zone = B, .positionKey = "FeeCalc"},

    {.kind = K::RealTimeQuoteView, .zone = A, .title = Text::PriceQuoteTitle, .hotkey = "PRICEQUOTE",
     .windowKey = "RTQVw", .positionKey = "RTQVw"},
    {.kind = K::QuoteGlobalView, .zone = B, .title = Text::PriceQuoteTitle, .hotkey = "PRICEQUOTE",
     .windowKey = "QuoteGlobal", .positionKey = "QuoteGlobal"},
    {.kind = K::USQuoteView, .zone = B, .title = Text::UsQuoteTitle,
     .windowKey = "MultiQuoteUSEX", .positionKey = "MultiQuoteUSEX"},
    {.kind = K::USQuoteSubscriptionView, .zone = B, .title = Text::UsQuoteServiceTitle},
    {.kind = K::MiniQuoteView, .zone = A, .keeper = R::MiniQuotes,
     .title = Text::MiniQuoteTitle, .hotkey = "MINIQUOTE", .windowKey = "MiniQuote", .positionKey = "MiniQuote"},
    {.kind = K::OddLotEnquiryView, .zone = A, .keeper = R::OddLots,
     .title = Text::OddLotEnquiryTitle, .hotkey = "ODDLOT",
     .windowKey = "OddLotEnquiry", .positionKey = "OddLotEnquiry"},
    {.kind = K::CorvanMartQuoteView, .zone = A, .keeper = R::GreyQuotes,
     .title = Text::GreyMarketTradingMartMenu, .hotkey = "CORVANMARTQUOTE",
     .windowKey = "CorvanMartQuote", .positionKey = "CorvanMartQuote"},
    {.kind = K::MultiQuoteView, .zone = A, .title = Text::SseSzseMultiQuoteTitle,
     .windowKey = "MultiQuote", .positionKey = "MultiQuote"},
    {.kind = K::QuoteSSEView, .zone = A, .keeper = R::SSEQuotes, .title = Text::SseSzseSingleQuoteTitle,
     .windowKey = "QuoteSSE", .positionKey = "QuoteSSE", .isReopened = false},
    {.kind = K::TriggerPriceInput, .zone = A, .title = Text::PriceAlertTitle,
     .windowKey = "PriceInput", .positionKey = "PriceInput"},
    {.kind = K::TriggerPriceGlobalInput, .zone = B, .title = Text::PriceAlertTitle,
     .windowKey = "PriceInputGlobal", .positionKey = "PriceInputGlobal"},
    {.kind = K::TriggerPriceView, .zone = A, .title = Text::PriceAlertReportTitle,
     .windowKey = "PriceView", .positionKey = "PriceView", .columnKey = "TriggerPx"},
    {.kind = K::TriggerPriceGlobalView, .zone = B, .title = Text::PriceAlertReportTitle,
     .windowKey = "PriceViewGlobal", .positionKey = "PriceViewGlobal", .columnKey = "TriggerPxGlobal"},
    {.kind = K::TopTenView, .zone = A, .title = Text::Top10Title,
     .windowKey = "TopTen", .positionKey = "TopTen", .columnKey = "TopTen", .isReopened = false},
    {.kind = K::LocalIndicesView, .zone = A, .title = Text::LocalIndices, .opensFromBothZones = true,
     .windowKey = "LocalIndices", .positionKey = "LocalIndices", .columnKey = "Indices", .isReopened = false},
    {.kind = K::GlobalIndicesView, .zone = A, .title = Text::WorldIndices, .opensFromBothZones = true,
     .windowKey = "GlobalIndices", .positionKey = "GlobalIndices", .columnKey = "IndicesGlobal", .isReopened = false},
    {.kind = K::NoticeListView, .title = Text::NorlaNoticeTitle,
     .windowKey = "Notice", .positionKey = "Notice", .isReopened = false},
    {.kind = K::AdsListView, .title = Text::PromotionTitle,
     .windowKey = "Ads", .positionKey = "Ads", .isReopened = false},
    {.kind = K::HotPickListView, .title = Text::HotPickTitle, .isOfferedLocked = true,
     .windowKey = "HotPick", .positionKey = "HotPick", .isReopened = false},

    {.kind = K::SSOChangePINView, .title = Text::ChangePasswordTitle, .positionKey = "SSOChgPIN"},
    {.kind = K::ChangeLogonIDView, .title = Text::ChangeLoginIdTitle, .positionKey = "ChgID"},
    {.kind = K::EAccountView, .title = Text::AccountSwitchTitle, .positionKey = "EAccount"},
    {.kind = K::LogonHistoryView, .title = Text::LoginHistoryTitle, .positionKey = "Lgn_Hist"},
    {.kind = K::RiskDisclosureView, .title = Text::ProductRisksTitle, .positionKey = "RiskDisclosure"},
    {.kind = K::OptionView, .title = Text::PreferenceTitle},
    {.kind = K::ClockView, .windowKey = "Clock", .positionKey = "Clock"},
    {.kind = K::ReleaseHistoryView, .title = Text::ReleaseHistoryTitle, .positionKey = "ReleaseHistory"},
};
// clang-format on

constexpr bool isInOrder() {
  for (size_t i = 0; i < std::size(kRows); ++i)
    if (size_t(kRows[i].kind) != i) return false;
  return std::size(kRows) == size_t(WindowKind::Count);
}
static_assert(isInOrder());

}  // namespace

std::span<const WindowRow> WindowCatalogue::rows() { return kRows; }

const WindowRow& WindowCatalogue::row(WindowKind kind) { return kRows[size_t(kind)]; }

const WindowRow* WindowCatalogue::findWindowKey(const QString& windowKey) {
  const auto names = [&](const WindowRow& row) {
    return *row.windowKey && windowKey == QLatin1String("HV_W_") + QLatin1String(row.windowKey);
  };
  const auto row = std::find_if(std::begin(kRows), std::end(kRows), names);
  return row == std::end(kRows) ? nullptr : &*row;
}
