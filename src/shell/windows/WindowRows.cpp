#include <algorithm>

#include "shell/windows/WindowCatalogue.h"

namespace {

using K = WindowKind;
using R = WindowRow;
constexpr std::optional<Zone> A = Zone::HongKong, B = Zone::Global, EitherZone;

// In the order of WindowKind.
// clang-format off
constexpr WindowRow kRows[] = {
    {.kind = K::OrderInputHKG, .zone = A, .keeper = R::OrderPads, .pad = {.buys = true, .sells = true},
     .windowKey = "OrdInputHK", .positionKey = "OrdInputHK"},
    {.kind = K::OrderInputOCO, .zone = A, .windowKey = "OrdInputOCO", .positionKey = "OrdInputOCO"},
    {.kind = K::OrderInputLongHKG, .zone = A, .keeper = R::OrderPads, .pad = {.buys = true, .sells = true},
     .windowKey = "OrdInputHK2", .positionKey = "OrdInputHK2"},
    {.kind = K::OrderInputQuickHKG, .zone = A, .keeper = R::OrderPads,
     .pad = {.sells = true, .isCycled = false, .isSmall = true},
     .windowKey = "OrdInputHK3", .positionKey = "OrdInputHK3"},
    {.kind = K::OrderInputS1, .zone = A, .keeper = R::OrderPads, .pad = {.buys = true, .isSmall = true},
     .windowKey = "OrdInputS1", .positionKey = "OrdInputS1"},
    {.kind = K::OrderInputS2, .zone = A, .keeper = R::OrderPads,
     .pad = {.buys = true, .sells = true, .isSmall = true},
     .windowKey = "OrdInputS2", .positionKey = "OrdInputS2"},
    {.kind = K::OrderInputS3, .zone = A, .keeper = R::OrderPads, .pad = {.buys = true, .isSmall = true},
     .windowKey = "OrdInputS3", .positionKey = "OrdInputS3"},
    {.kind = K::OrderInputS4, .zone = A, .keeper = R::OrderPads,
     .pad = {.buys = true, .sells = true, .isSmall = true},
     .windowKey = "OrdInputS4", .positionKey = "OrdInputS4"},
    {.kind = K::OrderInputS5, .zone = A, .keeper = R::OrderPads,
     .pad = {.buys = true, .sells = true, .isSmall = true},
     .windowKey = "OrdInputS5", .positionKey = "OrdInputS5"},
    {.kind = K::OrderInputS6, .zone = A, .keeper = R::OrderPads,
     .pad = {.buys = true, .sells = true, .isSmall = true},
     .windowKey = "OrdInputS6", .positionKey = "OrdInputS6"},
    {.kind = K::OrderSimpleInputHKGBuy, .zone = A, .keeper = R::OrderPads,
     .pad = {.buys = true, .turnsInto = K::OrderSimpleInputHKGSell},
     .windowKey = "OrdBuyHK", .positionKey = "OrdBuyHK"},
    {.kind = K::OrderSimpleInputHKGSell, .zone = A, .keeper = R::OrderPads,
     .pad = {.sells = true, .turnsInto = K::OrderSimpleInputHKGBuy}, .side = 1,
     .windowKey = "OrdSellHK", .positionKey = "OrdSellHK"},
    {.kind = K::OrderSimpleAutoHKGBuy, .zone = A, .keeper = R::OrderPads,
     .pad = {.buys = true, .turnsInto = K::OrderSimpleAutoHKGSell, .isCycled = false},
     .windowKey = "OrdBuyAutoHK", .positionKey = "OrdBuyAutoHK"},
    {.kind = K::OrderSimpleAutoHKGSell, .zone = A, .keeper = R::OrderPads,
     .pad = {.sells = true, .turnsInto = K::OrderSimpleAutoHKGBuy, .isCycled = false}, .side = 1,
     .windowKey = "OrdSellAutoHK", .positionKey = "OrdSellAutoHK"},
    {.kind = K::OrderInputGreyBuy, .zone = A, .keeper = R::OrderPads,
     .pad = {.buys = true, .turnsInto = K::OrderInputGreySell, .isCycled = false},
     .windowKey = "OrdGreyBuy", .positionKey = "OrdGreyBuy", .isReopened = false},
    {.kind = K::OrderInputGreySell, .zone = A, .keeper = R::OrderPads,
     .pad = {.sells = true, .turnsInto = K::OrderInputGreyBuy, .isCycled = false}, .side = 1,
     .windowKey = "OrdGreySell", .positionKey = "OrdGreySell", .isReopened = false},
    {.kind = K::OrderInputGreyS1, .zone = A, .keeper = R::OrderPads,
     .pad = {.buys = true, .sells = true, .isCycled = false},
     .windowKey = "OrdGreyS1", .positionKey = "OrdGreyS1", .isReopened = false},

    {.kind = K::OrderInputGlobal, .zone = B, .keeper = R::OrderPads, .pad = {.buys = true, .sells = true},
     .windowKey = "OrdInputGlobal", .positionKey = "OrdInputGlobal"},
    {.kind = K::OrderInputGlobalS1, .zone = B, .keeper = R::OrderPads, .pad = {.buys = true, .isSmall = true},
     .windowKey = "OrdInputGlobalS1", .positionKey = "OrdInputGlobalS1"},
    {.kind = K::OrderSimpleInputGlobalBuy, .zone = B, .keeper = R::OrderPads,
     .pad = {.buys = true, .turnsInto = K::OrderSimpleInputGlobalSell},
     .windowKey = "OrdBuyGlobal", .positionKey = "OrdBuyGlobal"},
    {.kind = K::OrderSimpleInputGlobalSell, .zone = B, .keeper = R::OrderPads,
     .pad = {.sells = true, .turnsInto = K::OrderSimpleInputGlobalBuy}, .side = 1,
     .windowKey = "OrdSellGlobal", .positionKey = "OrdSellGlobal"},
    {.kind = K::OrderSimpleAutoGlobalBuy, .zone = B, .keeper = R::OrderPads,
     .pad = {.buys = true, .turnsInto = K::OrderSimpleAutoGlobalSell, .isCycled = false},
     .windowKey = "OrdBuyAutoGlobal", .positionKey = "OrdBuyAutoGlobal"},
    {.kind = K::OrderSimpleAutoGlobalSell, .zone = B, .keeper = R::OrderPads,
     .pad = {.sells = true, .turnsInto = K::OrderSimpleAutoGlobalBuy, .isCycled = false}, .side = 1,
     .windowKey = "OrdSellAutoGlobal", .positionKey = "OrdSellAutoGlobal"},
    {.kind = K::OrderFractionalShareInputGlobalBuy, .zone = B, .side = 2},
    {.kind = K::OrderFractionalShareInputGlobalSell, .zone = B, .side = 1},
    {.kind = K::OrderInputOptions, .zone = B, .windowKey = "OrdInputOptions", .positionKey = "OrdInputOptions"},
    {.kind = K::OrderSimpleInputOptionsBuy, .zone = B,
     .windowKey = "OrdBuyGlobalOptions", .positionKey = "OrdBuyGlobalOptions"},
    {.kind = K::OrderSimpleInputOptionsSell, .zone = B, .side = 1,
     .windowKey = "OrdSellGlobalOptions", .positionKey = "OrdSellGlobalOptions"},
    {.kind = K::OrderInputOCOGlobal, .zone = B,
     .windowKey = "OrdInputOCOGlobal", .positionKey = "OrdInputOCOGlobal"},

    {.kind = K::OrderBookHKG, .zone = A, .keeper = R::OrderBooks,
     .windowKey = "OrdBkHK", .positionKey = "OrdBkHK", .columnKey = "OrdBkHK"},
    {.kind = K::OrderBookGlobalView, .zone = B, .keeper = R::OrderBooks,
     .windowKey = "OrdBkGlobal", .positionKey = "OrdBkGlobal", .columnKey = "OrdBkGlobal"},
    {.kind = K::OrderDetailView, .zone = A, .positionKey = "OrdDetail"},
    {.kind = K::OrderDetailGlobalView, .zone = B, .positionKey = "OrdDetailGlobal"},
    {.kind = K::AIOrdersInput, .keeper = R::AIOrderInputs, .windowKey = "AIOrdInput", .positionKey = "AIOrdInput"},
    {.kind = K::AIOrdersController, .zone = A,
     .windowKey = "AIOrdController", .positionKey = "AIOrdController", .columnKey = "AIOrdBk"},
    {.kind = K::AIOrdersDetailView, .zone = A, .positionKey = "AIOrdDetail"},

    {.kind = K::CashSummaryView, .zone = A, .keeper = R::CashSummaries,
     .windowKey = "CshSmry", .positionKey = "CshSum"},
    {.kind = K::CashSummaryGlobalView, .zone = B, .windowKey = "CshSmryGlobal", .positionKey = "CshSumGlobal"},
    {.kind = K::InstrumentBalanceView, .zone = A,
     .windowKey = "InstBal", .positionKey = "InstBal", .columnKey = "InstBal"},
    {.kind = K::InstrumentBalanceGlobalView, .zone = B,
     .windowKey = "InstBalGlobal", .positionKey = "InstBalGlobal", .columnKey = "InstBalGlobal"},
    {.kind = K::CashBalanceView, .zone = A, .windowKey = "CshBal", .positionKey = "CshBal", .isReopened = false},
    {.kind = K::CashBalanceGlobalView, .zone = B, .windowKey = "CshBalGlobal", .positionKey = "CshBalGlobal"},
    {.kind = K::AssetAllocationView, .zone = A, .positionKey = "AsssetAllocate"},  // the name that servers know
    {.kind = K::CashVoucherView, .zone = A, .positionKey = "CshVchr"},
    {.kind = K::CashVoucherViewGlobal, .zone = B, .positionKey = "CshVchr"},
    {.kind = K::AccountInfoView, .positionKey = "AccInfo"},
    {.kind = K::AdditionalServicesView, .windowKey = "Services", .positionKey = "Services"},
    {.kind = K::TxnHistoryView, .zone = A, .positionKey = "Txn_Hist"},
    {.kind = K::TxnHistoryGlobalView, .zone = B, .positionKey = "Txn_HistGlobal"},
    {.kind = K::OrdersHistoryView, .zone = A, .positionKey = "Ord_Hist"},
    {.kind = K::OrdersHistoryGlobalView, .zone = B, .positionKey = "Ord_HistGlobal"},
    {.kind = K::PLEnquiryView, .zone = A, .positionKey = "PLEnquiry"},
    {.kind = K::PLEnquiryViewGlobal, .zone = B, .positionKey = "PLEnquiryGlobal"},
    {.kind = K::PLDetailView, .zone = A, .positionKey = "PLDetail"},
    {.kind = K::PLDetailViewGlobal, .zone = B, .positionKey = "PLDetailGlobal"},
    {.kind = K::FeeCalculatorView, .zone = A, .positionKey = "FeeCalc"},
    {.kind = K::FeeCalculatorGlobalView, .zone = B, .positionKey = "FeeCalc"},

    {.kind = K::RealTimeQuoteView, .zone = A, .windowKey = "RTQVw", .positionKey = "RTQVw"},
    {.kind = K::QuoteGlobalView, .zone = B, .windowKey = "QuoteGlobal", .positionKey = "QuoteGlobal"},
    {.kind = K::USQuoteView, .zone = B, .windowKey = "MultiQuoteUSEX", .positionKey = "MultiQuoteUSEX"},
    {.kind = K::USQuoteSubscriptionView, .zone = B},
    {.kind = K::MiniQuoteView, .zone = A, .keeper = R::MiniQuotes,
     .windowKey = "MiniQuote", .positionKey = "MiniQuote"},
    {.kind = K::OddLotEnquiryView, .zone = A, .keeper = R::OddLots,
     .windowKey = "OddLotEnquiry", .positionKey = "OddLotEnquiry"},
    {.kind = K::CorvanMartQuoteView, .zone = A, .keeper = R::GreyQuotes,
     .windowKey = "CorvanMartQuote", .positionKey = "CorvanMartQuote"},
    {.kind = K::MultiQuoteView, .zone = A, .windowKey = "MultiQuote", .positionKey = "MultiQuote"},
    {.kind = K::QuoteSSEView, .zone = A, .keeper = R::SSEQuotes,
     .windowKey = "QuoteSSE", .positionKey = "QuoteSSE", .isReopened = false},
    {.kind = K::TriggerPriceInput, .zone = A, .windowKey = "PriceInput", .positionKey = "PriceInput"},
    {.kind = K::TriggerPriceGlobalInput, .zone = B,
     .windowKey = "PriceInputGlobal", .positionKey = "PriceInputGlobal"},
    {.kind = K::TriggerPriceView, .zone = A,
     .windowKey = "PriceView", .positionKey = "PriceView", .columnKey = "TriggerPx"},
    {.kind = K::TriggerPriceGlobalView, .zone = B,
     .windowKey = "PriceViewGlobal", .positionKey = "PriceViewGlobal", .columnKey = "TriggerPxGlobal"},
    {.kind = K::TopTenView, .zone = A,
     .windowKey = "TopTen", .positionKey = "TopTen", .columnKey = "TopTen", .isReopened = false},
    {.kind = K::LocalIndicesView, .zone = A,
     .windowKey = "LocalIndices", .positionKey = "LocalIndices", .columnKey = "Indices", .isReopened = false},
    {.kind = K::GlobalIndicesView, .zone = A,
     .windowKey = "GlobalIndices", .positionKey = "GlobalIndices", .columnKey = "IndicesGlobal",
     .isReopened = false},
    {.kind = K::NoticeListView, .windowKey = "Notice", .positionKey = "Notice", .isReopened = false},
    {.kind = K::AdsListView, .windowKey = "Ads", .positionKey = "Ads", .isReopened = false},
    {.kind = K::HotPickListView, .windowKey = "HotPick", .positionKey = "HotPick", .isReopened = false},

    {.kind = K::SSOChangePINView, .positionKey = "SSOChgPIN"},
    {.kind = K::ChangeLogonIDView, .positionKey = "ChgID"},
    {.kind = K::EAccountView, .positionKey = "EAccount"},
    {.kind = K::LogonHistoryView, .positionKey = "Lgn_Hist"},
    {.kind = K::RiskDisclosureView, .positionKey = "RiskDisclosure"},
    {.kind = K::OptionView},
    {.kind = K::ClockView, .windowKey = "Clock", .positionKey = "Clock"},
    {.kind = K::ReleaseHistoryView, .positionKey = "ReleaseHistory"},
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
