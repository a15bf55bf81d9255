#include "shell/windows/CommandTable.h"

bool CommandTable::isEnabled(int command) const { return handlers_.count(command) > 0; }

bool CommandTable::run(int command) {
  const auto found = handlers_.find(command);
  if (found == handlers_.end()) return false;
  const Handler handler = found->second;
  handler();
  return true;
}
