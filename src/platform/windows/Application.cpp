#include "platform/windows/Application.h"

#include <QMouseEvent>
#include <QThread>

#include "platform/windows/FrameDialogs.h"
#include "platform/windows/FrameUse.h"
#include "platform/windows/InputUse.h"
#include "platform/windows/KeyChain.h"
#include "platform/windows/MdiArea.h"

namespace platform {
namespace {

qintptr callGuarded(const HandlerCall& call) {
  const FrameUse use(dynamic_cast<const QObject*>(&call.target));
  return call();
}

// Which frame this event reaches as the user's next place of work.
MdiFrame* frameToActivate(QObject* receiver, QEvent::Type type) {
  if (type != QEvent::MouseButtonPress && type != QEvent::FocusIn) return nullptr;
  MdiFrame* frame = MdiFrame::around(receiver);
  return frame && frame->state() != MdiFrame::State::Minimised ? frame : nullptr;
}

}  // namespace

Application::Application(int& argc, char** argv) : QApplication(argc, argv) { wrapHandlersOfThisThread(callGuarded); }

Application::~Application() { wrapHandlersOfThisThread(nullptr); }

bool Application::notify(QObject* receiver, QEvent* event) {
  if (QThread::currentThread() != thread()) return QApplication::notify(receiver, event);

  if (event->type() == QEvent::DeferredDelete && InputUse::postponesDeleting(receiver)) return true;
  if (event->type() == QEvent::Show && receiver->isWidgetType()) {
    auto* window = static_cast<QWidget*>(receiver);
    if (MdiFrame* opener = FrameUse::current(); opener && window->isModal()) rememberOpener(*window, *opener);
  }
  const FrameUse use(receiver);
  const InputUse input(receiver, *event);
  if (passAlong(receiver, event, mainKeyTaker_)) return true;

  QPointer<MdiFrame> reached = frameToActivate(receiver, event->type());
  if (reached) reached->area().activate(*reached, false);
  const bool accepted = QApplication::notify(receiver, event);
  // A click beside the fields leaves the keyboard with none of them: the frame's last one gets it back.
  if (reached && event->type() == QEvent::MouseButtonPress && reached->isActive() &&
      !reached->isAncestorOf(QApplication::focusWidget()))
    reached->giveFocus();
  return accepted;
}

}  // namespace platform
