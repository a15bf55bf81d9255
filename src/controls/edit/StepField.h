// A field for a number, which the user types or changes by steps: with the buttons beside it, the arrow keys, plus and
// minus of the keypad, or the wheel.
#pragma once

#include <QWidget>

#include <functional>

#include "controls/edit/SteppedNumber.h"
#include "model/Zone.h"
#include "platform/windows/KeyTaker.h"

class StepField : public QWidget, public platform::KeyTaker {
  Q_OBJECT
 public:
  // Returns the next value up or down, or the same value when there is none.
  using Step = std::function<double(double value, bool up)>;
  // Without a `step`, there are no buttons, but their room is kept, so that fields below each other line up. The number
  // is at least `width` pixels wide, and grows with the field.
  StepField(int decimals, Step step, int width = 104);

  CFloatEdit& edit() const { return *edit_; }
  double value() const;
  void setValue(double value);
  void setEditable(bool editable);
  bool isEditable() const;
  // Gives the field the keyboard and selects its text, so that the next key replaces it.
  void select();
  void refuse();  // does the same, and marks the field as invalid until the number changes
  void step(bool up);
  void setZone(Zone zone);  // the zone whose hotkeys come before the keys of the field
  // From now on, the point of the keypad adds three zeros.
  void setPointAddsZeros() { pointAddsZeros_ = true; }
  void setAccessibleCaption(const QString& caption);

  bool takeKey(const QKeyEvent& key) override;
  bool repeatsKey(const QKeyEvent& key) const override;

 signals:
  void valueChanged();

 private:
  bool isHotkeyAbove(const QKeyEvent& key) const;

  Step step_;
  Zone zone_ = Zone::HongKong;
  const SteppedNumber parts_;
  CFloatEdit* const edit_;
  bool pointAddsZeros_ = false;
};
