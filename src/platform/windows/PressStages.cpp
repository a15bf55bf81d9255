#include "platform/windows/PressStages.h"

#include <QAbstractButton>
#include <QAbstractItemView>
#include <QComboBox>
#include <QMouseEvent>
#include <QWindow>

#include <algorithm>
#include <memory>
#include <span>

#include "platform/windows/Application.h"
#include "platform/windows/Hand.h"
#include "platform/windows/InputState.h"
#include "platform/windows/KeyChain.h"
#include "platform/windows/KeyNames.h"
#include "platform/windows/WordFields.h"

Q_LOGGING_CATEGORY(pressLog, "halvex.presses", QtWarningMsg)

namespace platform {
namespace {

struct KeyCopy : QKeyEvent {
  KeyCopy(const QKeyEvent& key, const QString& text, bool isRepeat)
      : QKeyEvent(key.type(), key.key(), key.modifiers(), key.nativeScanCode(), key.nativeVirtualKey(),
                  key.nativeModifiers(), text, isRepeat, quint16(key.count())) {
    setTimestamp(key.timestamp());
  }
  KeyCopy(const QKeyEvent& key, const QString& text) : KeyCopy(key, text, key.isAutoRepeat()) {
    setModifiers(key.modifiers() & Qt::KeypadModifier);
  }
};

bool isOfMouse(const QEvent& event) {
  return event.type() >= QEvent::MouseButtonPress && event.type() <= QEvent::MouseMove;
}
bool isClick(const QEvent& event) {
  return event.type() == QEvent::MouseButtonPress || event.type() == QEvent::MouseButtonDblClick;
}

// Sends this event in place of another one, which ends here.
bool replace(QObject& receiver, QEvent& event, QEvent&& better) {
  qApp->notify(&receiver, &better);
  event.setAccepted(better.isAccepted());
  return true;
}

// A click on a tip is meant for what the tip covers. The tip is hidden.
bool reachBelowTip(QObject& receiver, QEvent& event, KeyTaker*) {
  if (!isClick(event) || !receiver.isWindowType() || static_cast<QWindow&>(receiver).type() != Qt::ToolTip)
    return false;
  for (QWidget* window : QApplication::topLevelWidgets())
    if (window->windowHandle() == &receiver) window->hide();
  const auto& press = static_cast<const QMouseEvent&>(event);
  const QWidget* there = QApplication::widgetAt(press.globalPosition().toPoint());
  QWindow* below = there ? there->window()->windowHandle() : nullptr;
  if (!below) return false;
  QMouseEvent own(press.type(), below->mapFromGlobal(press.globalPosition()), press.globalPosition(), press.button(),
                  press.buttons(), press.modifiers(), press.pointingDevice());
  own.setTimestamp(press.timestamp());
  return replace(*below, event, std::move(own));
}

bool reachBehindClosedMenu(QObject& receiver, QEvent& event, KeyTaker*) {
  QWindow* behind = MenuKeys::behindClosed(receiver, event);
  if (behind) qApp->notify(behind, &event);
  return behind;
}

// When the user has pressed a key between the two clicks of a double click, the second is a single one.
bool countAsOwnClick(QObject& receiver, QEvent& event, KeyTaker*) {
  const bool isSecond = event.type() == QEvent::MouseButtonDblClick && receiver.isWidgetType();
  if (!isSecond || !Application::input().lastPress.wasKey()) return false;
  const auto& click = static_cast<const QMouseEvent&>(event);
  QMouseEvent own(QEvent::MouseButtonPress, click.position(), click.scenePosition(), click.globalPosition(),
                  click.button(), click.buttons(), click.modifiers(), click.pointingDevice());
  own.setTimestamp(click.timestamp());
  return replace(receiver, event, std::move(own));
}

// Cangjie and Quick under IBus show a zero width space while the user composes a text, and it stays in the text when
// they click elsewhere meanwhile.
bool dropZeroWidthSpaces(QObject& receiver, QEvent& event, KeyTaker*) {
  constexpr QChar kZeroWidthSpace(0x200B);
  if (event.type() != QEvent::InputMethod) return false;
  const auto& composed = static_cast<const QInputMethodEvent&>(event);
  QString text = composed.commitString();
  if (!text.contains(kZeroWidthSpace)) return false;
  QInputMethodEvent clean(composed.preeditString(), composed.attributes());
  clean.setCommitString(text.remove(kZeroWidthSpace), composed.replacementStart(), composed.replacementLength());
  return replace(receiver, event, std::move(clean));
}

bool markHeldKey(QObject& receiver, QEvent& event, KeyTaker*) {
  if (!receiver.isWindowType() || (event.type() != QEvent::KeyPress && event.type() != QEvent::KeyRelease))
    return false;
  const auto& key = static_cast<const QKeyEvent&>(event);
  const bool isRepeat = Application::heldKeys().isRepeat(key);
  if (isRepeat == key.isAutoRepeat()) return false;
  return replace(receiver, event, KeyCopy(key, key.text(), isRepeat));
}

// Ctrl+Space switches an input method. Until Ctrl is released, it belongs to no key that writes, and to no click, which
// would select one more order.
bool dropCtrlOfSwitch(QObject& receiver, QEvent& event, KeyTaker*) {
  const bool isMouse = isOfMouse(event);
  const bool isKey = event.type() == QEvent::KeyPress || event.type() == QEvent::KeyRelease;
  if (!receiver.isWindowType() || !(isMouse || isKey)) return false;
  bool& isCtrlOfSpace = Application::input().isCtrlOfSpace;
  const auto held = static_cast<const QInputEvent&>(event).modifiers() & ~Qt::KeypadModifier;
  const int key = isKey ? static_cast<const QKeyEvent&>(event).key() : 0;
  if (key == Qt::Key_Control) isCtrlOfSpace = false;
  if (key == Qt::Key_Space && event.type() == QEvent::KeyPress) isCtrlOfSpace = held == Qt::ControlModifier;
  if (!isCtrlOfSpace || held != Qt::ControlModifier) return false;
  if (isMouse) {
    const std::unique_ptr<QMouseEvent> alone(static_cast<const QMouseEvent&>(event).clone());
    alone->setModifiers({});
    return replace(receiver, event, std::move(*alone));
  }
  const bool writes = key > Qt::Key_Space && key <= Qt::Key_AsciiTilde;
  return writes && replace(receiver, event, KeyCopy(static_cast<const QKeyEvent&>(event), QChar(key).toLower()));
}

bool waitForDialog(QObject& receiver, QEvent& event, KeyTaker*) {
  return Application::input().typedAhead.holds(receiver, event);
}

// A field that takes no words gets no composed text: the user was composing it in another field, and has left that.
bool isLateText(QObject& receiver, QEvent& event, KeyTaker*) {
  return event.type() == QEvent::InputMethod && receiver.isWidgetType() &&
         !takesWords(static_cast<const QWidget&>(receiver));
}

// A stray click ends with all its events: the press, the moves with the button held, and the release.
bool dropStrayClick(QObject& receiver, QEvent& event, KeyTaker*) {
  if (!receiver.isWidgetType() || !isOfMouse(event)) return false;
  auto& control = static_cast<QWidget&>(receiver);
  const auto& mouse = static_cast<const QMouseEvent&>(event);
  LastPress& last = Application::input().lastPress;
  if (isClick(event)) last.note(control, mouse);
  const bool onlyMoves = event.type() == QEvent::MouseMove && !mouse.buttons();
  if (onlyMoves || !last.isStray() || !last.wasClick()) return false;
  emit Application::hand().clickLost(&control);
  return true;
}

bool keepForHotkey(QObject& receiver, QEvent& event, KeyTaker* mainWindow) {
  const bool isWanted =
      event.type() == QEvent::ShortcutOverride && wantAlong(receiver, static_cast<const QKeyEvent&>(event), mainWindow);
  if (isWanted) event.accept();
  return isWanted;
}

// True for Space and Enter with Ctrl, Shift or Alt at a button or a list, which only the key alone presses or chooses.
// Ctrl+Space switches an input method on, and must not confirm an order.
bool isNoPress(QObject& receiver, QEvent& event, KeyTaker*) {
  const bool isPressed = qobject_cast<const QAbstractButton*>(&receiver) || qobject_cast<const QComboBox*>(&receiver) ||
                         qobject_cast<const QAbstractItemView*>(&receiver);
  if (event.type() != QEvent::KeyPress || !isPressed) return false;
  const auto& key = static_cast<const QKeyEvent&>(event);
  constexpr Qt::Key keys[] = {Qt::Key_Space, Qt::Key_Return, Qt::Key_Enter};
  return (key.modifiers() & (Qt::ControlModifier | Qt::ShiftModifier | Qt::AltModifier | Qt::MetaModifier)) &&
         std::ranges::find(keys, key.key()) != std::end(keys);
}

// With Shift, a digit key writes a mark. Codes, numbers and dates take none, and Shift may still be down from switching
// an input method: there, the key writes its digit.
bool writeDigit(QObject& receiver, QEvent& event, KeyTaker*) {
  if (event.type() != QEvent::KeyPress || !receiver.isWidgetType()) return false;
  const auto& key = static_cast<const QKeyEvent&>(event);
  const int code = keyCode(key);
  const bool isDigitKey = code >= '0' && code <= '9';
  const bool takesDigits = static_cast<const QWidget&>(receiver).inputMethodHints() & Qt::ImhPreferNumbers;
  if (key.modifiers() != Qt::ShiftModifier || !isDigitKey || !takesDigits) return false;
  return replace(receiver, event, KeyCopy(key, QChar(code)));
}

// Shift+F10 is the menu key of keyboards that have none.
bool openMenuByKey(QObject& receiver, QEvent& event, KeyTaker*) {
  if (event.type() != QEvent::KeyPress || !receiver.isWidgetType()) return false;
  const auto& key = static_cast<const QKeyEvent&>(event);
  if (key.key() != Qt::Key_F10 || key.modifiers() != Qt::ShiftModifier) return false;
  auto& focus = static_cast<QWidget&>(receiver);
  const QPoint at = focus.inputMethodQuery(Qt::ImCursorRectangle).toRect().center();
  QContextMenuEvent menu(QContextMenuEvent::Keyboard, at, focus.mapToGlobal(at));
  QCoreApplication::sendEvent(&focus, &menu);
  return true;
}

// A control gets a letter with Alt or Super held when no window has taken that as a hotkey. A field would write the
// letter all the same, and a list choose by it. AltGr counts as neither: it does write.
bool silenceLetter(QObject& receiver, QEvent& event, KeyTaker*) {
  if (event.type() != QEvent::KeyPress || !receiver.isWidgetType() || QApplication::activePopupWidget()) return false;
  const auto& key = static_cast<const QKeyEvent&>(event);
  const bool isLetter = (key.modifiers() & (Qt::AltModifier | Qt::MetaModifier)) && !key.text().isEmpty();
  return isLetter && replace(receiver, event, KeyCopy(key, QString(), key.isAutoRepeat()));
}

struct Stage {
  const char* rule;  // as the log tells it
  bool (*ends)(QObject& receiver, QEvent& event, KeyTaker* mainWindow);
};

// Their order matters: a better press begins anew at the window, and is judged by all rules once more. What waits for a
// dialog is judged when it comes again, so the rule for that follows those which only look at the press itself.
constexpr Stage kAtWindow[] = {
    {"a click on a tip is for what the tip covers", reachBelowTip},
    {"a key for a menu that has closed is for the window behind", reachBehindClosedMenu},
    {"two clicks with a key between them are no double click", countAsOwnClick},
    {"zero width spaces are no text", dropZeroWidthSpaces},
    {"a held key is one that has not been released", markHeldKey},
    {"the Ctrl of Ctrl+Space belongs to no other key or click", dropCtrlOfSwitch},
    {"what follows the key that closes a dialog waits for the dialog's end", waitForDialog},
};
constexpr Stage kBeforeControl[] = {
    {"only fields for words take composed text", isLateText},
    {"the second click of a double click is for what had the first", dropStrayClick},
};
constexpr Stage kAtControl[] = {
    {"a hotkey comes before menus and mnemonics", keepForHotkey},
    {"only Space and Enter by themselves press", isNoPress},
    {"Shift+F10 opens the menu", openMenuByKey},
    {"a digit key with Shift writes its digit where only digits are taken", writeDigit},
    {"a hotkey that nobody takes writes nothing", silenceLetter},
};

bool lead(std::span<const Stage> stages, QObject& receiver, QEvent& event, KeyTaker* mainWindow) {
  // What a rule sends on from the window is logged where it ends.
  const bool isLogged = receiver.isWidgetType() && (event.type() == QEvent::KeyPress || isClick(event));
  const auto end =
      std::ranges::find_if(stages, [&](const Stage& one) { return one.ends(receiver, event, mainWindow); });
  if (end == stages.end()) return false;
  if (isLogged) qCDebug(pressLog, "%s", end->rule);
  return true;
}

}  // namespace

bool endsAtWindow(QObject& receiver, QEvent& event, KeyTaker* mainWindow) {
  return lead(kAtWindow, receiver, event, mainWindow);
}
bool endsBeforeControl(QObject& receiver, QEvent& event) { return lead(kBeforeControl, receiver, event, nullptr); }
bool endsAtControl(QObject& receiver, QEvent& event, KeyTaker* mainWindow) {
  return lead(kAtControl, receiver, event, mainWindow);
}

}  // namespace platform
