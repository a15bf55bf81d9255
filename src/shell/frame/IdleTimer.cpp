#include "shell/frame/IdleTimer.h"

#include <QEvent>

#include "model/options/CurrentOptions.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/LayoutKeeper.h"
#include "shell/dialogs/CIdleTimeoutDlg.h"
#include "shell/frame/CMainFrame.h"

using namespace std::chrono;

namespace {

minutes timeOut() { return minutes(currentOptions().inactiveTimeout); }
// How long before the time-out the question is shown.
seconds countdown() { return timeOut() < 1h ? 30s : 5min; }

// Releases count, not presses: hotkeys take a key's press, and a released click has already reached its button.
bool isInput(QEvent::Type type) {
  return type == QEvent::KeyRelease || type == QEvent::MouseButtonRelease || type == QEvent::Wheel;
}

}  // namespace

IdleTimer::IdleTimer(CMainFrame& frame) : frame_(frame) {
  qApp->installEventFilter(this);
  second_.start(1s, [this] { onSecond(); });
}

bool IdleTimer::hasBeenIdleFor(milliseconds time) const {
  const bool isCounted = timeOut() > 0min && theApp().layout().isOpen() && !theApp().m_bClosing;
  return isCounted && platform::steadyNow() - lastInput_ >= time;
}

bool IdleTimer::eventFilter(QObject*, QEvent* event) {
  // After the time-out, keys and clicks are dropped: the one that wakes the computer must not reach an old window.
  if (!question_ && hasBeenIdleFor(timeOut()))
    return event->type() == QEvent::KeyPress || event->type() == QEvent::MouseButtonPress;
  if (!isInput(event->type())) return false;
  lastInput_ = platform::steadyNow();
  if (question_) QMetaObject::invokeMethod(question_, &CIdleTimeoutDlg::noteUser, Qt::QueuedConnection);
  return false;
}

void IdleTimer::onSecond() {
  if (!question_ && hasBeenIdleFor(timeOut() - countdown())) platform::post(frame_.targetId(), CMainFrame::IdleTimeOut);
}

void IdleTimer::askWhetherToStay() {
  if (question_ || theApp().m_bClosing) return;
  CIdleTimeoutDlg question(hasBeenIdleFor(timeOut()) ? -1 : int(countdown().count()));
  question_ = &question;
  question.exec();
  question_ = nullptr;
  lastInput_ = platform::steadyNow();  // it may have been closed without a key or click
}
