// Keeps the keyboard where the user is at work while something is handled that is not their doing. When the handler
// moves the keyboard to another frame, it comes back, and no field has heard of it. So it does when the user returns to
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

  // Before a dialog comes up too: the user goes on after it where they were.
  static void bringBackNow();
  // The user has answered what the handler asked, and goes where that leads.
  static void letGo();
  static bool hides(QObject* receiver, QEvent::Type type);

 private:
  void bringBack();
  bool isAway() const;

  QPointer<QWidget> field_;  // that has the keyboard; null while the user acts
  KeyboardStays* const before_;
  bool isReturning_ = false;
};

}  // namespace platform
