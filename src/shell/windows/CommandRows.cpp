#include <algorithm>
#include <iterator>

#include "shell/windows/CommandTable.h"

namespace {

using K = WindowKind;
constexpr const char* InA = "ZoneA";
constexpr const char* InB = "ZoneB";
constexpr const char* Both = "";
constexpr CommandRow::UnderLock Always{true, true}, Unlocked{false, false}, Greyed{true, false}, Idle{false, true};
constexpr K None = K::Count;

constexpr CommandRow kCommandRows[] = {
    // Order pads, Hong Kong
    {32771, 400015, InA, Unlocked, "PLACEORDER", K::OrderInputHKG},
    {32846, 400016, InA, Unlocked, "PLACEORDER2", K::OrderInputLongHKG},
    {32893, 400017, InA, Unlocked, "PLACEORDER3", K::OrderInputQuickHKG},
    {32931, 400018, InA, Unlocked, "", K::OrderInputS1},
    {32932, 400019, InA, Unlocked, "", K::OrderInputS2},
    {32934, 400020, InA, Unlocked, "", K::OrderInputS3},
    {32935, 400021, InA, Unlocked, "", K::OrderInputS4},
    {32943, 400022, InA, Unlocked, "", K::OrderInputS5},
    {32956, 400023, InA, Unlocked, "", K::OrderInputS6},
    {32790, 400030, InA, Unlocked, "BUYINPUT", K::OrderSimpleInputHKGBuy},
    {32791, 400031, InA, Unlocked, "SELLINPUT", K::OrderSimpleInputHKGSell},
    {32906, 400034, InA, Unlocked, "", K::OrderInputGreyBuy},
    {32907, 400035, InA, Unlocked, "", K::OrderInputGreySell},
    {32944, 400036, InA, Unlocked, "", K::OrderInputGreyS1},
    {32891, 400032, InA, Unlocked, "BUYAUTO", K::OrderSimpleAutoHKGBuy},
    {32892, 400033, InA, Unlocked, "SELLAUTO", K::OrderSimpleAutoHKGSell},
    {32902, 400503, InA, Unlocked, "", K::OrderInputOCO},
    {32861, 0, InA, Unlocked, "", K::OrderUploadHKG},
    {32863, 0, Both, Unlocked, "AIORDER", K::AIOrdersInput},
    {32865, 0, Both, Unlocked, "AIORDERCONTROLLER", K::AIOrdersController},
    // Quotes and alerts, Hong Kong
    {32773, 400200, InA, Unlocked, "PRICEQUOTE", K::RealTimeQuoteView},
    {32811, 400208, InA, Unlocked, "MINIQUOTE", K::MiniQuoteView},
    {32909, 400209, InA, Unlocked, "ODDLOT", K::OddLotEnquiryView},
    {32882, 400368, InA, Unlocked, "", K::MultiQuoteView},
    {32885, 400369, InA, Unlocked, "", K::QuoteSSEView},
    {32916, 400810, InA, Unlocked, "CORVANMARTQUOTE", K::CorvanMartQuoteView},
    {32881, 400810, InA, Unlocked, "CORVANMARTQUOTE", K::CorvanMartQuoteView},
    {32815, 400211, InA, Unlocked, "", K::TriggerPriceInput},
    {32818, 400311, InA, Unlocked, "", K::TriggerPriceView},
    // Orders and balances, Hong Kong
    {32772, 400051, InA, Unlocked, "ORDERBOOK", K::OrderBookHKG},
    {32774, 400000, InA, Unlocked, "INTEGRATEDBALANCE", K::CashSummaryView},
    {32775, 400002, InA, Unlocked, "INSTRUMENTBALANCE", K::InstrumentBalanceView},
    {32859, 0, InA, Unlocked, "", K::AssetAllocationView},
    {32792, 400201, InA, Unlocked, "", K::CashVoucherView},
    {32777, 400203, InA, Unlocked, "", K::TxnHistoryView},
    {32802, 400204, InA, Unlocked, "", K::OrdersHistoryView},
    {32914, 400704, InA, Unlocked, "", K::PLEnquiryView},
    {32913, 400705, InA, Unlocked, "", K::PLDetailView},
    // Order pads, global
    {32822, 400015, InB, Unlocked, "PLACEORDER", K::OrderInputGlobal},
    {32955, 400016, InB, Unlocked, "", K::OrderInputGlobalS1},
    {32841, 400030, InB, Unlocked, "BUYINPUT", K::OrderSimpleInputGlobalBuy},
    {32843, 400031, InB, Unlocked, "SELLINPUT", K::OrderSimpleInputGlobalSell},
    {32947, 400032, InB, Unlocked, "BUYAUTO", K::OrderSimpleAutoGlobalBuy},
    {32948, 400033, InB, Unlocked, "SELLAUTO", K::OrderSimpleAutoGlobalSell},
    {32957, 400504, InB, Unlocked, "", K::OrderInputOCOGlobal},
    {32953, 400037, InB, Unlocked, "", K::OrderFractionalShareInputGlobalBuy},
    {32951, 400038, InB, Unlocked, "", K::OrderFractionalShareInputGlobalSell},
    {32890, 400400, InB, Unlocked, "", K::OrderInputOptions},
    {32884, 400401, InB, Unlocked, "", K::OrderSimpleInputOptionsBuy},
    {32889, 400402, InB, Unlocked, "", K::OrderSimpleInputOptionsSell},
    // Quotes and alerts, global
    {32833, 400200, InB, Unlocked, "PRICEQUOTE", K::QuoteGlobalView},
    {32919, 400752, InB, Unlocked, "", K::USQuoteView},
    {32918, 400753, InB, Unlocked, "", K::USQuoteSubscriptionView},
    {32942, 400211, InB, Unlocked, "", K::TriggerPriceGlobalInput},
    {32941, 400311, InB, Unlocked, "", K::TriggerPriceGlobalView},
    // Orders and balances, global
    {32827, 400051, InB, Unlocked, "ORDERBOOK", K::OrderBookGlobalView},
    {32825, 400000, InB, Unlocked, "INTEGRATEDBALANCE", K::CashSummaryGlobalView},
    {32826, 400002, InB, Unlocked, "INSTRUMENTBALANCE", K::InstrumentBalanceGlobalView},
    {32829, 400001, InB, Unlocked, "CASHBALANCE", K::CashBalanceGlobalView},
    {32922, 400201, InB, Unlocked, "", K::CashVoucherViewGlobal},
    {32831, 400203, InB, Unlocked, "", K::TxnHistoryGlobalView},
    {32832, 400204, InB, Unlocked, "", K::OrdersHistoryGlobalView},
    {32925, 400704, InB, Unlocked, "", K::PLEnquiryViewGlobal},
    {32924, 400705, InB, Unlocked, "", K::PLDetailViewGlobal},
    // The user, his account and his settings
    {32801, 400157, Both, Unlocked, "ACCOUNTINFO", K::AccountInfoView},
    {32782, 400153, Both, Unlocked, "", K::SSOChangePINView},
    {32783, 400154, Both, Unlocked, "", K::ChangeLogonIDView},
    {32911, 400703, Both, Unlocked, "", K::EAccountView},
    {32785, 400158, Both, Unlocked, "", K::LogonHistoryView},
    {32899, 103586, Both, Idle, "", K::LogonHistoryView},
    {kPreferences, 400156, Both, Unlocked, "", K::OptionView},
    {32855, 400252, InA, Greyed, "", None},
    {32856, 400350, InB, Greyed, "", None},
    // News, services and pages
    {32803, 400307, Both, Unlocked, "", K::NoticeListView},
    {32880, 400367, Both, Unlocked, "", K::AdsListView},
    {32862, 400356, Both, Idle, "", K::HotPickListView},
    {32869, 400361, InA, Unlocked, "", K::TopTenView},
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
  const auto row = std::ranges::find(kCommandRows, command, &CommandRow::command);
  return row == std::end(kCommandRows) ? nullptr : row;
}

const CommandRow* CommandTable::findAction(const QString& action, const QString& zone) {
  if (action.isEmpty()) return nullptr;
  const auto row = std::ranges::find_if(kCommandRows, [&](const CommandRow& r) {
    return action == QLatin1String(r.hotkey) && (!*r.zone || zone == QLatin1String(r.zone));
  });
  return row == std::end(kCommandRows) ? nullptr : row;
}
