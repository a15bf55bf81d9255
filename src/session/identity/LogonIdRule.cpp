#include "session/identity/LogonIdRule.h"

#include <algorithm>

#include "resources/Text.h"

bool isLogonIdAllowed(const QString& logonId) {
  return std::none_of(logonId.begin(), logonId.end(),
                      [](QChar c) { return c.unicode() > 0x7F || QStringView(u"\"<>'&/\\ ").contains(c); });
}

int logonIdRefusal(const QString& errorCode) {
  if (errorCode == u"50936") return Text::LoginIdInUse;
  if (errorCode == u"50962") return Text::LoginIdBadCharacter;
  if (errorCode == u"50963") return Text::LoginIdTooShort;
  if (errorCode == u"50965") return Text::LoginIdBadPattern;
  return 0;
}
