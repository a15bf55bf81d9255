// A number that the user types or changes by steps: with the buttons beside it, the arrow keys, plus and minus of the
// keypad, or the wheel.
#pragma once

#include <QWidget>

#include <functional>

#include "platform/windows/KeyTaker.h"

class CFloatEdit;
class CSymbol;
class StepButton;

class StepField : public QWidget, public platform::KeyTaker {
  Q_OBJECT
 public:
  // The next value up or down; the same one where there is none.
  using Step = std::function<double(double value, bool up)>;
  // Without a step there are no buttons either, but their room stays, so that fields line up.
  // The number has at least `width`, and whatever room there is beyond.
  StepField(int decimals, Step step, int width = 104);

  double value() const;
  void setValue(double value);
  void setEditable(bool editable);
  bool isEditable() const;
  // To the field, its text selected: what is typed next replaces it.
  void select();
  void refuse();  // the same, and marks it until it changes
  void step(bool up);
  // The point of the keypad then adds three zeros.
  void setPointAddsZeros() { pointAddsZeros_ = true; }
  void setAccessibleCaption(const QString& caption);

  bool takeKey(const QKeyEvent& key) override;

 signals:
  void valueChanged();

 private:
  Step step_;
  CFloatEdit* edit_;
  StepButton* buttons_[2];  // down, up
  bool pointAddsZeros_ = false;
};

// The next valid price, but never down to nothing. Without an instrument the price stays.
double steppedPrice(const CSymbol* symbol, double price, bool up);
