#include <algorithm>
#include <iterator>

#include "shell/windows/CommandTable.h"

namespace {

using K = WindowKind;
constexpr const char* A = "ZoneA";
constexpr const char* B = "ZoneB";
constexpr const char* Both = "";
constexpr CommandRow::UnderLock Always{true, true}, Unlocked{false, false}, Greyed{true, false}, Idle{false, true};
constexpr K None = K::Count;

constexpr CommandRow kRows[] = {
    // Order pads, Hong Kong
    {32771, 400015, A, Unlocked, "PLACEORDER", K::OrderInputHKG},
    {32846, 400016, A, Unlocked, "PLACEORDER2", K::OrderInputLongHKG},
    {32893, 400017, A, Unlocked, "PLACEORDER3", K::OrderInputQuickHKG},
    {32931, 400018, A, Unlocked, "", K::OrderInputS1},
    {32932, 400019, A, Unlocked, "", K::OrderInputS2},
    {32934, 400020, A, Unlocked, "", K::OrderInputS3},
    {32935, 400021, A, Unlocked, "", K::OrderInputS4},
    {32943, 400022, A, Unlocked, "", K::OrderInputS5},
    {32956, 400023, A, Unlocked, "", K::OrderInputS6},
    {32790, 400030, A, Unlocked, "BUYINPUT", K::OrderSimpleInputHKGBuy},
    {32791, 400031, A, Unlocked, "SELLINPUT", K::OrderSimpleInputHKGSell},
    {32906, 400034, A, Unlocked, "", K::OrderInputGreyBuy},
    {32907, 400035, A, Unlocked, "", K::OrderInputGreySell},
    {32944, 400036, A, Unlocked, "", K::OrderInputGreyS1},
    {32891, 400032, A, Unlocked, "BUYAUTO", K::OrderSimpleAutoHKGBuy},
    {32892, 400033, A, Unlocked, "SELLAUTO", K::OrderSimpleAutoHKGSell},
    {32902, 400503, A, Unlocked, "", K::OrderInputOCO},
    {32861, 0, A, Unlocked, "", K::OrderUploadHKG},
    {32863, 0, Both, Unlocked, "AIORDER", K::AIOrdersInput},
    {32865, 0, Both, Unlocked, "AIORDERCONTROLLER", K::AIOrdersController},
    // Quotes and alerts, Hong Kong
    {32773, 400200, A, Unlocked, "PRICEQUOTE", K::RealTimeQuoteView},
    {32811, 400208, A, Unlocked, "MINIQUOTE", K::MiniQuoteView},
    {32909, 400209, A, Unlocked, "ODDLOT", K::OddLotEnquiryView},
    {32882, 400368, A, Unlocked, "", K::MultiQuoteView},
    {32885, 400369, A, Unlocked, "", K::QuoteSSEView},
    {32916, 400810, A, Unlocked, "CORVANMARTQUOTE", K::CorvanMartQuoteView},
    {32881, 400810, A, Unlocked, "CORVANMARTQUOTE", K::CorvanMartQuoteView},
    {32815, 400211, A, Unlocked, "", K::TriggerPriceInput},
    {32818, 400311, A, Unlocked, "", K::TriggerPriceView},
    // Orders and balances, Hong Kong
    {32772, 400051, A, Unlocked, "ORDERBOOK", K::OrderBookHKG},
    {32774, 400000, A, Unlocked, "INTEGRATEDBALANCE", K::CashSummaryView},
    {32775, 400002, A, Unlocked, "INSTRUMENTBALANCE", K::InstrumentBalanceView},
    {32859, 0, A, Unlocked, "", K::AssetAllocationView},
    {32792, 400201, A, Unlocked, "", K::CashVoucherView},
    {32777, 400203, A, Unlocked, "", K::TxnHistoryView},
    {32802, 400204, A, Unlocked, "", K::OrdersHistoryView},
    {32914, 400704, A, Unlocked, "", K::PLEnquiryView},
    {32913, 400705, A, Unlocked, "", K::PLDetailView},
    // Order pads, global
    {32822, 400015, B, Unlocked, "PLACEORDER", K::OrderInputGlobal},
    {32955, 400016, B, Unlocked, "", K::OrderInputGlobalS1},
    {32841, 400030, B, Unlocked, "BUYINPUT", K::OrderSimpleInputGlobalBuy},
    {32843, 400031, B, Unlocked, "SELLINPUT", K::OrderSimpleInputGlobalSell},
    {32947, 400032, B, Unlocked, "BUYAUTO", K::OrderSimpleAutoGlobalBuy},
    {32948, 400033, B, Unlocked, "SELLAUTO", K::OrderSimpleAutoGlobalSell},
    {32957, 400504, B, Unlocked, "", K::OrderInputOCOGlobal},
    {32953, 400037, B, Unlocked, "", K::OrderFractionalShareInputGlobalBuy},
    {32951, 400038, B, Unlocked, "", K::OrderFractionalShareInputGlobalSell},
    {32890, 400400, B, Unlocked, "", K::OrderInputOptions},
    {32884, 400401, B, Unlocked, "", K::OrderSimpleInputOptionsBuy},
    {32889, 400402, B, Unlocked, "", K::OrderSimpleInputOptionsSell},
    // Quotes and alerts, global
    {32833, 400200, B, Unlocked, "PRICEQUOTE", K::QuoteGlobalView},
    {32919, 400752, B, Unlocked, "", K::USQuoteView},
    {32918, 400753, B, Unlocked, "", K::USQuoteSubscriptionView},
    {32942, 400211, B, Unlocked, "", K::TriggerPriceGlobalInput},
    {32941, 400311, B, Unlocked, "", K::TriggerPriceGlobalView},
    // Orders and balances, global
    {32827, 400051, B, Unlocked, "ORDERBOOK", K::OrderBookGlobalView},
    {32825, 400000, B, Unlocked, "INTEGRATEDBALANCE", K::CashSummaryGlobalView},
    {32826, 400002, B, Unlocked, "INSTRUMENTBALANCE", K::InstrumentBalanceGlobalView},
    {32829, 400001, B, Unlocked, "CASHBALANCE", K::CashBalanceGlobalView},
    {32922, 400201, B, Unlocked, "", K::CashVoucherViewGlobal},
    {32831, 400203, B, Unlocked, "", K::TxnHistoryGlobalView},
    {32832, 400204, B, Unlocked, "", K::OrdersHistoryGlobalView},
    {32925, 400704, B, Unlocked, "", K::PLEnquiryViewGlobal},
    {32924, 400705, B, Unlocked, "", K::PLDetailViewGlobal},
    // The user, his account and his settings
    {32801, 400157, Both, Unlocked, "ACCOUNTINFO", K::AccountInfoView},
    {32782, 400153, Both, Unlocked, "", K::SSOChangePINView},
    {32783, 400154, Both, Unlocked, "", K::ChangeLogonIDView},
    {32911, 400703, Both, Unlocked, "", K::EAccountView},
    {32785, 400158, Both, Unlocked, "", K::LogonHistoryView},
    {32899, 103586, Both, Idle, "", K::LogonHistoryView},
    {kPreferences, 400156, Both, Unlocked, "", K::OptionView},
    {32855, 400252, A, Greyed, "", None},
    {32856, 400350, B, Greyed, "", None},
    // News, services and pages
    {32803, 400307, Both, Unlocked, "", K::NoticeListView},
    {32880, 400367, Both, Unlocked, "", K::AdsListView},
    {32862, 400356, Both, Idle, "", K::HotPickListView},
    {32869, 400361, A, Unlocked, "", K::TopTenView},
    {32870, 105480, Both, Unlocked, "", K::LocalIndicesView},
    {32871, 105490, Both, Unlocked, "", K::GlobalIndicesView},
    {kAdditionalServices, 400452, Both, Unlocked, "", K::AdditionalServicesView},
    {32915, 400750, Both, Unlocked, "", K::RiskDisclosureView},
    {32806, 400309, Both, Always, "", None},
    {32837, 400353, Both, Always, "", None},
    {32866, 104267, Both, Greyed, "", None},
    {32929, 400815, Both, Greyed, "", None},
    {32930, 400816, Both, Greyed, "", None},
    {32850, 400354, Both, Unlocked, "", K::ReleaseHistoryView},
    {kBasicPriceNotice, 106010, Both, Always, "", None},
    {kNorthboundNotice, 103215, Both, Always, "", None},
    // The program and its windows
    {32794, 103532, Both, Always, "", None},
    {32797, 103533, Both, Always, "", None},
    {32798, 103534, Both, Always, "", None},
    {32857, 400155, Both, Unlocked, "", None},
    {32781, 400152, Both, Unlocked, "", None},
    {32780, 400151, Both, Unlocked, "", None},
    {32813, 105350, Both, Always, "LOCKLAYOUT", None},
    {32839, 0, Both, Always, "", None},
    {32784, 400159, Both, Always, "", None},
    {32800, 400258, Both, Always, "", None},
    {57650, 400254, Both, Always, "", None},
    {57651, 400255, Both, Always, "", None},
    {57649, 400256, Both, Always, "", None},
    {57664, 400259, Both, Unlocked, "", None},
};

}  // namespace

const CommandRow* CommandTable::row(int command) {
  const auto row = std::ranges::find(kRows, command, &CommandRow::command);
  return row == std::end(kRows) ? nullptr : row;
}

const CommandRow* CommandTable::findAction(const QString& action, const QString& zone) {
  if (action.isEmpty()) return nullptr;
  const auto row = std::ranges::find_if(kRows, [&](const CommandRow& r) {
    return action == QLatin1String(r.hotkey) && (!*r.zone || zone == QLatin1String(r.zone));
  });
  return row == std::end(kRows) ? nullptr : row;
}
