#include "prefs/options/OptionRows.h"

#include "resources/Text.h"

namespace {

using V = OptionValues;

bool toAll(const UserRights&) { return true; }
bool toExperts(const UserRights& rights) { return rights.isExpert(); }
bool toExpertsWhoMayIncrease(const UserRights& rights) { return rights.isExpert() && rights.mayIncreaseQuantity; }
bool toAAStocksSubscribers(const UserRights& rights) { return rights.quoteProvider == u"AAStocks"; }

constexpr std::array<OptionChoice::Entry, 3> kPadFields = {
    {{Text::Symbol, "FOCSYMBOL"}, {Text::Price, "FOCPRICE"}, {Text::Quantity, "FOCQTY"}}};
constexpr std::array<OptionChoice::Entry, 3> kProposedPrices = {
    {{Text::NominalKey, "Norminal"}, {Text::BestBidKey, "BestBid"}, {Text::BestAskKey, "BestAsk"}}};

constexpr OptionBox kConfirmationBoxes[] = {
    {Text::PlaceOrderTitle, &V::confirmPlace, toAll, OptionBox::Plain, Text::ConfirmNoOrderConfirmation},
    {Text::CancelOrderTitle, &V::confirmCancel, toAll, OptionBox::Plain, Text::ConfirmNoCancelConfirmation},
    {Text::ReleaseOrder, &V::confirmRelease, toAll, OptionBox::Plain, Text::ConfirmNoReleaseConfirmation},
};

constexpr OptionChoice kPlaceOrderChoices[] = {
    {Text::Focus, &V::focus, toExperts, kPadFields},
    {Text::PriceSelect, &V::priceSelect, toExperts, kProposedPrices},
};
constexpr OptionBox kPlaceOrderBoxes[] = {
    {Text::UnlockQtyIfSellHolding, &V::unlockQtySellHold, toExperts},
    {Text::OneSellInputForHoldings, &V::openSellInputSellHold, toExperts},
    {Text::KeepQuantityOnNewSymbol, &V::keepQtyChangeSymbol, toExperts},
    {Text::NoMouseScroll, &V::noMouseScrollPriceQty, toExperts},
    {Text::DoubleClickDoubleOrder, &V::dblClickDblOrder, toExperts},
    {Text::CorrectToBoardLot, &V::autoCorrectLotSize, toExperts},
    {Text::ConvertToMaxBuy, &V::convertToMaxBuy, toExperts, OptionBox::OfAccount},
    {Text::ConvertToMaxSell, &V::convertToMaxSell, toExperts, OptionBox::OfAccount},
};

constexpr OptionChoice kMaxQuantityChoices[] = {{Text::Focus, &V::focusMaxBuySell, toExperts, kPadFields}};
constexpr OptionBox kMaxQuantityBoxes[] = {{Text::UnlockQty, &V::unlockQtyMaxBuySell, toExperts}};

constexpr OptionBox kOrderBookBoxes[] = {
    {Text::NoAutoSorting, &V::noAutoSortOrderBook, toAll},
    {Text::HideFillSummary, &V::ordBookHideFillSummary, toExperts},
    {Text::HighlightNewOrder, &V::ordBookNewOrderHighlight, toExperts},
    {Text::PopUpRejectedOrder, &V::popAlertOrder, toExperts},
    {Text::AllowIncreaseOrderQuantity, &V::allowIncQty, toExpertsWhoMayIncrease},
    {Text::CombineMultiLotOrder, &V::combineLargeOrder, toExperts, OptionBox::NeedsRestart},
};

constexpr OptionBox kOtherBoxes[] = {
    {Text::HideNorlaNotice, &V::importantNotices, toAll},
    {Text::NoHotPickReceive, &V::noHotPickReceive, toAll},
    {Text::NotShowPromotion, &V::noAdsPop, toAll},
    {Text::NoQuoteWebsitePopup, &V::noRealtimeQuotePop, toAll},
    {Text::NoOnlineCreditPopup, &V::noRemindExtraCredit, toAll},
    {Text::DisableOrderFillPrice, &V::megaDisableOrderFillPrice, toAll},
    {Text::AAStockFullVersion, &V::aaStockBigQuoteOutside, toAAStocksSubscribers},
};

}  // namespace

constinit const OptionRows kConfirmationOptions{Text::PopupConfirmationBox, {}, kConfirmationBoxes};
constinit const OptionRows kPlaceOrderOptions{Text::PlaceOrderTitle, kPlaceOrderChoices, kPlaceOrderBoxes};
constinit const OptionRows kMaxQuantityOptions{Text::MaxBuySell, kMaxQuantityChoices, kMaxQuantityBoxes};
constinit const OptionRows kOrderBookOptions{Text::OrderBookTitle, {}, kOrderBookBoxes};
constinit const OptionRows kOtherOptions{Text::OthersMenu, {}, kOtherBoxes};
