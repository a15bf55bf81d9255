// What menus, hotkeys and links can run, by number. Whoever can do it attaches a handler; a command without one is
// greyed.
#pragma once

#include <functional>
#include <map>

class CommandTable {
 public:
  using Handler = std::function<void()>;

  void attach(int command, Handler handler) { handlers_[command] = std::move(handler); }

  // Whether it can be run now: it has a handler, and neither the locked layout nor the zone on screen forbid it.
  bool isEnabled(int command) const;
  // False when nothing was done.
  bool run(int command);

 private:
  std::map<int, Handler> handlers_;
};
