#include "platform/windows/KeyChain.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QWindow>

#include <algorithm>

#include "platform/windows/Application.h"
#include "platform/windows/FrameUse.h"
#include "platform/windows/InputState.h"
#include "platform/windows/KeyboardPlace.h"
#include "platform/windows/MdiFrame.h"
#include "platform/windows/PressStages.h"
#include "platform/windows/TypingKey.h"
#include "platform/windows/WordFields.h"

namespace platform {
namespace {

// Tells fields from lists: an empty list also says that it takes text.
bool takesText(const QWidget& field) {
  return field.testAttribute(Qt::WA_InputMethodEnabled) && !qobject_cast<const QAbstractItemView*>(&field);
}

// True as soon as `asked` is true for a window on the way of the key. That call may open a dialog, or close the window.
template <class Ask>
bool anyAlong(QWidget* focus, KeyTaker* mainWindow, const QKeyEvent& key, const Ask& asked) {
  const FrameUse use(focus);
  bool isText = takesText(*focus) && editsText(key);
  for (QWidget* widget = focus; widget; widget = widget->isWindow() ? nullptr : widget->parentWidget()) {
    auto* taker = dynamic_cast<KeyTaker*>(widget);
    if (!taker || taker == mainWindow) continue;
    if (asked(*taker)) return true;
    if (taker->leavesToField(key)) return false;
    isText = isText && !taker->hasHotkeysInFields();
  }

  if (!mainWindow || isText || platform::frontDialog()) return false;
  const FrameUse ofNone(nullptr);  // the main window's dialogs do not belong to the focused frame
  return asked(*mainWindow);
}

// The control that has the keyboard. A control that is switched off keeps it, though Qt gives it no focus.
QWidget* startOfKeys() {
  QWidget* focus = QApplication::focusWidget();
  QWidget* window = QApplication::activeWindow();
  if (!focus && window) focus = focusAround(*window);
  return focus && focus->isVisible() ? focus : window;
}

bool isForMenu() { return QApplication::activePopupWidget(); }

// True for keys that go on while they are held: they move, delete or step. Text does so only in fields for words: a
// desktop that stands still for half a second repeats the key that was down meanwhile, and 70 became 700.
bool goesOnWhileHeld(const QKeyEvent& key, const QWidget& control) {
  using enum Qt::Key;
  static constexpr Qt::Key keys[] = {Key_Left, Key_Right,  Key_Up,        Key_Down,    Key_Home,
                                     Key_End,  Key_PageUp, Key_Tab,       Key_Backtab, Key_PageDown,
                                     Key_Plus, Key_Minus,  Key_Backspace, Key_Delete};
  return std::ranges::find(keys, key.key()) != std::end(keys) || takesWords(control) ||
         control.inherits("QQuickWidget");  // a web page
}

}  // namespace

bool takeAlong(const QObject& receiver, const QKeyEvent& press, KeyTaker* mainWindow) {
  QWidget* focus = startOfKeys();
  InputState& input = Application::input();
  LastPress& last = input.lastPress;
  // Before any window is active, a key is for the one that gets it.
  const QWidget* control = focus ? focus : QWidget::find(static_cast<const QWindow&>(receiver).winId());
  if (!control) return false;
  const bool isHeldHotkey = input.isHotkeyHeld && !isTypingKey(press) && last.isRepeatedBy(press);
  if (isHeldHotkey || (press.isAutoRepeat() && (input.isHotkeyHeld || !goesOnWhileHeld(press, *control)))) {
    qCDebug(pressLog, "a held key is one press");
    return true;
  }
  input.isHotkeyHeld = false;
  last.note(*control, press);
  if (last.isStray()) {
    qCDebug(pressLog, "the second of a double press is for what had the first");
    return true;
  }
  if (!focus || isForMenu() || &receiver != focus->window()->windowHandle()) return false;
  // While the mouse drags a window or the head of a column, Escape is for the drag, whatever it is bound to.
  if (press.key() == Qt::Key_Escape && QGuiApplication::mouseButtons() & Qt::LeftButton) {
    MdiFrame* frame = MdiFrame::around(focus);
    return frame && frame->takeBackMove();
  }
  // Logged before any window acts: an action may open a dialog, and the keys for that come next in the log.
  qCDebug(pressLog, "a key at %s", focus->metaObject()->className());
  const int number = last.number();
  bool repeats = false;
  input.isHotkeyHeld = true;  // also while a dialog of the hotkey is open
  const bool isTaken = anyAlong(focus, mainWindow, press, [&](KeyTaker& taker) {
    repeats = taker.repeatsKey(press);
    return taker.takeKey(press);
  });
  if (last.number() == number) input.isHotkeyHeld = isTaken && !repeats;
  if (isTaken) qCDebug(pressLog, "a window has taken the key");
  return isTaken;
}

bool wantAlong(const QObject& receiver, const QKeyEvent& key, KeyTaker* mainWindow) {
  QWidget* focus = startOfKeys();
  return focus && focus == &receiver && !isForMenu() &&
         anyAlong(focus, mainWindow, key, [&](KeyTaker& taker) { return taker.wantsKey(key); });
}

}  // namespace platform
