// What the user can do with a holding. Each action ends in another window, where they complete it.
#pragma once

#include <vector>

#include "model/Zone.h"
#include "model/records/BalanceRecords.h"

class QPoint;
class QWidget;

// Fills the zone's sell pad. With an odd lot it asks first whether the whole lots will do.
void sellHolding(const CInstrumentBalance& holding, Zone zone, bool isChoiceCertain);

// Opens the profit and loss of the selected holding, or of all when none is selected.
void showProfitOf(const std::vector<const CInstrumentBalance*>& selected, Zone zone);

// A menu that offers a price alert. `at` is on the screen.
void showHoldingMenu(const CInstrumentBalance& holding, QWidget& list, const QPoint& at);
