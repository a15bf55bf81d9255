// Runs while the user is away from the main window. Shortly before the time that they have set is over, they are asked
// whether they want to stay logged on.
#pragma once

#include "platform/windows/ActivationWatch.h"

class CMainFrame;

class IdleTimer {
 public:
  explicit IdleTimer(CMainFrame& frame);

  platform::ActivationWatch& activation() { return *activation_; }

  // When the time is over. Returns when the user has answered.
  void askWhetherToStay();

 private:
  void OnActivate(platform::Activation state);

  CMainFrame& frame_;
  platform::Timer timer_;
  bool isAsking_ = false;
  std::unique_ptr<platform::ActivationWatch> activation_;
};
