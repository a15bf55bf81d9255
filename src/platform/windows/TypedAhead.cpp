#include "platform/windows/TypedAhead.h"

#include <QCoreApplication>
#include <QEvent>

#include "platform/windows/Application.h"
#include "platform/windows/InputState.h"

namespace platform {

TypedAhead::Pause::Pause() { Application::input().typedAhead.pause_ = this; }

TypedAhead::Pause::~Pause() {
  TypedAhead& typed = Application::input().typedAhead;
  if (typed.pause_ == this) typed.goOn();
}

void TypedAhead::goOn() {
  pause_ = nullptr;
  for (auto& [receiver, press] : std::exchange(waiting_, {}))
    if (receiver) QCoreApplication::postEvent(receiver, press.release());
}

// A release without its press goes on: it belongs to the key or click that has closed the dialog.
bool TypedAhead::holds(QObject& receiver, const QEvent& event) {
  const QEvent::Type type = event.type();
  const bool isPress =
      type == QEvent::KeyPress || type == QEvent::MouseButtonPress || type == QEvent::MouseButtonDblClick;
  const bool isRelease = type == QEvent::KeyRelease || type == QEvent::MouseButtonRelease;
  const bool waits = isPress || (isRelease && !waiting_.empty());
  if (!pause_ || !waits || !receiver.isWindowType()) return false;
  waiting_.emplace_back(&receiver, event.clone());
  return true;
}

}  // namespace platform
