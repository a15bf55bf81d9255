// Activating real-time quotes of the US markets. The account is that of the global zone.
#pragma once

#include <QString>

QString BuildClientRtqUseFreeRequest(const QString& accountId);
// With so many of the months that trades have earned.
QString BuildClientRtqUseQuoteRequest(const QString& accountId, int useCount);
// The last day of the month that has begun.
QString BuildUSQuoteLastDateRequest();
