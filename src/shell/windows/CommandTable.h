// Runs commands, and knows the name and the hotkey of each, and what forbids it. For commands that open a window, this
// stands in the window's row. All others have a row in CommandRows.cpp, and a handler:
//
//   theApp().m_commands.attach(Command::HkHotkeys, [] { CKeystrokeView().exec(); });
#pragma once

#include <QString>

#include <functional>
#include <map>

#include "model/Zone.h"

enum class Command;  // in Command.h

struct CommandRow {
  // While the layout is locked
  struct UnderLock {
    bool runs;       // false for those that would change which windows are open
    bool isOffered;  // else its menu item is greyed
  };

  Command command;
  int textId;
  std::optional<Zone> zone;  // the command runs only while this zone is on screen; empty: always
  UnderLock underLock;
  const char* hotkey = "";  // the action that a user can bind a key to; "" for none

  bool worksIn(Zone which) const { return !zone || *zone == which; }
};

class CommandTable {
 public:
  using Handler = std::function<void()>;

  static const CommandRow& row(Command command);
  // The command that a hotkey's action runs in a zone. Null when it is no command there.
  static const CommandRow* findAction(const QString& action, Zone zone);

  // The handler runs in place of opening the window.
  void attach(Command command, Handler handler) { handlers_[command] = std::move(handler); }
  bool isAttached(Command command) const { return handlers_.contains(command); }

  // Whether its menu entry is enabled: neither the locked layout nor the zone on screen forbids it.
  bool isEnabled(Command command) const;
  // For menus, hotkeys, links and other windows alike. False when nothing was done, as under a locked layout.
  bool run(Command command);

 private:
  std::map<Command, Handler> handlers_;
};
