#include "shell/frame/Hotkeys.h"

#include "platform/windows/KeyNames.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/windows/Command.h"

namespace {

namespace keys = platform::keys;

// Some keys, like Tab and the digits of the numeric pad, are hotkeys only with Ctrl, Alt or Shift. Keys without a row
// never are.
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

bool isHk() { return theApp().GetZone().isHongKong(); }
bool isGlobal() { return !isHk(); }
bool canSwitchZone() { return theApp().mainFrame().CanSwitchZone(); }
Hotkeys::Action running(Command command) {
  return [=] { theApp().m_commands.run(command); };
}

}  // namespace

Hotkeys::Hotkeys() {
  add("SWITCHEXCHANGE", canSwitchZone, [] { theApp().mainFrame().SwitchZone(); });
  // Commands whose menu item does not show the key in this zone
  add("SSEMULTIQUOTE", isHk, running(opening(WindowKind::MultiQuoteView)));
  add("QUOTESSE", isHk, running(opening(WindowKind::QuoteSSEView)));
  add("ODDLOT", isGlobal, running(opening(WindowKind::OddLotEnquiryView)));
}

void Hotkeys::add(const char* word, std::function<bool()> isOursNow, Action run) {
  addMany([word = QLatin1String(word), isOurs = std::move(isOursNow), run = std::move(run)](const QString& wanted) {
    return wanted == word && (!isOurs || isOurs()) ? run : Action();
  });
}

Hotkeys::Action Hotkeys::actionOf(const QKeyEvent& event) const {
  const QString key = nameOf(event);
  const Zone zone = theApp().GetZone();
  const QString word = key.isEmpty() ? key : zone.keyAction(key);
  if (word.isEmpty()) return {};
  if (const CommandRow* row = CommandTable::findAction(word, zone)) return running(row->command);
  for (const Reader& read : readers_)
    if (Action action = read(word)) return action;
  return {};
}

bool Hotkeys::DispatchHotkey(const QKeyEvent& key) const {
  const Action action = actionOf(key);
  if (!action) return false;
  action();
  return true;
}
