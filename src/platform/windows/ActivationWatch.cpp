#include "platform/windows/ActivationWatch.h"

#include <QApplication>
#include <QEvent>

namespace platform {
namespace {

// The system activates a window first and then delivers the click that did it.
constexpr std::chrono::milliseconds kClickFollows{200};

}  // namespace

ActivationWatch::ActivationWatch(QWidget& mainWindow, std::function<void(Activation)> changed)
    : QObject(&mainWindow), changed_(std::move(changed)) {
  mainWindow.installEventFilter(this);
}

void ActivationWatch::set(Activation state) {
  decision_.stop();
  qApp->removeEventFilter(this);
  if (std::exchange(state_, state) != state) changed_(state);
}

bool ActivationWatch::eventFilter(QObject* watched, QEvent* event) {
  const QEvent::Type type = event->type();
  if (type == QEvent::MouseButtonPress && decision_.isActive() && event->spontaneous()) {
    set(Activation::ActiveByClick);
  } else if (watched == parent() && type == QEvent::WindowDeactivate) {
    set(Activation::Inactive);
  } else if (watched == parent() && type == QEvent::WindowActivate && state_ == Activation::Inactive) {
    decision_.startOnce(kClickFollows, [this] { set(Activation::Active); });
    qApp->installEventFilter(this);
  }
  return false;
}

}  // namespace platform
