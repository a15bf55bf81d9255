// What the program and the web engine's plug-in know each other by.
#pragma once

#include <QtPlugin>

#include "core/VersionNumber.h"
#include "web/WebEngine.h"

// An update may bring the program alone. The version keeps it from calling a plug-in that was built for another.
#define WebEnginePlugin_iid "halvex.WebEnginePlugin/" HALVEX_VERSION
Q_DECLARE_INTERFACE(WebEnginePlugin, WebEnginePlugin_iid)
