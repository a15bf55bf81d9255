#include "prefs/hotkeys/HotkeyRows.h"

#include <span>

#include "resources/Text.h"

namespace {

// Who may change a row. It is hidden from all others, except that `Skilled` rows are shown locked to beginners.
enum Users { Everyone, Skilled, Experts, ExpertsWhoMayIncrease, OfBothZones, Nobody, NotInZone };

struct Action {
  const char* word;
  int caption;
  HotkeyRow::Place place;
  Users hongKong = Everyone;
  Users global = hongKong;
};

constexpr HotkeyRow::Place L(int line) { return {0, line}; }
constexpr HotkeyRow::Place R(int line) { return {1, line}; }

constexpr Action kWindowActions[] = {
    {"BUYINPUT", Text::BuyInputTitle, L(4)},
    {"SELLINPUT", Text::SellInputTitle, L(5)},
    {"BUYAUTO", Text::BuyAfterSellTitle, L(6), Everyone, NotInZone},
    {"SELLAUTO", Text::SellAfterBuyTitle, L(7), Everyone, NotInZone},
    {"PLACEORDER", Text::PlaceOrderTitle, L(1)},
    {"PLACEORDER2", Text::PlaceOrderStyle2Title, L(2), Everyone, Nobody},
    {"PLACEORDER3", Text::PlaceOrderStyle3Title, L(3), Everyone, NotInZone},
    {"ACCOUNTINFO", Text::AccountInformationTitle, L(8)},
    {"ORDERBOOK", Text::OrderBookTitle, L(9)},
    {"PRICEQUOTE", Text::PriceQuoteTitle, L(10)},
    {"INTEGRATEDBALANCE", Text::IntegratedBalanceTitle, L(11)},
    {"CASHBALANCE", Text::CashBalanceTitle, L(12), NotInZone, Everyone},
    {"INSTRUMENTBALANCE", Text::InstrumentBalanceTitle, L(13)},
    {"NEXTORDERWINDOW", Text::NextOrderWindow, L(14), Skilled},
    {"NEXTORDERBOOK", Text::NextOrderBook, L(15), Skilled},
    {"MINIQUOTE", Text::MiniQuoteTitle, R(3), Experts, Nobody},
    {"CORVANMARTQUOTE", Text::GreyMarketTradingMartMenu, R(6), Everyone, NotInZone},
    {"SSEMULTIQUOTE", Text::SseSzseMultiQuoteTitle, R(4), Everyone, NotInZone},
    {"QUOTESSE", Text::SseSzseSingleQuoteTitle, R(5), Everyone, NotInZone},
    {"LOCKLAYOUT", Text::ToggleLayoutLock, R(1), Skilled},
    {"SWITCHEXCHANGE", Text::SwitchExchange, R(2), OfBothZones},
    {"AIORDER", Text::AIOrderTitle, R(7), Nobody, NotInZone},
    {"NEXTAIORDER", Text::NextAIOrder, R(8), Nobody, NotInZone},
    {"AIORDERCONTROLLER", Text::AIOrderControllerTitle, R(9), Nobody, NotInZone},
    {"ODDLOT", Text::OddLotEnquiryTitle, R(10), Everyone, NotInZone},
};

constexpr Action kOrderEntryActions[] = {
    {"ORDERBUY", Text::BuyKey, L(1)},
    {"ORDERSELL", Text::SellKey, L(2)},
    {"ORDERCLEAR", Text::ClearKey, L(3)},
    {"CLEARFIELD", Text::ClearField, L(4)},
    {"TOGGLEBS", Text::ToggleBuySell, L(5)},
    {"LOCKSYMBOL", Text::ToggleSymbolLock, L(6)},
    {"LOCKPRICE", Text::TogglePriceLock, L(7)},
    {"LOCKQTY", Text::ToggleQtyLock, L(8)},
    {"LOCKORDERTYPE", Text::ToggleOrderTypeLock, L(9)},
    {"LOCKHELD", Text::ToggleHeldLock, L(10)},
    {"FILL3ZERO", Text::FillThousand, L(11)},
    {"FILL6ZERO", Text::FillMillion, L(12)},
    {"FILL9ZERO", Text::FillBillion, L(13)},
    {"MAXB", Text::MaxBuyKey, L(14)},
    {"MAXS", Text::MaxSellKey, L(15)},
    {"ORDSUBMIT", Text::OrderSubmit, L(16)},
    {"TOGGLEB", Text::ToggleBuy, L(17)},
    {"TOGGLES", Text::ToggleSell, L(18)},
    {"FOCSYMBOL", Text::FocusSymbol, R(1)},
    {"FOCPRICE", Text::FocusPrice, R(2)},
    {"FOCQTY", Text::FocusQty, R(3)},
    {"FOCORDTYPE", Text::FocusOrderType, R(4)},
    {"PXUP", Text::PriceUp, R(5)},
    {"PXDOWN", Text::PriceDown, R(6)},
    {"QTYUP", Text::QtyUp, R(7)},
    {"QTYDOWN", Text::QtyDown, R(8)},
    {"EL", Text::TypeEL, R(9), Everyone, NotInZone},
    {"SL", Text::TypeSL, R(10), Everyone, NotInZone},
};

constexpr Action kOrderBookActions[] = {
    {"REFRESH", Text::RefreshButton, L(1)},
    {"DETAIL", Text::DetailButton, L(2)},
    {"MODIFYPRICE", Text::ModifyPrice, L(3)},
    {"MODIFYQTY", Text::ModifyQty, L(4)},
    {"CANCEL", Text::CancelOrderButton, L(5)},
    {"RELEASE", Text::ReleaseButton, L(6)},
    {"MODIFYLASTORDERPRICE", Text::ModifyLastOrderPrice, L(12), Skilled},
    {"MODIFYLASTORDERQTY", Text::ModifyLastOrderQty, L(13), Skilled},
    {"CANCELLASTORDER", Text::CancelLastOrder, L(14), Skilled},
    {"RELEASELASTORDER", Text::ReleaseLastOrder, L(15), Skilled},
    {"HIDDEN", Text::HiddenButton, L(7)},
    {"AVERAGE", Text::AvgPriceButton, L(8)},
    {"NOTED", Text::NotedButton, L(9)},
    {"COPYORDER", Text::CopyOrder, L(11), Skilled},
    {"CHANGETAB", Text::ChangeTab, L(10)},
    {"MODIFYINCSPD", Text::ModifySpreadUp, R(5), Skilled},
    {"MODIFYDECSPD", Text::ModifySpreadDown, R(4), Skilled},
    {"MODIFYINCLOT", Text::ModifyLotUp, R(7), ExpertsWhoMayIncrease, Nobody},  // a global order never grows
    {"MODIFYDECLOT", Text::ModifyLotDown, R(6), Skilled},
    {"CANCELALLORDERS", Text::CancelAllOrders, R(1), Skilled},
    {"CANCELALLBUYORDERS", Text::CancelAllBuyOrders, R(2), Skilled},
    {"CANCELALLSELLORDERS", Text::CancelAllSellOrders, R(3), Skilled},
    {"CANCELFIRSTORDER", Text::CancelFirstOrder, R(8), Skilled},
    {"MODBESTBID", Text::ModifyToBestBid, R(9), Skilled, Nobody},
    {"MODBESTASK", Text::ModifyToBestAsk, R(10), Skilled, Nobody},
};

HotkeyRow::State stateFor(Users users, const UserRights& rights) {
  const auto shownIf = [](bool isShown) { return isShown ? HotkeyRow::Open : HotkeyRow::Hidden; };
  switch (users) {
    case Everyone:
      return HotkeyRow::Open;
    case Skilled:
      return rights.level > 0 ? HotkeyRow::Open : HotkeyRow::Locked;
    case Experts:
      return shownIf(rights.isExpert());
    case ExpertsWhoMayIncrease:
      return shownIf(rights.isExpert() && rights.mayIncreaseQuantity);
    case OfBothZones:
      return shownIf(rights.bothZones);
    default:
      return HotkeyRow::Hidden;
  }
}

HotkeyRows rowsOf(std::span<const Action> actions, Zone zone, const UserRights& rights) {
  HotkeyRows rows;
  for (const Action& action : actions)
    if (const Users users = zone.pick(action.hongKong, action.global); users != NotInZone)
      rows.push_back({QLatin1String(action.word), action.caption, action.place, stateFor(users, rights)});
  return rows;
}

}  // namespace

HotkeyRows windowRows(Zone zone, const UserRights& rights) {
  HotkeyRows rows = rowsOf(kWindowActions, zone, rights);
  // The global zone has so few that they stand in one column.
  for (HotkeyRow& row : rows)
    if (zone.isGlobal() && row.place.column == 1) row.place = L(int(std::size(kWindowActions)) + row.place.line);
  return rows;
}

HotkeyRows orderEntryRows(Zone zone) {
  HotkeyRows rows = rowsOf(kOrderEntryActions, zone, {});
  for (HotkeyRow& row : rows) row.isForPads = true;
  return rows;
}

HotkeyRows orderBookRows(Zone zone, const UserRights& rights) { return rowsOf(kOrderBookActions, zone, rights); }
