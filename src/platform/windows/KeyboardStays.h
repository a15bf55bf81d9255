// Keeps the keyboard where the user is at work while something is handled that came by itself. When the handler moves
// the keyboard to another frame, it comes back, and no field hears of the move. The same holds when the user returns to
// the main window from a dialog, from another program or after a lock.
#pragma once

#include <QEvent>
#include <QPointer>
#include <QWidget>

namespace platform {

class KeyboardStays {
 public:
  KeyboardStays();
  ~KeyboardStays();
  KeyboardStays(const KeyboardStays&) = delete;
  KeyboardStays& operator=(const KeyboardStays&) = delete;

  // Call this before a dialog comes up: after it, the user goes on in the same field.
  static void bringBackNow();
  // The running handlers may move the keyboard from now on: the user has answered their dialog.
  static void allowMove();
  static bool hides(QObject* receiver, QEvent::Type type);

 private:
  void bringBack();
  bool isAway() const;

  QPointer<QWidget> field_;  // the one with the keyboard; null while the user acts
  KeyboardStays* const before_;
  bool isReturning_ = false;
};

}  // namespace platform
