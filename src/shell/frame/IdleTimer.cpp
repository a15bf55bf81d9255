#include "shell/frame/IdleTimer.h"

#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"

using namespace std::chrono;

IdleTimer::IdleTimer(CMainFrame& frame)
    : frame_(frame), activation_(std::make_unique<platform::ActivationWatch>(frame, [this](platform::Activation state) {
        onActivation(state);
      })) {}

seconds IdleTimer::countdown(int minutes) { return minutes < 60 ? 30s : 300s; }

void IdleTimer::onActivation(platform::Activation state) {
  const int minutes = theApp().m_mainStorage.options.current().inactiveTimeout;
  // Coming back with a click leaves the time running; the question that it leads to is answered with another one.
  if (state == platform::Activation::Active) timer_.stop();
  if (state != platform::Activation::Inactive || minutes <= 0) return;
  timer_.startOnce(std::chrono::minutes(minutes) - countdown(minutes),
                   [this] { platform::post(frame_.targetId(), CMainFrame::IdleTimeOut); });
}
