#include "shell/frame/IdleTimer.h"

#include <QEvent>

#include "platform/windows/BlockedClicks.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/LayoutKeeper.h"
#include "shell/dialogs/CIdleTimeoutDlg.h"
#include "shell/frame/CMainFrame.h"

using namespace std::chrono;

namespace {

minutes timeOut() { return minutes(theApp().m_mainStorage.options.current().inactiveTimeout); }
// The last part of it, for which the question stands.
seconds countdown() { return timeOut() < 1h ? 30s : 5min; }

// Hotkeys take the press of a key, but never its release; and a click has then reached the button that it was for.
bool isInput(QEvent::Type type) {
  return type == QEvent::KeyRelease || type == QEvent::MouseButtonRelease || type == QEvent::Wheel ||
         type == platform::BlockedClicks::eventType();
}

}  // namespace

IdleTimer::IdleTimer(CMainFrame& frame) : frame_(frame) {
  qApp->installEventFilter(this);
  second_.start(1s, [this] { onSecond(); });
}

bool IdleTimer::eventFilter(QObject*, QEvent* event) {
  if (!isInput(event->type())) return false;
  lastInput_ = platform::steadyNow();
  if (question_) QMetaObject::invokeMethod(question_, &CIdleTimeoutDlg::noteUser, Qt::QueuedConnection);
  return false;
}

void IdleTimer::onSecond() {
  const bool isOver = timeOut() > 0min && platform::steadyNow() - lastInput_ >= timeOut() - countdown();
  if (isOver && !question_ && theApp().layout().isOpen()) platform::post(frame_.targetId(), CMainFrame::IdleTimeOut);
}

void IdleTimer::askWhetherToStay() {
  if (question_ || theApp().m_bClosing) return;
  CIdleTimeoutDlg question(int(countdown().count()));
  question_ = &question;
  question.exec();
  question_ = nullptr;
  lastInput_ = platform::steadyNow();  // the desktop may have closed it, without a key or click
}
