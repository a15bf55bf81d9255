// The locked screen: hides all windows until the user has entered their PIN. Dialogs that come by themselves wait until
// then, since somebody else could confirm a transfer in them, or read of one.
#pragma once

#include <QPointer>
#include <QWidget>

#include <vector>

class QEventLoop;

class ScreenLock {
 public:
  explicit ScreenLock(QWidget& mainWindow) : mainWindow_(mainWindow) {}

  void lock();
  // Shows the windows again, unless the session is over.
  void unlock();

  // Called before a question: returns when the screen is unlocked. False when the session has ended first.
  bool waitForUnlock();
  // Shows a report or a page beside the main window: at once, or when the screen is unlocked.
  void show(QWidget& window);

 private:
  QWidget& mainWindow_;
  std::vector<QPointer<QWidget>> beside_;  // to be shown with the main window
  std::vector<QEventLoop*> questions_;
  bool isLocked_ = false;
  QRect place_;  // of the main window before the lock; null: it was maximised
};
