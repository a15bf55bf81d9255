// What the main window does by the clock: twice a second for the status bar, and once a second for the session.
#pragma once

#include <optional>

#include "platform/Clock.h"

class CMainFrame;

class FrameTimers {
 public:
  explicit FrameTimers(CMainFrame& frame);

  // Called at the end of the session.
  void stop() { tick_.stop(); }

  // Requests the notices and advertisements that the user has not seen, shortly after a logon.
  void ArmNoticeRequests();

 private:
  using Milliseconds = std::chrono::milliseconds;

  void onTick();
  void onSecond();
  void sendHeartbeat(Milliseconds now);
  void askForNotices(Milliseconds now);
  void showClock();
  void UpdateHotPickIndicator();
  void UpdateServicesIndicator();

  CMainFrame& frame_;
  platform::Timer tick_;
  bool isHalfSecond_ = false;
  Milliseconds lastHeartbeat_;
  std::optional<Milliseconds> noticesArmed_, adsArmed_;  // none once they are sent
};
