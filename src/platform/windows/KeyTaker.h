// How windows get hotkeys: before menus, mnemonics and the focused control.
#pragma once

#include <QKeyEvent>
#include <QString>

namespace platform {

// Any widget may be one. A key goes from the focused widget up its parents to the window, then to the main window
// (see Application::setMainKeyTaker); the first that takes it ends its way. A modal dialog keeps its keys.
class KeyTaker {
 public:
  virtual ~KeyTaker() = default;

  // Comes first, and decides nothing but this: true keeps a key from menus and mnemonics ("&Buy" on Alt+B).
  virtual bool wantsKey(const QKeyEvent&) const { return false; }
  // Once for each press; a held key comes again with isAutoRepeat(), which must never send an order. Enter comes once
  // only. True: taken.
  virtual bool takeKey(const QKeyEvent& key) = 0;
  // Of a key that it has not taken. True: it is for the field that has the focus, and nobody further up is asked.
  virtual bool leavesToField(const QKeyEvent&) const { return false; }
  // Of a window with fields in which all keys may be hotkeys, as in an order pad. In all others, a key that writes
  // belongs to the field that has the focus, and the main window is not asked.
  virtual bool hasHotkeysInFields() const { return false; }

  // A key that was meant for this window has gone to a dialog, where nothing takes it. True: it would have changed what
  // the user is about to send.
  virtual bool missKey(const QKeyEvent&) { return false; }
  // Nor has a click on this window, beside the dialog, reached anybody.
  virtual void missClick() {}
  // The user has typed here a moment ago, and has more to type.
  virtual bool isBeingFilled() const { return false; }
};

}  // namespace platform
