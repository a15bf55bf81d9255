#pragma once

#include <QString>

// Where quotes and odd lots of Hong Kong come from, at the feed and at the distributor alike.
struct CHKGQuoteController {
  static inline const QString feedSource = QStringLiteral("OMDC");
};
