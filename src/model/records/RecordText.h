// What the texts of records say: flags by their position, and names in three languages.
#pragma once

#include <QString>

// Positions count from 0. A text that is too short has no flag there.
inline bool flagAt(QStringView flags, qsizetype position, QChar flag = u'Y') {
  return position < flags.size() && flags[position] == flag;
}

// Language 1 is Traditional, 2 Simplified Chinese. What is not translated is shown in English.
inline const QString& localText(int language, const QString& english, const QString& traditional,
                                const QString& simplified) {
  if (language == 1 && !traditional.isEmpty()) return traditional;
  if (language == 2 && !simplified.isEmpty()) return simplified;
  return english;
}

// A "Y" or an "N" for each flag.
inline QString flagText(std::initializer_list<bool> flags) {
  QString text;
  for (const bool flag : flags) text += flag ? u'Y' : u'N';
  return text;
}
