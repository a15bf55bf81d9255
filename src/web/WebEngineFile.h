// The web engine's plug-in lies beside the program. An update keeps the former one under the second name, for programs
// of the former version: one that still runs, or one that was not replaced after all.
#pragma once

#include <QtGlobal>

#ifdef Q_OS_WIN
inline constexpr char kWebEngineFile[] = "halvex_webengine.dll";
#else
inline constexpr char kWebEngineFile[] = "halvex_webengine.so";
#endif
inline constexpr char kFormerWebEngineFile[] = "halvex_webengine.bak";
