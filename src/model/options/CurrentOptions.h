// The user's preferences, as they stand now.
#pragma once

#include "model/options/OptionValues.h"
#include "model/storages/CMainStorage.h"

inline const OptionValues& currentOptions() { return theModel().options.current(); }
