#include "prefs/Prefs.h"

void registerPrefs(CHalvexClientApp&) {}
