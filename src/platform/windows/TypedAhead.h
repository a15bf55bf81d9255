// Keys that the program reads together with the one that closes a dialog. Qt would deliver them before exec() returns,
// while the keyboard is not yet where the caller leads it: they wait for the next event loop.
#pragma once

#include <QCoreApplication>
#include <QKeyEvent>
#include <QPointer>

#include <utility>
#include <vector>

namespace platform {

class TypedAhead {
 public:
  void wait() { ++closing_; }  // a dialog has closed
  void goOn() {                // its exec() returns
    if (--closing_) return;
    for (auto& [receiver, key] : std::exchange(keys_, {}))
      if (receiver) QCoreApplication::postEvent(receiver, key);
  }
  // A release without its press may go on: it is that of the key which has closed the dialog.
  bool holds(QObject& receiver, const QEvent& event) {
    const bool isKey = event.type() == QEvent::KeyPress || (event.type() == QEvent::KeyRelease && !keys_.empty());
    if (!closing_ || !isKey || !receiver.isWindowType()) return false;
    keys_.emplace_back(&receiver, event.clone());
    return true;
  }

 private:
  int closing_ = 0;
  std::vector<std::pair<QPointer<QObject>, QEvent*>> keys_;
};

}  // namespace platform
