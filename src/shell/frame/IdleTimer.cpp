#include "shell/frame/IdleTimer.h"

#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CIdleTimeoutDlg.h"
#include "shell/frame/CMainFrame.h"

using namespace std::chrono;

namespace {

minutes timeOut() { return minutes(theApp().m_mainStorage.options.current().inactiveTimeout); }
// The last part of it, for which the question stands.
seconds countdown() { return timeOut() < 1h ? 30s : 5min; }

}  // namespace

IdleTimer::IdleTimer(CMainFrame& frame)
    : frame_(frame), activation_(std::make_unique<platform::ActivationWatch>(frame, [this](platform::Activation state) {
        OnActivate(state);
      })) {}

void IdleTimer::OnActivate(platform::Activation state) {
  // Coming back with a click leaves the time running; the question that it leads to is answered with another one.
  if (state == platform::Activation::Active) timer_.stop();
  if (state != platform::Activation::Inactive || timeOut() <= 0min) return;
  timer_.startOnce(timeOut() - countdown(), [this] { platform::post(frame_.targetId(), CMainFrame::IdleTimeOut); });
}

void IdleTimer::askWhetherToStay() {
  if (isAsking_ || theApp().m_bClosing) return;
  isAsking_ = true;
  CIdleTimeoutDlg(int(countdown().count())).exec();
  isAsking_ = false;
  // Who stays may leave the main window minimised, or behind another program: the time starts anew all the same.
  if (!theApp().m_bClosing) OnActivate(activation_->state());
}
