// The options that are a box to tick or a short list to choose from. A new one is a row in one of these tables, beside
// its row in model/options/OptionTable.cpp.
#pragma once

#include <array>
#include <span>

#include "model/options/OptionValues.h"
#include "prefs/UserRights.h"

using Offered = bool (*)(const UserRights&);

struct OptionBox {
  enum Trait {
    Plain,
    NeedsRestart,  // and is closed to the brokerage's own staff
    OfAccount,     // kept with the account on screen
  };

  int caption;
  bool OptionValues::*value;
  Offered isOffered;
  Trait trait = Plain;
  int questionBeforeOff = 0;
};

struct OptionChoice {
  struct Entry {
    int caption;
    const char* word;  // as it is stored
  };

  int caption;
  QString OptionValues::*value;
  Offered isOffered;
  std::array<Entry, 3> entries;  // the first one stands for every unknown word
};

struct OptionRows {
  int heading;
  std::span<const OptionChoice> choices;
  std::span<const OptionBox> boxes;
};

extern const OptionRows kConfirmationOptions, kPlaceOrderOptions, kMaxQuantityOptions, kOrderBookOptions, kOtherOptions;
