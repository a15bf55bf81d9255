// The edit for prices, quantities and amounts. It always shows a complete number, and `value()` is the number it shows.
// What the user has typed is theirs: `SetValue` does nothing then, unless they act themselves or it answers what was
// asked for after that. `isTheUsers()` tells.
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
  // The same for what the program has worked out: whatever was typed there before, this is not.
  void propose(double value);
  bool isTheUsers() const;  // SetValue would do nothing now
  void setTyped();          // also a number that was stepped by hand
  bool isTyped() const { return typedAt_.count() > 0; }
  bool isTypedSince(std::chrono::milliseconds then) const { return typedAt_ > then; }
  void stepTo(double value);
  // Not under the hands of a user who types: the next digit would replace theirs.
  void selectAll();

  void dropHalf() override { isTyped() ? SetValue(0) : selectAll(); }

  int decimals() const { return number_.decimals; }
  void setDecimals(int decimals) { number_.decimals = decimals; }  // shows from the next SetValue on
  // Whose hotkeys come before the Delete key.
  void setZone(Zone zone) { zone_ = zone; }

  // Red marks an unlikely value, and is bold.
  void SetTextColor(const QColor& colour) { look::setTextColour(*this, colour); }

 signals:
  // After every change of the text, by hand or by code, even when the new text is the old one.
  void valueChanged();
  // The wheel was turned over the focused edit: up is positive. While nobody listens, the window scrolls.
  void wheelTurned(int notches);

 protected:
  void keyPressEvent(QKeyEvent* event) override;
  void wheelEvent(QWheelEvent* event) override;
  void focusOutEvent(QFocusEvent* event) override;

 private:
  template <class Edit>
  void edit(Edit&& change);
  void showNumber();
  void OnChar(QChar c);
  void OnPaste();
  bool isHotkey(const QKeyEvent& key) const;

  NumberText number_;
  Zone zone_ = Zone::HongKong;
  std::chrono::milliseconds typedAt_{};
  int wheel_ = 0;  // eighths of a degree that are no notch yet
};

// The user is at a code or a number, or between two of a form that they are filling in. A box would cut it in two, and
// nobody knows whether they go on behind its first half or type it anew.
bool isHalfTyped(const QWidget* field);

// A character as a text.
QString CharToString(char c);
