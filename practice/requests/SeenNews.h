#pragma once

class PracticeMarket;
class QString;

// Marks notices and advertisements as seen, so that they don't open by themselves over the account's first desktop.
void markOpeningNewsAsSeen(PracticeMarket& market, const QString& accountId);
