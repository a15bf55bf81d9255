// What the main window does by the clock: twice a second for the status bar, and once a second for the session.
#pragma once

#include <optional>

#include "platform/Clock.h"

class CMainFrame;

class FrameTimers {
 public:
  explicit FrameTimers(CMainFrame& frame);

  // At the end of the session.
  void stop() { tick_.stop(); }

  // Shortly after a logon the user is told what they have not seen yet.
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
