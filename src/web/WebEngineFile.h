// The name of the web engine's plug-in, which lies beside the program, and that of the one before it, which an update
// has kept: it belongs to a program that has not been replaced yet, or still runs.
#pragma once

#include <QtGlobal>

#ifdef Q_OS_WIN
inline constexpr char kWebEngineFile[] = "halvex_webengine.dll";
#else
inline constexpr char kWebEngineFile[] = "halvex_webengine.so";
#endif
inline constexpr char kFormerWebEngineFile[] = "halvex_webengine.bak";
