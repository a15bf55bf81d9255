#include <algorithm>

#include "shell/windows/WindowCatalogue.h"

namespace {

using K = WindowKind;
using R = WindowRow;
constexpr std::optional<Zone> A = Zone::HongKong, B = Zone::Global, EitherZone;

// In the order of WindowKind.
constexpr WindowRow kRows[] = {
    {K::OrderInputHKG, A, R::OrderPads, 2, 0, "OrdInputHK", "OrdInputHK", ""},
    {K::OrderInputOCO, A, R::Single, -1, 0, "OrdInputOCO", "OrdInputOCO", ""},
    {K::OrderInputLongHKG, A, R::OrderPads, 3, 0, "OrdInputHK2", "OrdInputHK2", ""},
    {K::OrderInputQuickHKG, A, R::OrderPads, 6, 0, "OrdInputHK3", "OrdInputHK3", ""},
    {K::OrderInputS1, A, R::OrderPads, 7, 0, "OrdInputS1", "OrdInputS1", ""},
    {K::OrderInputS2, A, R::OrderPads, 8, 0, "OrdInputS2", "OrdInputS2", ""},
    {K::OrderInputS3, A, R::OrderPads, 9, 0, "OrdInputS3", "OrdInputS3", ""},
    {K::OrderInputS4, A, R::OrderPads, 10, 0, "OrdInputS4", "OrdInputS4", ""},
    {K::OrderInputS5, A, R::OrderPads, 11, 0, "OrdInputS5", "OrdInputS5", ""},
    {K::OrderInputS6, A, R::OrderPads, 12, 0, "OrdInputS6", "OrdInputS6", ""},
    {K::OrderSimpleInputHKGBuy, A, R::OrderPads, 0, 0, "OrdBuyHK", "OrdBuyHK", ""},
    {K::OrderSimpleInputHKGSell, A, R::OrderPads, 1, 1, "OrdSellHK", "OrdSellHK", ""},
    {K::OrderSimpleAutoHKGBuy, A, R::OrderPads, 4, 0, "OrdBuyAutoHK", "OrdBuyAutoHK", ""},
    {K::OrderSimpleAutoHKGSell, A, R::OrderPads, 5, 1, "OrdSellAutoHK", "OrdSellAutoHK", ""},
    {K::OrderInputGreyBuy, A, R::OrderPads, 14, 0, "OrdGreyBuy", "OrdGreyBuy", ""},
    {K::OrderInputGreySell, A, R::OrderPads, 15, 1, "OrdGreySell", "OrdGreySell", ""},
    {K::OrderInputGreyS1, A, R::OrderPads, 16, 0, "OrdGreyS1", "OrdGreyS1", ""},

    {K::OrderInputGlobal, B, R::OrderPads, 3, 0, "OrdInputGlobal", "OrdInputGlobal", ""},
    {K::OrderInputGlobalS1, B, R::OrderPads, 7, 0, "OrdInputGlobalS1", "OrdInputGlobalS1", ""},
    {K::OrderSimpleInputGlobalBuy, B, R::OrderPads, 0, 0, "OrdBuyGlobal", "OrdBuyGlobal", ""},
    {K::OrderSimpleInputGlobalSell, B, R::OrderPads, 1, 1, "OrdSellGlobal", "OrdSellGlobal", ""},
    {K::OrderSimpleAutoGlobalBuy, B, R::OrderPads, 4, 0, "OrdBuyAutoGlobal", "OrdBuyAutoGlobal", ""},
    {K::OrderSimpleAutoGlobalSell, B, R::OrderPads, 5, 1, "OrdSellAutoGlobal", "OrdSellAutoGlobal", ""},
    {K::OrderFractionalShareInputGlobalBuy, B, R::Single, -1, 2, "", "", ""},
    {K::OrderFractionalShareInputGlobalSell, B, R::Single, -1, 1, "", "", ""},
    {K::OrderInputOptions, B, R::Single, -1, 0, "OrdInputOptions", "OrdInputOptions", ""},
    {K::OrderSimpleInputOptionsBuy, B, R::Single, -1, 0, "OrdBuyGlobalOptions", "OrdBuyGlobalOptions", ""},
    {K::OrderSimpleInputOptionsSell, B, R::Single, -1, 1, "OrdSellGlobalOptions", "OrdSellGlobalOptions", ""},
    {K::OrderInputOCOGlobal, B, R::Single, -1, 0, "OrdInputOCOGlobal", "OrdInputOCOGlobal", ""},

    {K::OrderBookHKG, A, R::OrderBooks, -1, 0, "OrdBkHK", "OrdBkHK", "OrdBkHK"},
    {K::OrderBookGlobalView, B, R::OrderBooks, -1, 0, "OrdBkGlobal", "OrdBkGlobal", "OrdBkGlobal"},
    {K::OrderDetailView, A, R::Single, -1, 0, "", "OrdDetail", ""},
    {K::OrderDetailGlobalView, B, R::Single, -1, 0, "", "OrdDetailGlobal", ""},
    {K::AIOrdersInput, EitherZone, R::AIOrderInputs, -1, 0, "AIOrdInput", "AIOrdInput", ""},
    {K::AIOrdersController, A, R::Single, -1, 0, "AIOrdController", "AIOrdController", "AIOrdBk"},
    {K::AIOrdersDetailView, A, R::Single, -1, 0, "", "AIOrdDetail", ""},

    {K::CashSummaryView, A, R::CashSummaries, -1, 0, "CshSmry", "CshSum", ""},
    {K::CashSummaryGlobalView, B, R::Single, -1, 0, "CshSmryGlobal", "CshSumGlobal", ""},
    {K::InstrumentBalanceView, A, R::Single, -1, 0, "InstBal", "InstBal", "InstBal"},
    {K::InstrumentBalanceGlobalView, B, R::Single, -1, 0, "InstBalGlobal", "InstBalGlobal", "InstBalGlobal"},
    {K::CashBalanceView, A, R::Single, -1, 0, "CshBal", "CshBal", ""},
    {K::CashBalanceGlobalView, B, R::Single, -1, 0, "CshBalGlobal", "CshBalGlobal", ""},
    {K::AssetAllocationView, A, R::Single, -1, 0, "", "AsssetAllocate", ""},  // the name that servers know
    {K::CashVoucherView, A, R::Single, -1, 0, "", "CshVchr", ""},
    {K::CashVoucherViewGlobal, B, R::Single, -1, 0, "", "CshVchr", ""},
    {K::AccountInfoView, EitherZone, R::Single, -1, 0, "", "AccInfo", ""},
    {K::AdditionalServicesView, EitherZone, R::Single, -1, 0, "Services", "Services", ""},
    {K::TxnHistoryView, A, R::Single, -1, 0, "", "Txn_Hist", ""},
    {K::TxnHistoryGlobalView, B, R::Single, -1, 0, "", "Txn_HistGlobal", ""},
    {K::OrdersHistoryView, A, R::Single, -1, 0, "", "Ord_Hist", ""},
    {K::OrdersHistoryGlobalView, B, R::Single, -1, 0, "", "Ord_HistGlobal", ""},
    {K::PLEnquiryView, A, R::Single, -1, 0, "", "PLEnquiry", ""},
    {K::PLEnquiryViewGlobal, B, R::Single, -1, 0, "", "PLEnquiryGlobal", ""},
    {K::PLDetailView, A, R::Single, -1, 0, "", "PLDetail", ""},
    {K::PLDetailViewGlobal, B, R::Single, -1, 0, "", "PLDetailGlobal", ""},
    {K::FeeCalculatorView, A, R::Single, -1, 0, "", "FeeCalc", ""},
    {K::FeeCalculatorGlobalView, B, R::Single, -1, 0, "", "FeeCalc", ""},

    {K::RealTimeQuoteView, A, R::Single, -1, 0, "RTQVw", "RTQVw", ""},
    {K::QuoteGlobalView, B, R::Single, -1, 0, "QuoteGlobal", "QuoteGlobal", ""},
    {K::USQuoteView, B, R::Single, -1, 0, "MultiQuoteUSEX", "MultiQuoteUSEX", ""},
    {K::USQuoteSubscriptionView, B, R::Single, -1, 0, "", "", ""},
    {K::MiniQuoteView, A, R::MiniQuotes, -1, 0, "MiniQuote", "MiniQuote", ""},
    {K::OddLotEnquiryView, A, R::OddLots, -1, 0, "OddLotEnquiry", "OddLotEnquiry", ""},
    {K::CorvanMartQuoteView, A, R::GreyQuotes, -1, 0, "CorvanMartQuote", "CorvanMartQuote", ""},
    {K::MultiQuoteView, A, R::Single, -1, 0, "MultiQuote", "MultiQuote", ""},
    {K::QuoteSSEView, A, R::SSEQuotes, -1, 0, "QuoteSSE", "QuoteSSE", ""},
    {K::TriggerPriceInput, A, R::Single, -1, 0, "PriceInput", "PriceInput", ""},
    {K::TriggerPriceGlobalInput, B, R::Single, -1, 0, "PriceInputGlobal", "PriceInputGlobal", ""},
    {K::TriggerPriceView, A, R::Single, -1, 0, "PriceView", "PriceView", "TriggerPx"},
    {K::TriggerPriceGlobalView, B, R::Single, -1, 0, "PriceViewGlobal", "PriceViewGlobal", "TriggerPxGlobal"},
    {K::TopTenView, A, R::Single, -1, 0, "TopTen", "TopTen", "TopTen"},
    {K::LocalIndicesView, A, R::Single, -1, 0, "LocalIndices", "LocalIndices", "Indices"},
    {K::GlobalIndicesView, A, R::Single, -1, 0, "GlobalIndices", "GlobalIndices", "IndicesGlobal"},
    {K::NoticeListView, EitherZone, R::Single, -1, 0, "Notice", "Notice", ""},
    {K::AdsListView, EitherZone, R::Single, -1, 0, "Ads", "Ads", ""},
    {K::HotPickListView, EitherZone, R::Single, -1, 0, "HotPick", "HotPick", ""},

    {K::SSOChangePINView, EitherZone, R::Single, -1, 0, "", "SSOChgPIN", ""},
    {K::ChangeLogonIDView, EitherZone, R::Single, -1, 0, "", "ChgID", ""},
    {K::EAccountView, EitherZone, R::Single, -1, 0, "", "EAccount", ""},
    {K::LogonHistoryView, EitherZone, R::Single, -1, 0, "", "Lgn_Hist", ""},
    {K::RiskDisclosureView, EitherZone, R::Single, -1, 0, "", "RiskDisclosure", ""},
    {K::OptionView, EitherZone, R::Single, -1, 0, "", "", ""},
    {K::ClockView, EitherZone, R::Single, -1, 0, "Clock", "Clock", ""},
    {K::ReleaseHistoryView, EitherZone, R::Single, -1, 0, "", "ReleaseHistory", ""},
};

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
