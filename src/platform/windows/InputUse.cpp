#include "platform/windows/InputUse.h"

#include "platform/windows/Application.h"
#include "platform/windows/InputState.h"

namespace platform {
namespace {

InputUse*& innermostInput() { return Application::input().inputUse; }

bool isWithin(const QObject* part, const QObject* whole) {
  while (part && part != whole) part = part->parent();
  return part;
}

}  // namespace

InputUse::InputUse(QObject* receiver, const QEvent& event) : isInput_(event.isInputEvent()) {
  if (!isInput_) return;
  receiver_ = receiver;
  below_ = std::exchange(innermostInput(), this);
}

InputUse::~InputUse() {
  if (!isInput_) return;
  innermostInput() = below_;
  for (const QPointer<QObject>& object : postponed_) {
    const auto deleteNow = [object] {
      QEvent deletion(QEvent::DeferredDelete);
      if (object) QCoreApplication::sendEvent(object, &deletion);
    };
    QMetaObject::invokeMethod(QCoreApplication::instance(), deleteNow, Qt::QueuedConnection);
  }
}

bool InputUse::postponesDeleting(QObject* object) {
  for (InputUse* use = innermostInput(); use; use = use->below_)
    if (isWithin(use->receiver_, object)) {
      use->postponed_.emplace_back(object);
      return true;
    }
  return false;
}

}  // namespace platform
