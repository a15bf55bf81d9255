// The user's last press of a key or a mouse button: when it was, and what had it.
//
// The second press of a double one (a double click, or Enter or Space twice) is for what had the first. When something
// else has come to its place, perhaps the button that buys, the second press is stray: Application drops it. So is an
// Enter or Space at a button or in a dialog that a remote desktop has made of a held key. Any other press counts.
#pragma once

#include <QInputEvent>
#include <QPointer>
#include <QWidget>

#include <array>
#include <chrono>
#include <optional>

#include "platform/windows/MdiFrame.h"

namespace platform {

// For a button whose second click of a double click counts as well. On all others it is dropped, unless they repeat
// while they are held (QAbstractButton::autoRepeat).
void takeDoubleClick(QWidget& button);

class LastPress {
 public:
  // Called once for each press, before anything handles it. The control is the one with the keyboard, or under the
  // mouse.
  void note(const QWidget& control, const QInputEvent& press);
  void noteRelease();  // called once for each release of a key
  // Asked before note(): true when a remote desktop repeats the key that it holds.
  bool isRepeatedBy(const QKeyEvent& press) const;
  // The key has reached a control: no window has taken it as a hotkey.
  void reach(const QWidget* control);

  bool isStray() const { return isStray_; }
  bool wasKey() const { return key_.has_value(); }
  bool wasClick() const { return number_ > 0 && !key_; }
  int number() const { return number_; }  // of all presses since the start, without stray ones
  // True when this frame had the press, or had opened the dialog that had it. For null: when no frame had.
  bool wasIn(const MdiFrame* frame) const { return frame ? frame_ && *frame_ == frame : !frame_; }
  // When the program handled the last press, if a control in `whole` had it. Nothing for a hotkey.
  std::optional<std::chrono::milliseconds> timeIn(const QWidget& whole) const;

  struct Place {
    QPointer<const QWidget> control;  // that had the press; none for a hotkey
    std::chrono::milliseconds handledAt{};
    bool isAnswered = false;  // by a web page: it runs in a process of its own, and does something later, if at all

    bool isIn(const QWidget& whole) const;
  };
  // Of the last ten presses, the latest first.
  std::array<Place, 10>& places() { return places_; }

 private:
  int number_ = 0;
  bool isStray_ = false;
  bool isHeld_ = false;  // the last press was a repeat by a remote desktop
  // Of the last press that was not stray:
  std::optional<int> key_;                         // none for a mouse button
  QPointer<const QWidget> window_;                 // windowAround() the control; for a menu, the window behind it
  std::optional<QPointer<const MdiFrame>> frame_;  // null when it has closed since
  std::chrono::milliseconds pressedAt_{};          // of stray ones, too
  std::chrono::milliseconds releasedAt_{};         // of any key
  std::array<Place, 10> places_;
};

}  // namespace platform
