// The name of the web engine's plug-in, which lies beside the program.
#pragma once

#include <QtGlobal>

#ifdef Q_OS_WIN
inline constexpr char kWebEngineFile[] = "halvex_webengine.dll";
#else
inline constexpr char kWebEngineFile[] = "halvex_webengine.so";
#endif
