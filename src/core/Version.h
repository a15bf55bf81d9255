// The program's version, as the top CMakeLists.txt has it.
#pragma once

#include <QString>

// "2.0.0.69": in the title, in requests, and what offered updates are compared with.
QString GetAppVersionText();

// When this version was finished, year to second. Servers hear it with each logon.
QString GetAppBuildText();

// Missing numbers count as 0.
bool IsNewerThanAppVersion(QStringView version, const QString& appVersion = GetAppVersionText());
