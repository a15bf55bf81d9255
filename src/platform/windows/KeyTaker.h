// How windows get hotkeys: before menus, mnemonics and the focused control.
#pragma once

#include <QKeyEvent>
#include <QString>

namespace platform {

// Any widget may be a KeyTaker. A key goes from the focused widget up its parents to the window, then to the main
// window (see Application::setMainKeyTaker); the first that takes the key ends its way. A modal dialog keeps its keys.
class KeyTaker {
 public:
  virtual ~KeyTaker() = default;

  // Asked first, before any takeKey(). True keeps the key from menus and mnemonics ("&Buy" on Alt+B), and decides
  // nothing else.
  virtual bool wantsKey(const QKeyEvent&) const { return false; }
  // Called once for each press. True when this window has taken the key.
  virtual bool takeKey(const QKeyEvent& key) = 0;
  // True for a hotkey that runs again and again while it is held, as one that steps a number does.
  virtual bool repeatsKey(const QKeyEvent&) const { return false; }
  // Asked for a key that this window has not taken. True when the key is for the field that has the keyboard: no window
  // further up is asked.
  virtual bool leavesToField(const QKeyEvent&) const { return false; }
  // True for a window in whose fields all keys may be hotkeys, as in an order pad. In all others, a key that writes
  // belongs to the field that has the keyboard, and the main window is not asked.
  virtual bool hasHotkeysInFields() const { return false; }

  // True when the user has typed here a moment ago, and has more to type.
  virtual bool isBeingFilled() const { return false; }
};

}  // namespace platform
