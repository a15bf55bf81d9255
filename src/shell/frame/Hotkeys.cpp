#include "shell/frame/Hotkeys.h"

#include "platform/windows/KeyNames.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/windows/Command.h"

namespace {

QString nameOf(const QKeyEvent& key) {
  const platform::HotkeyUse use = platform::hotkeyUse(platform::keyCode(key));
  return use == platform::HotkeyUse::Never ? QString()
                                           : MakeKeystrokeName(key, use == platform::HotkeyUse::WithModifier);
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
