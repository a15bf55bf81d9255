// What the user can do to an AI order in its book, by a button or in its row.
#pragma once

#include <QString>

#include <optional>
#include <span>

#include "look/Look.h"

class AIOrderRecord;

struct AIOrderCommand {
  int caption;
  look::Icon icon;
  std::optional<int> column;                       // whose cells run it, too
  bool AIOrderRecord::*isAllowed;                  // by the order's status
  QString (*request)(const AIOrderRecord& order);  // empty while its instrument is not known
};

// In the order of their buttons.
std::span<const AIOrderCommand> aiOrderCommands();
