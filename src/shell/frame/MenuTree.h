// What stands in the main menu, from top to bottom, and for whom.
#pragma once

#include <span>

// What a user may trade.
struct TradingRights {
  bool hk = true, global = false, options = true;
};

// What decides which items there are. Read anew for each build of the menu.
struct MenuFacts {
  bool hk, global, options;
  bool hkOnScreen, globalOnScreen;
  bool severalAccounts;
  bool oddLots;
  bool fractionalShares;
  bool highestLevel;
  bool layoutLock;  // who has a locked layout can always unlock it

  static MenuFacts read(const TradingRights& rights);
};

// Unless the server's settings take them away from accounts like the one that the user trades global markets with.
bool AreFractionalSharesOffered();

struct MenuRow {
  enum Kind { Popup, Command, Separator };

  int depth;  // 0: in the bar
  Kind kind;
  int id = 0;                         // a popup's text, or the command
  bool MenuFacts::*shown = nullptr;   // with all that stands below it; null: always
  bool MenuFacts::*usable = nullptr;  // greyed otherwise
};

std::span<const MenuRow> mainMenu();
