#include "prefs/hotkeys/ZoneSheets.h"

#include "prefs/hotkeys/HotkeyPage.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

struct CKeystrokeWindowsPPage : HotkeyPage {
  explicit CKeystrokeWindowsPPage(HotkeySheet& sheet)
      : HotkeyPage(sheet, Text::WindowMenu, windowRows(Zone::HongKong, sheet.rights())) {}
};
struct CKeystrokeOrderEntryPPage : HotkeyPage {
  explicit CKeystrokeOrderEntryPPage(HotkeySheet& sheet)
      : HotkeyPage(sheet, Text::PlaceOrderTitle, orderEntryRows(Zone::HongKong)) {}
};
struct CKeystrokeOrderBookPPage : HotkeyPage {
  explicit CKeystrokeOrderBookPPage(HotkeySheet& sheet)
      : HotkeyPage(sheet, Text::OrderBookTitle, orderBookRows(Zone::HongKong, sheet.rights())) {}
};
struct CKeystrokeBuyPPage : HotkeyPage {
  explicit CKeystrokeBuyPPage(HotkeySheet& sheet)
      : HotkeyPage(sheet, Text::BuyInputTitle, priceWordRows(PriceKeyPage::Buy, sheet.rights())) {}
};
struct CKeystrokeSellPPage : HotkeyPage {
  explicit CKeystrokeSellPPage(HotkeySheet& sheet)
      : HotkeyPage(sheet, Text::SellInputTitle, priceWordRows(PriceKeyPage::Sell, sheet.rights())) {}
};
struct CKeystrokeSellHoldPPage : HotkeyPage {
  explicit CKeystrokeSellHoldPPage(HotkeySheet& sheet)
      : HotkeyPage(sheet, Text::SellHoldingTitle, priceWordRows(PriceKeyPage::SellHolding, sheet.rights())) {}
};
struct CKeystrokeGlobalWindowsPPage : HotkeyPage {
  explicit CKeystrokeGlobalWindowsPPage(HotkeySheet& sheet)
      : HotkeyPage(sheet, Text::WindowMenu, windowRows(Zone::Global, sheet.rights())) {}
};
struct CKeystrokeGlobalOrderEntryPPage : HotkeyPage {
  explicit CKeystrokeGlobalOrderEntryPPage(HotkeySheet& sheet)
      : HotkeyPage(sheet, Text::PlaceOrderTitle, orderEntryRows(Zone::Global)) {}
};
struct CKeystrokeGlobalOrderBookPPage : HotkeyPage {
  explicit CKeystrokeGlobalOrderBookPPage(HotkeySheet& sheet)
      : HotkeyPage(sheet, Text::OrderBookTitle, orderBookRows(Zone::Global, sheet.rights())) {}
};

}  // namespace

// The pages stand in the order of their settings in COption.
CKeystrokePSheet::CKeystrokePSheet() : HotkeySheet(theModel().options.hkKeystrokes(), TakenKeys::RefusedAtApply) {
  new CKeystrokeWindowsPPage(*this);
  new CKeystrokeOrderEntryPPage(*this);
  new CKeystrokeOrderBookPPage(*this);
  new CKeystrokeBuyPPage(*this);
  new CKeystrokeSellPPage(*this);
  new CKeystrokeSellHoldPPage(*this);
}

CKeystrokeGlobalPSheet::CKeystrokeGlobalPSheet()
    : HotkeySheet(theModel().options.globalKeystrokes(), TakenKeys::RefusedAtOnce) {
  new CKeystrokeGlobalWindowsPPage(*this);
  new CKeystrokeGlobalOrderEntryPPage(*this);
  new CKeystrokeGlobalOrderBookPPage(*this);
}
