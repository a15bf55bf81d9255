#include "shell/frame/Hotkeys.h"

#include "platform/windows/KeyNames.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/frame/OrderHotkeys.h"
#include "shell/frame/PriceActionName.h"

namespace {

namespace keys = platform::keys;

// Keys that the focused control needs for itself count only with Ctrl, Alt or Shift; some never do.
enum class Use { Never, WithModifier, Always };
Use useOf(int code) {
  constexpr struct {
    int from, to;
    Use use;
  } kUses[] = {
      {keys::Cancel, keys::Cancel, Use::WithModifier},
      {keys::Backspace, keys::Backspace, Use::Always},
      {keys::Tab, keys::Tab, Use::WithModifier},
      {keys::Enter, keys::Enter, Use::Always},
      {keys::Shift, keys::Alt, Use::Always},
      {keys::CapsLock, keys::CapsLock, Use::WithModifier},
      {keys::Escape, keys::Escape, Use::Always},
      {keys::Space, keys::Down, Use::Always},
      {keys::PrintScreen, keys::PrintScreen, Use::WithModifier},
      {keys::Insert, keys::Delete, Use::Always},
      {'0', '9', Use::Always},
      {'A', 'Z', Use::Always},
      {keys::LeftWindows, keys::RightWindows, Use::WithModifier},
      {keys::Application, keys::Application, Use::Always},
      {keys::Num0, keys::Num9, Use::WithModifier},
      {keys::NumMultiply, keys::F12, Use::Always},
      {keys::NumLock, keys::NumLock, Use::Always},
      {keys::ScrollLock, keys::ScrollLock, Use::WithModifier},
      {keys::Semicolon, keys::Backquote, Use::Always},
      {keys::OpenBracket, keys::Quote, Use::Always},
  };
  for (const auto& row : kUses)
    if (code >= row.from && code <= row.to) return row.use;
  return Use::Never;
}

QString nameOf(const QKeyEvent& key) {
  const Use use = useOf(platform::keyCode(key));
  return use == Use::Never ? QString() : MakeKeystrokeName(key, use == Use::WithModifier);
}

OrderHotkeys& orders() { return theApp().mainFrame().orderHotkeys(); }
bool isHk() { return theApp().GetZone().isHongKong(); }
bool canSwitchZone() { return theApp().mainFrame().CanSwitchZone(); }
bool cancelsInOrderBook() { return isHk() && theApp().m_nUserLevel == 2; }
bool isGlobal() { return !isHk(); }
void run(Command command) { theApp().m_commands.run(command); }

void DispatchPriceAction(const PriceAction& price) { theApp().ApplyPriceAction(price, theApp().GetZone()); }

// What no menu item of the zone shows the key of
struct HotkeyAction {
  const char* action;
  void (*run)(const QString& key);
  bool (*isOurs)() = nullptr;  // else the key is left to others
};
constexpr HotkeyAction kHotkeyActions[] = {
    {"MODIFYLASTORDERPRICE", [](const QString&) { orders().modifyNewest(OrderBookActions::Price); }},
    {"MODIFYLASTORDERQTY", [](const QString&) { orders().modifyNewest(OrderBookActions::Quantity); }},
    {"CANCELLASTORDER", [](const QString&) { orders().cancelNewest(); }},
    {"CANCELFIRSTORDER", [](const QString&) { orders().cancelOldest(); }},
    {"RELEASELASTORDER", [](const QString&) { orders().releaseNewest(); }},
    {"CANCELALLORDERS", [](const QString&) { orders().cancelMany(OrderHotkeys::All); }},
    {"CANCELALLBUYORDERS", [](const QString&) { orders().cancelMany(OrderHotkeys::Buying); }},
    {"CANCELALLSELLORDERS", [](const QString&) { orders().cancelMany(OrderHotkeys::Selling); }},
    {"CANCEL", [](const QString& key) { orders().cancelSelected(key); }, cancelsInOrderBook},
    {"NEXTORDERWINDOW",
     [](const QString&) { isHk() ? theApp().ShowNextOrderWindowA() : theApp().ShowNextOrderWindowB(); }},
    {"NEXTORDERBOOK",
     [](const QString&) { isHk() ? theApp().ShowNextOrderBookHK() : theApp().ShowNextOrderBookGlobal(); }},
    {"NEXTAIORDER", [](const QString&) { theApp().ShowNextAIOrderInput(); }},
    {"SWITCHEXCHANGE", [](const QString&) { theApp().mainFrame().SwitchZone(); }, canSwitchZone},
    {"SSEMULTIQUOTE", [](const QString&) { run(opening(WindowKind::MultiQuoteView)); }, isHk},
    {"QUOTESSE", [](const QString&) { run(opening(WindowKind::QuoteSSEView)); }, isHk},
    {"ODDLOT", [](const QString&) { run(opening(WindowKind::OddLotEnquiryView)); }, isGlobal},
};

// What to do for a key; empty when it is not for the main window.
std::function<void()> actionOf(const QKeyEvent& event) {
  const QString key = nameOf(event);
  const Zone zone = theApp().GetZone();
  const QString action = key.isEmpty() ? key : zone.keyAction(key);
  if (action.isEmpty()) return {};

  if (const CommandRow* row = CommandTable::findAction(action, zone)) return [command = row->command] { run(command); };
  for (const HotkeyAction& row : kHotkeyActions)
    if (action == QLatin1String(row.action)) {
      if (row.isOurs && !row.isOurs()) return {};
      return [&row, key] { row.run(key); };
    }
  if (const auto price = ParsePriceAction(action)) return [price = *price] { DispatchPriceAction(price); };
  return {};
}

}  // namespace

bool IsHotkey(const QKeyEvent& key) { return bool(actionOf(key)); }

bool DispatchHotkey(const QKeyEvent& key) {
  const auto action = actionOf(key);
  if (!action) return false;
  if (!key.isAutoRepeat()) action();  // a key that is held down opens one window, and cancels one order
  return true;
}
