#include "platform/windows/TypedAhead.h"

#include <QCoreApplication>
#include <QEvent>

#include "platform/windows/Application.h"
#include "platform/windows/InputState.h"

namespace platform {

TypedAhead::Pause::Pause() { ++Application::input().typedAhead.pauses_; }

TypedAhead::Pause::~Pause() {
  TypedAhead& typed = Application::input().typedAhead;
  if (--typed.pauses_ > 0) return;
  for (auto& [receiver, key] : std::exchange(typed.keys_, {}))
    if (receiver) QCoreApplication::postEvent(receiver, key.release());
}

// A release whose press does not wait goes on: it belongs to the key that has closed the dialog.
bool TypedAhead::holds(QObject& receiver, const QEvent& event) {
  const bool isKey = event.type() == QEvent::KeyPress || (event.type() == QEvent::KeyRelease && !keys_.empty());
  if (pauses_ <= 0 || !isKey || !receiver.isWindowType()) return false;
  keys_.emplace_back(&receiver, event.clone());
  return true;
}

}  // namespace platform
