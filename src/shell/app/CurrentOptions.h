// The user's preferences, as they stand now.
#pragma once

#include "model/options/OptionValues.h"
#include "shell/app/CHalvexClientApp.h"

inline const OptionValues& currentOptions() { return theApp().m_mainStorage.options.current(); }
