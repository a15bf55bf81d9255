#pragma once

#include <QString>

// Where quotes of the US markets come from.
struct CUSQuoteController {
  static inline const QString feedSource = QStringLiteral("NLS");
};
