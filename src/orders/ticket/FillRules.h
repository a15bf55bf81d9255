// What is left of an order that another window hands in.
#pragma once

#include "model/InstrumentKey.h"
#include "model/Zone.h"

enum class FillFit {
  Whole,            // the pad goes over to its instrument
  SameSymbol,       // it has that instrument already
  OnlyClearsPrice,  // it is locked to another one: nobody buys that at the price that stands there now
  UnlocksAll,       // it is locked to an instrument of another exchange, which the user leaves
};

// The global zone never unlocks.
FillFit fitOf(const InstrumentKey& order, const InstrumentKey& pad, bool isSymbolLocked, bool isExchangeLocked,
              Zone zone);

double handedPrice(double price, const QString& exchange, Zone zone);
