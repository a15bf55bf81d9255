#include "shell/frame/ScreenLock.h"

#include <QApplication>
#include <QEventLoop>

#include <utility>

#include "platform/UsersTurn.h"
#include "shell/app/CHalvexClientApp.h"

void ScreenLock::lock() {
  isLocked_ = true;
  place_ = mainWindow_.isMaximized() ? QRect() : mainWindow_.geometry();
  mainWindow_.hide();
  for (QWidget* window : QApplication::topLevelWidgets()) {
    const bool isBeside = window->windowType() == Qt::Dialog || window->windowType() == Qt::Window;
    if (!isBeside || window->isModal() || !window->isVisible()) continue;
    window->hide();
    beside_.emplace_back(window);
  }
}

void ScreenLock::unlock() {
  if (!isLocked_) return;
  isLocked_ = theApp().m_bForcedOff;
  if (!isLocked_) {
    if (!place_.isNull()) mainWindow_.setGeometry(place_);  // GNOME moves a hidden window up by its title bar
    place_.isNull() ? mainWindow_.showMaximized() : mainWindow_.showNormal();
    for (const auto& window : std::exchange(beside_, {})) {
      if (!window) continue;
      window->setAttribute(Qt::WA_ShowWithoutActivating);  // the main window keeps the keyboard
      window->show();
    }
  }
  for (QEventLoop* question : questions_) question->quit();
}

// While the screen is locked, holds back dialogs that come by themselves. A dialog that answers a key or click may
// open: only the dialogs of the lock can be used then.
bool ScreenLock::waitForUnlock() {
  if (!isLocked_ || platform::isUserActing() || theApp().m_bForcedOff || theApp().m_bClosing) return true;
  QEventLoop question;
  questions_.push_back(&question);
  question.exec();
  std::erase(questions_, &question);
  return !isLocked_;
}

void ScreenLock::show(QWidget& window) {
  if (isLocked_)
    beside_.emplace_back(&window);
  else
    window.show();
}
