// A number that the user types or changes by steps: with the buttons beside it, the arrow keys, plus and minus of the
// keypad, or the wheel.
#pragma once

#include <QWidget>

#include <functional>

#include "controls/edit/SteppedNumber.h"
#include "model/Zone.h"
#include "platform/windows/KeyTaker.h"

class StepField : public QWidget, public platform::KeyTaker {
  Q_OBJECT
 public:
  // The next value up or down; the same one where there is none.
  using Step = std::function<double(double value, bool up)>;
  // Without a step there are no buttons either, but their room stays, so that fields line up.
  // The number has at least `width`, and whatever room there is beyond.
  StepField(int decimals, Step step, int width = 104);

  CFloatEdit& edit() const { return *edit_; }
  double value() const;
  void setValue(double value);
  void setEditable(bool editable);
  bool isEditable() const;
  // To the field, its text selected: what is typed next replaces it.
  void select();
  void refuse();  // the same, and marks it until it changes
  void step(bool up);
  void setZone(Zone zone);  // whose hotkeys come before its own keys
  // The point of the keypad then adds three zeros.
  void setPointAddsZeros() { pointAddsZeros_ = true; }
  void setAccessibleCaption(const QString& caption);

  bool takeKey(const QKeyEvent& key) override;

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
