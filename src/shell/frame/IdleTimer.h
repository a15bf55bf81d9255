// Counts from the last key, click or turn of the wheel in any window of the program, whether it is in front or not,
// also while the computer sleeps. Shortly before the time that the user has set is over, they are asked whether they
// want to stay logged on; once it is over, they are logged off.
#pragma once

#include <QObject>

#include "platform/Clock.h"

class CIdleTimeoutDlg;
class CMainFrame;

class IdleTimer : public QObject {
 public:
  explicit IdleTimer(CMainFrame& frame);

  // Returns when the user has answered. Any key or click says that they are there.
  void askWhetherToStay();

 protected:
  bool eventFilter(QObject* receiver, QEvent* event) override;

 private:
  bool hasBeenIdleFor(std::chrono::milliseconds time) const;
  void onSecond();

  CMainFrame& frame_;
  platform::Timer second_;
  std::chrono::milliseconds lastInput_ = platform::steadyNow();
  CIdleTimeoutDlg* question_ = nullptr;  // while it stands
};
