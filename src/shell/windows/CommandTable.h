// What menus, hotkeys and the status bar can run, by number. Most open a window, whose row in the catalogue says what
// the command is called, its hotkey and what forbids it. All others have a row in CommandRows.cpp, and whoever can do
// it attaches a handler:
//
//   theApp().m_commands.attach(32855, [] { CKeystrokeView().exec(); });
#pragma once

#include <QString>

#include <functional>
#include <map>

#include "model/Zone.h"
#include "shell/windows/WindowKind.h"

struct CommandRow {
  // While the layout is locked
  struct UnderLock {
    bool runs;       // false for those that would change which windows are open
    bool isOffered;  // else its menu item is greyed
  };

  int command;
  int textId;
  std::optional<Zone> zone;  // it works while this one is on screen; without one, always
  UnderLock underLock;
  const char* hotkey;  // the action that a user can bind a key to; "" for none
  WindowKind window;   // what it opens, or shows when a reply has come; Count for none

  bool worksIn(Zone which) const { return !zone || *zone == which; }
};

// Those that other code runs, too
inline constexpr int kPreferences = 32779, kAdditionalServices = 32887;
// What the two links of the status bar open: terms of the quotes, which attach these.
inline constexpr int kBasicPriceNotice = 59153, kNorthboundNotice = 59150;

class CommandTable {
 public:
  using Handler = std::function<void()>;

  // Null for a number that stands for nothing.
  static const CommandRow* row(int command);
  // What a hotkey's action means in a zone. Null when it is no command there.
  static const CommandRow* findAction(const QString& action, Zone zone);

  // Takes the place of opening the row's window.
  void attach(int command, Handler handler) { handlers_[command] = std::move(handler); }
  bool isAttached(int command) const { return handlers_.contains(command); }

  // What its menu item shows: neither the locked layout nor the zone on screen forbid it.
  bool isEnabled(int command) const;
  // For menus, hotkeys, links and other windows alike. False when nothing was done, as under a locked layout.
  bool run(int command);

 private:
  std::map<int, Handler> handlers_;
};
