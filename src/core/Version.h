// The program's version: a constant of the build, set in the top CMakeLists.txt.
#pragma once

#include <QString>

// "2.0.0.69": in the title, in requests, and what offered updates are compared with.
inline QString GetAppVersionText() { return QStringLiteral(HALVEX_VERSION); }

// When this version was finished, year to second. Servers hear it with each logon.
inline QString GetAppBuildText() { return QStringLiteral("20251013083500"); }

// Missing numbers count as 0.
bool IsNewerThanAppVersion(QStringView version, const QString& appVersion = GetAppVersionText());
