// Preferences and hotkeys.
#pragma once

class CHalvexClientApp;

void registerPrefs(CHalvexClientApp& app);
