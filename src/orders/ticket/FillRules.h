// How much a pad with locks takes of an order from another window.
#pragma once

#include "model/InstrumentKey.h"
#include "model/Zone.h"

enum class FillFit {
  Whole,            // all: the pad changes to its instrument
  SameSymbol,       // all but the instrument, which the pad has already
  OnlyClearsPrice,  // nothing: the pad is locked to another instrument. Its old price must not be taken for the new one
  UnlocksAll,       // nothing: the pad is locked to an instrument of another exchange. All its locks go
};

// The global zone never unlocks.
FillFit fitOf(const InstrumentKey& order, const InstrumentKey& pad, bool isSymbolLocked, bool isExchangeLocked,
              Zone zone);

double handedPrice(double price, const QString& exchange, Zone zone);
