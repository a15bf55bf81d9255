#include "prefs/Prefs.h"

#include "prefs/hotkeys/HotkeyDialogs.h"
#include "prefs/options/COptionView.h"
#include "shell/app/CHalvexClientApp.h"

void registerPrefs(CHalvexClientApp& app) {
  app.m_windows.provide<COptionView>(WindowKind::OptionView);
  app.m_commands.attach(kHkHotkeys, [] { CKeystrokeView().exec(); });
  app.m_commands.attach(kGlobalHotkeys, [] { CKeystrokeGlobalView().exec(); });
}
