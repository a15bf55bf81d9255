// What the list of holdings says about each of them and about all, without a window.
#pragma once

#include <vector>

#include "model/Zone.h"
#include "model/records/BalanceRecords.h"

// True when the list has a row for it. In Hong Kong, also for what was sold out today.
bool isListed(const CInstrumentBalance& holding, Zone zone);

struct HoldingFigures {
  double price = 0, marketValue = 0;
  double accountValue = 0;  // the market value in the account's currency
  double profit = 0, dividend = 0;
  bool isMarkedDelayed = false;
};
// The first 20 rows have real-time figures, the others delayed ones. Rows count from 0.
HoldingFigures hongKongFigures(const CInstrumentBalance& holding, int row);
HoldingFigures globalFigures(const CInstrumentBalance& holding, bool quotesAreDelayed);

struct HoldingTotals {
  double marketValue = 0, profit = 0;
};
// The sums of what the rows show, in the account's currency. `rows` as they stand on screen, from the top; global ones
// show delayed figures when `quotesAreDelayed`.
HoldingTotals totalsOf(const std::vector<const CInstrumentBalance*>& rows, Zone zone, bool quotesAreDelayed);

// Since the last close, in percent.
double priceChange(const CInstrumentBalance& holding);

enum class ChangeMarker { None, Gain, LargeGain, Loss, LargeLoss };

// In whole percent: a change is marked beyond the first level, and is large from the second on.
struct ChangeLevels {
  int gain1 = 5, gain2 = 10, loss1 = 5, loss2 = 10;

  static ChangeLevels ofServer();
  ChangeMarker markerOf(const CInstrumentBalance& holding) const;
};
