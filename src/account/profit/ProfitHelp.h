#pragma once

#include "shell/frame/WebPages.h"

// The brokerage's page on how profit and loss are worked out, in the user's language.
inline void ShowPLHelp() { openSettingPage("PnLHelpURL"); }
