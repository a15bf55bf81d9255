// Preferences and hotkeys.
#pragma once

class CHalvexClientApp;

// The commands that open the two hotkey dialogs
inline constexpr int kHkHotkeys = 32855, kGlobalHotkeys = 32856;

void registerPrefs(CHalvexClientApp& app);
