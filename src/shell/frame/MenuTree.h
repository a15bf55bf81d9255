// What stands in the main menu, from top to bottom, and for whom.
#pragma once

#include <span>

#include "shell/windows/Command.h"

namespace Text {
enum Id : int;
}

struct TradingRights;

// What decides which items there are. Read anew for each build of the menu.
struct MenuFacts {
  bool hk, global, options;
  bool hkOnScreen, globalOnScreen;
  bool severalAccounts;
  bool oddLots;
  bool fractionalShares;
  bool highestLevel;
  bool layoutLock;  // always true while the layout is locked

  static MenuFacts read(const TradingRights& rights);
  friend bool operator==(const MenuFacts&, const MenuFacts&) = default;
};

// False when the server's settings exclude accounts like the user's global one.
bool AreFractionalSharesOffered();

// A menu by its title, an entry by what it does or the window that it opens, or a line between them.
struct MenuRow {
  enum Kind { Popup, Entry, Separator };
  using Fact = bool MenuFacts::*;

  constexpr MenuRow(int depth, Kind separator) : depth(depth), kind(separator) {}
  constexpr MenuRow(int depth, Text::Id title, Fact shown = nullptr, Fact usable = nullptr)
      : depth(depth), kind(Popup), title(title), shown(shown), usable(usable) {}
  constexpr MenuRow(int depth, Text::Id title, char letter, Fact shown = nullptr, Fact usable = nullptr)
      : depth(depth), kind(Popup), title(title), letter(letter), shown(shown), usable(usable) {}
  constexpr MenuRow(int depth, Command command, Fact shown = nullptr, Fact usable = nullptr)
      : depth(depth), kind(Entry), command(command), shown(shown), usable(usable) {}
  constexpr MenuRow(int depth, WindowKind window, Fact shown = nullptr, Fact usable = nullptr)
      : MenuRow(depth, opening(window), shown, usable) {}

  int depth;  // 0: in the bar
  Kind kind;
  int title = 0;                     // of a popup
  char letter = 0;                   // which opens it with Alt
  Command command = Command::Count;  // of an entry
  Fact shown = nullptr;              // with all that stands below it; null: always
  Fact usable = nullptr;             // greyed otherwise
};

std::span<const MenuRow> mainMenu();
