#include <algorithm>

#include "shell/windows/WindowCatalogue.h"

namespace {

using K = WindowKind;
using R = WindowRow;
constexpr std::optional<Zone> A = Zone::HongKong, B = Zone::Global, EitherZone;

// In the order of WindowKind.
// clang-format off
constexpr WindowRow kRows[] = {
    {K::OrderInputHKG, A, R::OrderPads, {.buys = true, .sells = true}, 0, "OrdInputHK", "OrdInputHK", ""},
    {K::OrderInputOCO, A, R::Single, {}, 0, "OrdInputOCO", "OrdInputOCO", ""},
    {K::OrderInputLongHKG, A, R::OrderPads, {.buys = true, .sells = true}, 0, "OrdInputHK2", "OrdInputHK2", ""},
    {K::OrderInputQuickHKG, A, R::OrderPads, {.sells = true, .isCycled = false, .isSmall = true},
     0, "OrdInputHK3", "OrdInputHK3", ""},
    {K::OrderInputS1, A, R::OrderPads, {.buys = true, .isSmall = true}, 0, "OrdInputS1", "OrdInputS1", ""},
    {K::OrderInputS2, A, R::OrderPads, {.buys = true, .sells = true, .isSmall = true},
     0, "OrdInputS2", "OrdInputS2", ""},
    {K::OrderInputS3, A, R::OrderPads, {.buys = true, .isSmall = true}, 0, "OrdInputS3", "OrdInputS3", ""},
    {K::OrderInputS4, A, R::OrderPads, {.buys = true, .sells = true, .isSmall = true},
     0, "OrdInputS4", "OrdInputS4", ""},
    {K::OrderInputS5, A, R::OrderPads, {.buys = true, .sells = true, .isSmall = true},
     0, "OrdInputS5", "OrdInputS5", ""},
    {K::OrderInputS6, A, R::OrderPads, {.buys = true, .sells = true, .isSmall = true},
     0, "OrdInputS6", "OrdInputS6", ""},
    {K::OrderSimpleInputHKGBuy, A, R::OrderPads, {.buys = true, .turnsInto = K::OrderSimpleInputHKGSell},
     0, "OrdBuyHK", "OrdBuyHK", ""},
    {K::OrderSimpleInputHKGSell, A, R::OrderPads, {.sells = true, .turnsInto = K::OrderSimpleInputHKGBuy},
     1, "OrdSellHK", "OrdSellHK", ""},
    {K::OrderSimpleAutoHKGBuy, A, R::OrderPads, {.buys = true, .turnsInto = K::OrderSimpleAutoHKGSell, .isCycled = false},
     0, "OrdBuyAutoHK", "OrdBuyAutoHK", ""},
    {K::OrderSimpleAutoHKGSell, A, R::OrderPads, {.sells = true, .turnsInto = K::OrderSimpleAutoHKGBuy, .isCycled = false},
     1, "OrdSellAutoHK", "OrdSellAutoHK", ""},
    {K::OrderInputGreyBuy, A, R::OrderPads, {.buys = true, .turnsInto = K::OrderInputGreySell, .isCycled = false},
     0, "OrdGreyBuy", "OrdGreyBuy", ""},
    {K::OrderInputGreySell, A, R::OrderPads, {.sells = true, .turnsInto = K::OrderInputGreyBuy, .isCycled = false},
     1, "OrdGreySell", "OrdGreySell", ""},
    {K::OrderInputGreyS1, A, R::OrderPads, {.buys = true, .sells = true, .isCycled = false},
     0, "OrdGreyS1", "OrdGreyS1", ""},

    {K::OrderInputGlobal, B, R::OrderPads, {.buys = true, .sells = true}, 0, "OrdInputGlobal", "OrdInputGlobal", ""},
    {K::OrderInputGlobalS1, B, R::OrderPads, {.buys = true, .isSmall = true},
     0, "OrdInputGlobalS1", "OrdInputGlobalS1", ""},
    {K::OrderSimpleInputGlobalBuy, B, R::OrderPads, {.buys = true, .turnsInto = K::OrderSimpleInputGlobalSell},
     0, "OrdBuyGlobal", "OrdBuyGlobal", ""},
    {K::OrderSimpleInputGlobalSell, B, R::OrderPads, {.sells = true, .turnsInto = K::OrderSimpleInputGlobalBuy},
     1, "OrdSellGlobal", "OrdSellGlobal", ""},
    {K::OrderSimpleAutoGlobalBuy, B, R::OrderPads, {.buys = true, .turnsInto = K::OrderSimpleAutoGlobalSell, .isCycled = false},
     0, "OrdBuyAutoGlobal", "OrdBuyAutoGlobal", ""},
    {K::OrderSimpleAutoGlobalSell, B, R::OrderPads, {.sells = true, .turnsInto = K::OrderSimpleAutoGlobalBuy, .isCycled = false},
     1, "OrdSellAutoGlobal", "OrdSellAutoGlobal", ""},
    {K::OrderFractionalShareInputGlobalBuy, B, R::Single, {}, 2, "", "", ""},
    {K::OrderFractionalShareInputGlobalSell, B, R::Single, {}, 1, "", "", ""},
    {K::OrderInputOptions, B, R::Single, {}, 0, "OrdInputOptions", "OrdInputOptions", ""},
    {K::OrderSimpleInputOptionsBuy, B, R::Single, {}, 0, "OrdBuyGlobalOptions", "OrdBuyGlobalOptions", ""},
    {K::OrderSimpleInputOptionsSell, B, R::Single, {}, 1, "OrdSellGlobalOptions", "OrdSellGlobalOptions", ""},
    {K::OrderInputOCOGlobal, B, R::Single, {}, 0, "OrdInputOCOGlobal", "OrdInputOCOGlobal", ""},

    {K::OrderBookHKG, A, R::OrderBooks, {}, 0, "OrdBkHK", "OrdBkHK", "OrdBkHK"},
    {K::OrderBookGlobalView, B, R::OrderBooks, {}, 0, "OrdBkGlobal", "OrdBkGlobal", "OrdBkGlobal"},
    {K::OrderDetailView, A, R::Single, {}, 0, "", "OrdDetail", ""},
    {K::OrderDetailGlobalView, B, R::Single, {}, 0, "", "OrdDetailGlobal", ""},
    {K::AIOrdersInput, EitherZone, R::AIOrderInputs, {}, 0, "AIOrdInput", "AIOrdInput", ""},
    {K::AIOrdersController, A, R::Single, {}, 0, "AIOrdController", "AIOrdController", "AIOrdBk"},
    {K::AIOrdersDetailView, A, R::Single, {}, 0, "", "AIOrdDetail", ""},

    {K::CashSummaryView, A, R::CashSummaries, {}, 0, "CshSmry", "CshSum", ""},
    {K::CashSummaryGlobalView, B, R::Single, {}, 0, "CshSmryGlobal", "CshSumGlobal", ""},
    {K::InstrumentBalanceView, A, R::Single, {}, 0, "InstBal", "InstBal", "InstBal"},
    {K::InstrumentBalanceGlobalView, B, R::Single, {}, 0, "InstBalGlobal", "InstBalGlobal", "InstBalGlobal"},
    {K::CashBalanceView, A, R::Single, {}, 0, "CshBal", "CshBal", ""},
    {K::CashBalanceGlobalView, B, R::Single, {}, 0, "CshBalGlobal", "CshBalGlobal", ""},
    {K::AssetAllocationView, A, R::Single, {}, 0, "", "AsssetAllocate", ""},  // the name that servers know
    {K::CashVoucherView, A, R::Single, {}, 0, "", "CshVchr", ""},
    {K::CashVoucherViewGlobal, B, R::Single, {}, 0, "", "CshVchr", ""},
    {K::AccountInfoView, EitherZone, R::Single, {}, 0, "", "AccInfo", ""},
    {K::AdditionalServicesView, EitherZone, R::Single, {}, 0, "Services", "Services", ""},
    {K::TxnHistoryView, A, R::Single, {}, 0, "", "Txn_Hist", ""},
    {K::TxnHistoryGlobalView, B, R::Single, {}, 0, "", "Txn_HistGlobal", ""},
    {K::OrdersHistoryView, A, R::Single, {}, 0, "", "Ord_Hist", ""},
    {K::OrdersHistoryGlobalView, B, R::Single, {}, 0, "", "Ord_HistGlobal", ""},
    {K::PLEnquiryView, A, R::Single, {}, 0, "", "PLEnquiry", ""},
    {K::PLEnquiryViewGlobal, B, R::Single, {}, 0, "", "PLEnquiryGlobal", ""},
    {K::PLDetailView, A, R::Single, {}, 0, "", "PLDetail", ""},
    {K::PLDetailViewGlobal, B, R::Single, {}, 0, "", "PLDetailGlobal", ""},
    {K::FeeCalculatorView, A, R::Single, {}, 0, "", "FeeCalc", ""},
    {K::FeeCalculatorGlobalView, B, R::Single, {}, 0, "", "FeeCalc", ""},

    {K::RealTimeQuoteView, A, R::Single, {}, 0, "RTQVw", "RTQVw", ""},
    {K::QuoteGlobalView, B, R::Single, {}, 0, "QuoteGlobal", "QuoteGlobal", ""},
    {K::USQuoteView, B, R::Single, {}, 0, "MultiQuoteUSEX", "MultiQuoteUSEX", ""},
    {K::USQuoteSubscriptionView, B, R::Single, {}, 0, "", "", ""},
    {K::MiniQuoteView, A, R::MiniQuotes, {}, 0, "MiniQuote", "MiniQuote", ""},
    {K::OddLotEnquiryView, A, R::OddLots, {}, 0, "OddLotEnquiry", "OddLotEnquiry", ""},
    {K::CorvanMartQuoteView, A, R::GreyQuotes, {}, 0, "CorvanMartQuote", "CorvanMartQuote", ""},
    {K::MultiQuoteView, A, R::Single, {}, 0, "MultiQuote", "MultiQuote", ""},
    {K::QuoteSSEView, A, R::SSEQuotes, {}, 0, "QuoteSSE", "QuoteSSE", ""},
    {K::TriggerPriceInput, A, R::Single, {}, 0, "PriceInput", "PriceInput", ""},
    {K::TriggerPriceGlobalInput, B, R::Single, {}, 0, "PriceInputGlobal", "PriceInputGlobal", ""},
    {K::TriggerPriceView, A, R::Single, {}, 0, "PriceView", "PriceView", "TriggerPx"},
    {K::TriggerPriceGlobalView, B, R::Single, {}, 0, "PriceViewGlobal", "PriceViewGlobal", "TriggerPxGlobal"},
    {K::TopTenView, A, R::Single, {}, 0, "TopTen", "TopTen", "TopTen"},
    {K::LocalIndicesView, A, R::Single, {}, 0, "LocalIndices", "LocalIndices", "Indices"},
    {K::GlobalIndicesView, A, R::Single, {}, 0, "GlobalIndices", "GlobalIndices", "IndicesGlobal"},
    {K::NoticeListView, EitherZone, R::Single, {}, 0, "Notice", "Notice", ""},
    {K::AdsListView, EitherZone, R::Single, {}, 0, "Ads", "Ads", ""},
    {K::HotPickListView, EitherZone, R::Single, {}, 0, "HotPick", "HotPick", ""},

    {K::SSOChangePINView, EitherZone, R::Single, {}, 0, "", "SSOChgPIN", ""},
    {K::ChangeLogonIDView, EitherZone, R::Single, {}, 0, "", "ChgID", ""},
    {K::EAccountView, EitherZone, R::Single, {}, 0, "", "EAccount", ""},
    {K::LogonHistoryView, EitherZone, R::Single, {}, 0, "", "Lgn_Hist", ""},
    {K::RiskDisclosureView, EitherZone, R::Single, {}, 0, "", "RiskDisclosure", ""},
    {K::OptionView, EitherZone, R::Single, {}, 0, "", "", ""},
    {K::ClockView, EitherZone, R::Single, {}, 0, "Clock", "Clock", ""},
    {K::ReleaseHistoryView, EitherZone, R::Single, {}, 0, "", "ReleaseHistory", ""},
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
