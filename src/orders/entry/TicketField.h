// A field of an order pad with what stands around it: its label, its lock and its steps.
//
// A locked field can't be edited, and survives every clearing. A kept one, whose label is bold, survives only the
// clearing after an order that was accepted.
#pragma once

#include <QLabel>

#include "controls/button/LockBox.h"
#include "controls/edit/SteppedNumber.h"

class PadLabel : public QLabel {
  Q_OBJECT
 public:
  using QLabel::QLabel;
  void setKept(bool kept);

 signals:
  void doubleClicked();

 protected:
  void mouseDoubleClickEvent(QMouseEvent*) override { emit doubleClicked(); }
};

struct TicketField {
  QWidget* editor = nullptr;
  PadLabel* label = nullptr;
  LockBox* lock = nullptr;
  const SteppedNumber* number = nullptr;  // where the editor is one
  bool* kept = nullptr;

  bool isLocked() const { return lock->isChecked(); }
  bool survives(bool afterOrder) const { return isLocked() || (afterOrder && *kept); }

  void keep(bool on);
  // A field that can't be edited leaves the round of the Tab key, yet keeps its focus.
  void setEditable(bool editable);
};
