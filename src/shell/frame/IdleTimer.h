// Runs while the user is away from the main window. Shortly before the time that he has set is over, he is asked
// whether he wants to stay logged on.
#pragma once

#include "platform/windows/ActivationWatch.h"

class CMainFrame;

class IdleTimer {
 public:
  explicit IdleTimer(CMainFrame& frame);

  platform::ActivationWatch& activation() { return *activation_; }

  // How long the question stands, for a time-out of so many minutes.
  static std::chrono::seconds countdown(int minutes);

 private:
  void onActivation(platform::Activation state);

  CMainFrame& frame_;
  platform::Timer timer_;
  std::unique_ptr<platform::ActivationWatch> activation_;
};
