// The application object, through which every event of the program passes.
//
// Application keeps closed windows and discarded menus in memory while they are on the stack, activates the frame that
// a click or the focus reaches, and leads each key along the windows that may take it as a hotkey. It knows whose doing
// each event is (UsersTurn.h), and drops stray presses (LastPress.h).
#pragma once

#include <QApplication>

#include <chrono>
#include <memory>
#include <optional>

#include "platform/windows/HeldKeys.h"
#include "platform/windows/KeyTaker.h"
#include "platform/windows/MenuKeys.h"

namespace platform {

class Hand;
class MdiArea;
class MdiFrame;
struct InputState;

class Application : public QApplication {
 public:
  Application(int& argc, char** argv);
  ~Application() override;

  // The main window takes its hotkeys last, and none while a modal dialog is up. Null: no window does.
  void setMainKeyTaker(KeyTaker* taker) { mainKeyTaker_ = taker; }

  static Hand& hand();
  static InputState& input();
  static const HeldKeys& heldKeys();
  // The desktop of the main window. Null when there is none.
  static MdiArea* desktop();
  // For tests: forgets all that is known of earlier keys and clicks.
  void forgetInput();

  // The time of the user's last key or click, when this widget or a part of it had that press. Else nothing.
  static std::optional<std::chrono::milliseconds> lastInputIn(const QWidget& whole);
  static bool hasBeenUsed() { return presses() > 0; }  // true once the user has pressed a key or button
  // The number of keys and buttons that the user has pressed since the start; a double press counts once where its
  // second half is dropped. While the number stays the same, the user may not have seen yet what changes.
  static int presses();
  // True when the last press was one of the mouse.
  static bool wasClick();

  bool notify(QObject* receiver, QEvent* event) override;

 protected:
  bool eventFilter(QObject* receiver, QEvent* event) override;

 private:
  friend class MdiArea;

  KeyTaker* mainKeyTaker_ = nullptr;
  MdiArea* desktop_ = nullptr;
  const std::unique_ptr<Hand> hand_;
  const std::unique_ptr<InputState> input_;
  HeldKeys heldKeys_{HeldKeys::askX11()};
  MenuKeys menuKeys_;
};

}  // namespace platform
