// What the user can do to an AI order in its book, by a button or in its row.
#pragma once

#include <QString>

#include <optional>
#include <span>

#include "look/Look.h"

class AIOrderRecord;

struct AIOrderCommand {
  enum class Terms { Whatever, Checked };  // an order that is to work needs terms that the form would let pass

  int caption;
  look::Icon icon;
  std::optional<int> column;       // whose cells run it, too
  bool AIOrderRecord::*isAllowed;  // by the order's status
  Terms terms;
  void (*change)(AIOrderRecord& order);  // a copy, to what the order shall be
  QString (*request)(const AIOrderRecord& changed);
};

// In the order of their buttons.
std::span<const AIOrderCommand> aiOrderCommands();
