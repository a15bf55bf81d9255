// Activating real-time quotes of the US markets. The account is that of the global zone.
#pragma once

#include <QString>

QString BuildClientRtqUseFreeRequest(const QString& accountId);
// Uses this many of the months earned by trades.
QString BuildClientRtqUseQuoteRequest(const QString& accountId, int useCount);
// The last day of the month that has begun.
QString BuildUSQuoteLastDateRequest();
