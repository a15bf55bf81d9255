// What a pad's locks leave of an order that another window hands in.
#pragma once

#include "model/InstrumentKey.h"

enum class FillFit {
  Whole,          // the pad goes over to its instrument
  SameSymbol,     // it has that instrument already
  WithoutPrice,   // it is locked to another one, for which the price means nothing
  ClearsNumbers,  // and to its exchange as well
  UnlocksAll,     // it is locked to an instrument of another exchange, which the user leaves
};

FillFit fitOf(const InstrumentKey& order, const InstrumentKey& pad, bool isSymbolLocked, bool isExchangeLocked);
