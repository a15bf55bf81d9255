// Finds the web engine beside the program and loads it with its first use.
#pragma once

#include "web/WebEngine.h"

class QJsonObject;

// Null, with the cause in the log, when there is none, or when it must not run here.
WebEnginePlugin* webEngine();

// Loads no OpenGL driver with the engine, which halves the pause before the first page. Changes the environment, which
// other threads read: so `main` calls it before there are any.
void paintPagesWithoutOpenGl();

// The id of the text that says why `webEngine` has returned null.
int whyNoWebEngine();

// Reads the id from the plug-in's file, before any of its code runs.
bool isOfThisVersion(const QJsonObject& plugin);
