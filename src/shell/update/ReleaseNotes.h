// The page that tells what is new in a version: there is one for each user level and language.
#pragma once

#include <QString>

class QByteArray;

// "HV_Version_NM_EN_2.0.0.70.html". `level` 0 to 2, `language` 0 English, 1 Traditional, 2 Simplified Chinese.
QString releaseNotesName(const QString& version, int level, int language);

// The web server answers a missing page with one that says so.
bool isReleaseNotesPage(const QByteArray& page);
