// Finds the web engine beside the program and loads it with its first use.
#pragma once

#include "web/WebEngine.h"

class QJsonObject;

// Null, with the cause in the log, when there is none, or when it must not run here.
WebEnginePlugin* webEngine();

// By what its file says of it, before any of its code runs. False with the cause in the log.
bool isOfThisVersion(const QJsonObject& plugin);
