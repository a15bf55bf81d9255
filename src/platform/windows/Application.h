// The application object, through which every event of the program passes.
//
// It keeps closed windows and discarded menus in memory while they are on the stack, activates the child frame that a
// click or the focus reaches, and leads keys to whoever takes them. It knows whose doing each event is (UsersTurn.h).
#pragma once

#include <QApplication>

#include <chrono>
#include <memory>
#include <optional>

#include "platform/windows/HeldKeys.h"
#include "platform/windows/KeyTaker.h"

namespace platform {

class Hand;
class MdiFrame;
struct InputState;

class Application : public QApplication {
 public:
  Application(int& argc, char** argv);
  ~Application() override;

  // The main window's hotkeys: asked last, and never while a modal dialog is up. Null takes it away.
  void setMainKeyTaker(KeyTaker* taker) { mainKeyTaker_ = taker; }

  static Hand& hand();
  static InputState& input();
  static const HeldKeys& heldKeys();
  // As if nobody had touched the program yet: for tests.
  void forgetInput();

  // When the user's last key or click went there; nothing when it went elsewhere.
  static std::optional<std::chrono::milliseconds> lastInputIn(const QWidget& whole);
  static bool hasBeenUsed() { return presses() > 0; }  // by any key or click since the start
  // Keys and buttons that have gone down since the start: what has changed since the last one, nobody has seen yet.
  static int presses();
  // The last of them was one of the mouse.
  static bool wasClick();

  bool notify(QObject* receiver, QEvent* event) override;

 protected:
  bool eventFilter(QObject* receiver, QEvent* event) override;

 private:
  KeyTaker* mainKeyTaker_ = nullptr;
  const std::unique_ptr<Hand> hand_;
  const std::unique_ptr<InputState> input_;
  HeldKeys heldKeys_{HeldKeys::askX11()};
};

}  // namespace platform
