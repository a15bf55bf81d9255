// Finds the web engine beside the program and loads it with its first use.
#pragma once

#include "web/WebEngine.h"

class QJsonObject;

// Null, with the cause in the log, when there is none, or when it must not run here.
WebEnginePlugin* webEngine();

// The text that says why there is none.
int whyNoWebEngine();

// By what its file says of it, before any of its code runs.
bool isOfThisVersion(const QJsonObject& plugin);
