// Asks users who have been away for long whether to stay logged on. When the seconds have run out, they are logged off.
#pragma once

#include "platform/Clock.h"
#include "shell/views/ProgramDialog.h"

class QLabel;
class QPushButton;

class CIdleTimeoutDlg : public ProgramDialog {
 public:
  // Below 0: they are logged off at once.
  explicit CIdleTimeoutDlg(int countdownSeconds);

  // They have touched a key or the mouse: that is an answer, too.
  void noteUser();
  // Escape and the close button: stays logged on; when that is over, leaves the program.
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
