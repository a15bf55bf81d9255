// Asks users who have been away for long whether to stay logged on. When the seconds have run out, they are logged off.
#pragma once

#include "platform/Clock.h"
#include "shell/views/ProgramDialog.h"

class QLabel;
class QPushButton;

class CIdleTimeoutDlg : public ProgramDialog {
 public:
  // Below 0, the user is logged off at once.
  explicit CIdleTimeoutDlg(int countdownSeconds);

  // Call this when the user has touched a key or the mouse: they stay logged on.
  void noteUser();
  // Escape and the close button keep the user logged on; after the logoff, they end the program.
  void reject() override;

 protected:
  bool standsOverLock() const override { return true; }

 private:
  int secondsLeft() const;
  void onSecond();
  void showRest();
  void expire();
  void openSettings();
  void logOut();
  void logInAgain();

  const int m_nCountdownSeconds;
  const std::chrono::milliseconds m_openedAt = platform::steadyNow();
  bool m_bExpired = false;
  platform::Timer m_timer;
  QLabel* m_heading;
  QLabel* m_rest;
  QPushButton* m_settings;
  QPushButton* m_logOut;
  QPushButton* m_stay;
  QPushButton* m_logIn;
};
