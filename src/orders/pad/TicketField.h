// A field of an order pad with what stands around it: its label, its lock and its steps.
//
// A locked field can't be edited, and survives every clearing. A kept one, whose label is bold, survives only the
// clearing after an order that was accepted.
#pragma once

#include <QLabel>

#include <functional>
#include <optional>

#include "controls/button/LockBox.h"
#include "controls/edit/SteppedNumber.h"

struct TicketField {
  QWidget* editor = nullptr;
  QLabel* label = nullptr;  // null, like the next two, where there is none
  LockBox* lock = nullptr;
  std::optional<SteppedNumber> number;

  std::function<void()> clear;  // empty: no clearing touches it
  std::function<void(bool up)> step;
  std::function<void(bool editable)> editableChanged;  // if the lock also closes other controls

  bool isUsable = true;    // false while the order has no use for it, like the price of a market order
  bool isResting = false;  // while the pad's order is being sent again and again
  bool takesMark = false;  // the user can mark it as kept
  bool* kept = nullptr;

  bool isLocked() const { return lock && lock->isChecked(); }
  bool isEditable() const { return isUsable && !isLocked() && !isResting; }
  bool survives(bool afterOrder) const { return isLocked() || (afterOrder && *kept); }

  void keep(bool on);
  void setUsable(bool usable);
  // Opens or closes the editor. Tab skips a closed one, but it keeps the focus if it has it.
  void showEditable();
};
