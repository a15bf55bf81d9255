// Finds the web engine beside the program and loads it with its first use.
#pragma once

#include "web/WebEngine.h"

// Null, with the cause in the log, when there is none, or when it must not run here.
WebEnginePlugin* webEngine();
