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
// The user goes elsewhere. A list that drops down is no other place, nor is a dialog or another program: they come back
// to the very digit.
bool isLeaving(const QEvent& event);

// An instrument's name, which gives way where there is no room for it.
class NameLabel : public QLabel {
 public:
  explicit NameLabel(QWidget* parent);

  // It begins below the field, and further left when it is too long for that.
  void standBelow(const QWidget& field) { field_ = &field; }

 protected:
  void paintEvent(QPaintEvent* event) override;

 private:
  const QWidget* field_ = nullptr;  // of the same pad
};

// As high as the fields.
QCheckBox* makeCheckBox(QWidget* parent);
// Keeps the place of a lock or a step that isn't there.
QWidget* makeBlank();
// A lock, a step and the like.
void makeSquare(QWidget& button);
// At the foot of a pad. `decides`: it places the order, and says so in large type.
void makeLarge(CButtonToolTip& button, bool decides);
// A figure or a name to read.
void styleValue(QLabel& value, QFont::Weight weight = QFont::Medium, Qt::Alignment alignment = Qt::AlignRight);

}  // namespace pad
