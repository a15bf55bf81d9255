// Logs an idle user off. Any key, click or turn of the wheel in a window of the program restarts the time, which also
// runs while the computer sleeps. Shortly before it is over, the user is asked whether they want to stay logged on.
#pragma once

#include <QObject>

#include "platform/Clock.h"

class CIdleTimeoutDlg;
class CMainFrame;

class IdleTimer : public QObject {
 public:
  explicit IdleTimer(CMainFrame& frame);

  // Shows the question, and returns when it is answered. Any key or click means that the user stays.
  void askWhetherToStay();

 protected:
  bool eventFilter(QObject* receiver, QEvent* event) override;

 private:
  bool hasBeenIdleFor(std::chrono::milliseconds time) const;
  void onSecond();

  CMainFrame& frame_;
  platform::Timer second_;
  std::chrono::milliseconds lastInput_ = platform::steadyNow();
  CIdleTimeoutDlg* question_ = nullptr;  // null unless it is shown
};
