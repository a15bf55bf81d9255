// The application object: what has to stand around every event.
//
// It keeps closed windows and discarded menus in memory while they are on the stack, activates the child frame that a
// click or the focus reaches, and leads keys to whoever takes them.
#pragma once

#include <QApplication>

#include "platform/windows/KeyTaker.h"

namespace platform {

class Application : public QApplication {
 public:
  Application(int& argc, char** argv);
  ~Application() override;

  // The main window's hotkeys: asked last, and never while a modal dialog is up. Null takes it away.
  void setMainKeyTaker(KeyTaker* taker) { mainKeyTaker_ = taker; }

  bool notify(QObject* receiver, QEvent* event) override;

 private:
  KeyTaker* mainKeyTaker_ = nullptr;
};

}  // namespace platform
