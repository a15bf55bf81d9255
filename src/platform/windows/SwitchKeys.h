// Knows the keys that switch an input method: Ctrl+Space, Ctrl+Shift, or Shift alone. A user who types on at once still
// holds them at the next key, which must count without them: 66 became 6, and 20,000 became 2,000.
#pragma once

#include <QAbstractNativeEventFilter>
#include <QKeyEvent>

namespace platform {

class KeyTaker;

class SwitchKeys {
 public:
  // The modifiers of this press without those that are still held from a switch. Call it for each press, in order.
  Qt::KeyboardModifiers modifiersOf(const QKeyEvent& press, KeyTaker* mainWindow);
  // What the key writes with these modifiers. With Ctrl, the system has told another text, or none.
  static QString textOf(const QKeyEvent& press, Qt::KeyboardModifiers modifiers);
  // True when a Ctrl that is held now is still that of Ctrl+Space.
  bool isCtrlOfSpace() const { return isCtrlOfSpace_; }

 private:
  bool isCtrlOfSpace_ = false;  // Ctrl+Space was pressed, and Ctrl has not been pressed anew
};

// Drops the Ctrl that is still held from Ctrl+Space before an input method sees the next key, so that the method
// composes by that as well. In fields for words, a method like fcitx takes the Space, and SwitchKeys never hears of it:
// the next letter ran a hotkey, or Ctrl+A selected the text and the letter after it replaced that. X11 only.
class SwitchMessages : public QAbstractNativeEventFilter {
 public:
  bool nativeEventFilter(const QByteArray& type, void* message, qintptr* result) override;

 private:
  bool isCtrlOfSpace_ = false;
};

}  // namespace platform
