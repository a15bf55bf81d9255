#pragma once

#include <QString>

// The source of Hong Kong's quotes and odd lots, on the feed and on the distributor.
struct CHKGQuoteController {
  static inline const QString feedSource = QStringLiteral("OMDC");
};
