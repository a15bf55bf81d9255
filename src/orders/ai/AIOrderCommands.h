// The commands for AI orders in their book, by a button or in the row.
#pragma once

#include <QString>

#include <optional>
#include <span>

#include "look/Look.h"

class AIOrderRecord;

struct AIOrderCommand {
  enum class Terms { Whatever, Checked };  // Checked: only if the order passes the checks of the form

  int caption;
  look::Icon icon;
  std::optional<int> column;       // a click in this column runs the command, too
  bool AIOrderRecord::*isAllowed;  // depends on the order's status
  Terms terms;
  void (*change)(AIOrderRecord& order);  // applied to a copy of the order
  QString (*request)(const AIOrderRecord& changed);
};

// The commands in the order of their buttons.
std::span<const AIOrderCommand> aiOrderCommands();
