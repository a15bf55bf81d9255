// The locked screen: it shows nothing of the program until the user is back and has given their PIN. What would come up
// by itself meanwhile waits for them: whoever stands before the screen must not confirm a transfer, or read of one.
#pragma once

#include <QPointer>
#include <QWidget>

#include <vector>

class QEventLoop;

class ScreenLock {
 public:
  explicit ScreenLock(QWidget& mainWindow) : mainWindow_(mainWindow) {}

  void lock();
  // When the session is over, everything stays hidden.
  void unlock();

  // For a question: returns when somebody may answer it. False when the session has ended before.
  bool waitForUser();
  // For a report or a page beside the main window: at once, or when the user is back.
  void show(QWidget& window);

 private:
  QWidget& mainWindow_;
  std::vector<QPointer<QWidget>> beside_;  // hidden
  std::vector<QEventLoop*> questions_;
  bool isLocked_ = false;
  bool wasMaximised_ = false;
};
