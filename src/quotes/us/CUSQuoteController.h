#pragma once

#include <QString>

// The source of US quotes on the feed.
struct CUSQuoteController {
  static inline const QString feedSource = QStringLiteral("NLS");
};
