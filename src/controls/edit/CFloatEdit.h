// The edit for prices, quantities and amounts. It always shows a complete number, and `value()` is that number.
// `SetValue` never replaces a number that the user has typed, unless it is called for their own key or click, or for an
// answer that was asked for after they had typed.
//
//   CFloatEdit price(this);
//   price.setDecimals(3);
//   price.SetValue(41.25);
//   connect(&price, &CFloatEdit::valueChanged, this, &Pad::showAmount);
#pragma once

#include <chrono>

#include "controls/edit/NumberText.h"
#include "controls/edit/SelectAllEdit.h"
#include "look/Look.h"
#include "model/Zone.h"

class CFloatEdit : public SelectAllEdit {
  Q_OBJECT
 public:
  explicit CFloatEdit(QWidget* parent = nullptr);

  double value() const { return number_.value; }
  void SetValue(double value);  // may do nothing: see above
  // Like SetValue, for a number that the program has worked out: it never counts as typed.
  void propose(double value);
  bool isTheUsers() const;  // true when SetValue would do nothing now
  void setTyped();          // the number counts as typed from now on, as after a step up or down
  bool isTyped() const { return typedAt_.count() > 0; }
  bool isTypedSince(std::chrono::milliseconds then) const { return typedAt_ > then; }
  void stepTo(double value);
  // Does nothing while isTheUsers(): the next digit that the user types would replace the ones before.
  void selectAll();

  int decimals() const { return number_.decimals; }
  void setDecimals(int decimals) { number_.decimals = decimals; }  // for the next SetValue
  // For an amount of money: a "$" that is typed before it is left out.
  void setMoney() { isMoney_ = true; }
  // The zone whose hotkeys come before the Delete key.
  void setZone(Zone zone) { zone_ = zone; }

  // Red is for an unlikely value. Red text is bold.
  void SetTextColor(const QColor& colour) { look::setTextColour(*this, colour); }

 signals:
  // Sent each time the number is set, by the user or by code, also when it is the same.
  void valueChanged();
  // The wheel was turned over the edit while it has the focus; up is positive. When the signal is not connected, the
  // window scrolls instead.
  void wheelTurned(int notches);

 protected:
  void keyPressEvent(QKeyEvent* event) override;
  void wheelEvent(QWheelEvent* event) override;
  void focusOutEvent(QFocusEvent* event) override;

 private:
  template <class Edit>
  void edit(Edit&& change);
  void showNumber();
  void OnChar(const QKeyEvent& key);
  void OnPaste();
  bool isHotkey(const QKeyEvent& key) const;

  NumberText number_;
  bool isMoney_ = false;
  Zone zone_ = Zone::HongKong;
  std::chrono::milliseconds typedAt_{};
  int wheel_ = 0;  // eighths of a degree that the wheel was turned since the last notch
};

// True while the field has a code or number that the user has typed, or a form around it is being filled in. A message
// that comes up now would take the next digits, and leave half a number in the field.
bool isBeingFilled(const QWidget* field);

// A character as a text.
QString CharToString(char c);
