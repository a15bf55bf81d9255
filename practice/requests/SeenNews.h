#pragma once

class PracticeMarket;
class QString;

// Notices and advertisements then stay in the menu, and don't open by themselves over the account's first desktop.
void markOpeningNewsAsSeen(PracticeMarket& market, const QString& accountId);
