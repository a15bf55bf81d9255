// What goes into the order pad when the user sells a holding from its row.
#pragma once

#include "model/Zone.h"
#include "model/records/BalanceRecords.h"

struct HoldingSale {
  enum Kind {
    NotPossible,    // the instrument is not known, or can't be traded
    NothingToSell,  // not even one lot
    Whole,
    WholeLotsOnly,  // if the user agrees to keep the odd lot
  };
  Kind kind = NotPossible;
  double quantity = 0;
  double oddLot = 0;
  QString orderType;
};

HoldingSale saleOf(const CInstrumentBalance& holding, Zone zone);
