// A click beside a modal dialog is for nobody, and Qt says nothing about it. It may have been meant for a price that
// has not arrived in an order then. The dialog hears of it. (X11 only: elsewhere nothing comes.)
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
