#include "shell/app/ProgramStart.h"

#include "core/CRegistry.h"
#include "core/Folders.h"
#include "platform/Clock.h"

using namespace Qt::StringLiterals;

QString logFileName() {
  const QString day = platform::wallNow().toString(u"yyyyMMdd"_s);
  return stateFolder() + u"/HalvexRoraderiraza_"_s + day + u".txt"_s;
}

void forgetSettings() {
  for (const QString& section : {u"Logon Preference"_s, u"Network Setting V2"_s, u"Version Setting"_s})
    CRegistry::profile(section).DeleteKey();
}
