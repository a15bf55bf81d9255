// The small controls that order pads share, such as boxes and names, in their sizes at zoom level S.
#pragma once

#include <QLabel>

#include "model/requests/OrderSide.h"

class CButtonToolTip;
class QCheckBox;

namespace pad {

inline constexpr int kCodeWidth = 62;
inline constexpr int kNumberWidth = 104;

QColor colourOf(OrderSide side);
// True when the user moves to another field. A list that drops down, a dialog or another program does not count: they
// come back to the same digit.
bool isLeaving(const QEvent& event);
// True for fields, lists, boxes and buttons; false for labels and the ground of the pad.
bool isControl(const QWidget& widget);

// An instrument's name, cut in the middle where there is no room for it.
class NameLabel : public QLabel {
 public:
  explicit NameLabel(QWidget* parent);

  // Lets the name begin below the field, or further left when it is too long for that.
  void standBelow(const QWidget& field) { field_ = &field; }

 protected:
  void paintEvent(QPaintEvent* event) override;

 private:
  const QWidget* field_ = nullptr;  // of the same pad
};

// A box as high as the fields.
QCheckBox* makeCheckBox(QWidget* parent);
// An empty widget in place of a lock or a step that the row lacks.
QWidget* makeBlank();
// For locks, steps and other small buttons.
void makeSquare(QWidget& button);
// For the buttons at the foot of a pad. One that `decides` places the order, and has large type.
void makeLarge(CButtonToolTip& button, bool decides);
// For figures and names that are only read.
void styleValue(QLabel& value, QFont::Weight weight = QFont::Medium, Qt::Alignment alignment = Qt::AlignRight);

}  // namespace pad
