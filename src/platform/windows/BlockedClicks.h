// Tells a modal dialog of each click beside it. Such a click is for nobody, and Qt says nothing about it; but it may
// have been meant for the order pad that lies there. (X11 only: elsewhere nothing comes.)
#pragma once

#include <QAbstractNativeEventFilter>
#include <QEvent>

namespace platform {

class BlockedClicks : public QAbstractNativeEventFilter {
 public:
  // What is posted to the dialog.
  static QEvent::Type eventType();

  bool nativeEventFilter(const QByteArray& type, void* message, qintptr* result) override;
};

}  // namespace platform
