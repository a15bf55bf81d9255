// The actions that a user can bind a key to, page by page. A new action is a row in one of these tables.
#pragma once

#include <vector>

#include "model/Zone.h"
#include "prefs/UserRights.h"

struct HotkeyRow {
  // A row that is locked or hidden keeps the key that it was loaded with.
  enum State { Open, Locked, Hidden };
  // Rows that are hidden leave no gap.
  struct Place {
    int column = 0;  // 0 left, 1 right
    int line = 0;
    int heading = 0;  // text of a group below all other rows
  };

  QString word;  // as settings and windows call the action
  int caption;
  Place place;
  State state = Open;
  bool isSaved = true;
  bool isForPads = false;  // in order pads, where the slash and the keypad's point alone are no hotkeys
};

// In the order in which their setting keeps them.
using HotkeyRows = std::vector<HotkeyRow>;

HotkeyRows windowRows(Zone zone, const UserRights& rights);
HotkeyRows orderEntryRows(Zone zone);
HotkeyRows orderBookRows(Zone zone, const UserRights& rights);

// Keys that fetch a price of the market into an order pad, in Hong Kong alone.
enum class PriceKeyPage { Buy, Sell, SellHolding };
HotkeyRows priceWordRows(PriceKeyPage words, const UserRights& rights);
