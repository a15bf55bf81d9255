#include "prefs/Prefs.h"

#include "prefs/hotkeys/HotkeyDialogs.h"
#include "prefs/options/COptionView.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/windows/Command.h"

void registerPrefs(CHalvexClientApp& app) {
  app.m_windows.provide<COptionView>(WindowKind::OptionView);
  app.m_commands.attach(Command::HkHotkeys, [] { CKeystrokeView().exec(); });
  app.m_commands.attach(Command::GlobalHotkeys, [] { CKeystrokeGlobalView().exec(); });
}
