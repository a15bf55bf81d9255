// The id by which the program recognises the web engine's plug-in.
#pragma once

#include <QtPlugin>

#include "core/VersionNumber.h"
#include "web/WebEngine.h"

// The id holds the version: an update may bring the program alone, which must not call a plug-in of another version.
#define WebEnginePlugin_iid "halvex.WebEnginePlugin/" HALVEX_VERSION
Q_DECLARE_INTERFACE(WebEnginePlugin, WebEnginePlugin_iid)
