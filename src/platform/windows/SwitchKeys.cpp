#include "platform/windows/SwitchKeys.h"

#include <QAbstractSpinBox>
#include <QApplication>
#include <QComboBox>
#include <QInputMethod>
#include <QLineEdit>

#include <algorithm>

#include "platform/windows/KeyChain.h"
#include "platform/windows/KeyMessage.h"
#include "platform/windows/KeyNames.h"

namespace platform {
namespace {

bool isEnter(const QKeyEvent& press) { return press.key() == Qt::Key_Return || press.key() == Qt::Key_Enter; }

bool isInField() {
  const QWidget* focus = QApplication::focusWidget();
  return qobject_cast<const QLineEdit*>(focus) || qobject_cast<const QAbstractSpinBox*>(focus);
}

// The digit of the key, or the point, whatever mark it writes with Shift. Null for any other key.
QChar characterOfNumber(const QKeyEvent& press) {
  const int code = keyCode(press);
  return code == keys::Period ? u'.' : code >= '0' && code <= '9' ? QChar(code) : QChar();
}

// True when the keyboard is in a list, or in a field for numbers, dates or codes, which says so by Qt's hint. False
// behind a letter: there, a code may contain the mark that the key writes with Shift.
bool isAtNumber() {
  const QWidget* focus = QApplication::focusWidget();
  if (const auto* list = qobject_cast<const QComboBox*>(focus)) return !list->isEditable();
  if (const auto* field = qobject_cast<const QLineEdit*>(focus)) {
    const int caret = field->hasSelectedText() ? field->selectionStart() : field->cursorPosition();
    if (std::ranges::any_of(field->text().left(caret), [](QChar c) { return c.isLetter(); })) return false;
  }
  return focus && focus->inputMethodHints() & Qt::ImhPreferNumbers;
}

}  // namespace

// A digit counts without Ctrl+Shift, but without Shift alone only in a number: elsewhere, the user may mean the mark
// that the key writes with Shift. Enter counts without them in a field, where it leads on; at a button it keeps them,
// and presses nothing. A function key counts without Shift, too, but for F10, which opens a menu with it.
Qt::KeyboardModifiers SwitchKeys::modifiersOf(const QKeyEvent& press, KeyTaker* mainWindow) {
  constexpr Qt::KeyboardModifiers kShift = Qt::ShiftModifier, kBoth = kShift | Qt::ControlModifier;
  const Qt::KeyboardModifiers all = press.modifiers(), held = all & kBoth;
  const bool isSpace = press.key() == Qt::Key_Space;
  if (isSpace || press.key() == Qt::Key_Control) isCtrlOfSpace_ = isSpace && all & Qt::ControlModifier;
  if (isSpace || !held) return all;
  const bool isAfterShift = !characterOfNumber(press).isNull() && (held == kBoth || (held == kShift && isAtNumber()));
  const bool isFunctionKey = press.key() >= Qt::Key_F1 && press.key() <= Qt::Key_F12 && press.key() != Qt::Key_F10;
  if (isEnter(press) ? isInField() : isAfterShift || (isFunctionKey && held == kShift))
    return isWanted(press, mainWindow) ? all : all & ~kBoth;
  return isCtrlOfSpace_ && !isEnter(press) ? all & ~Qt::ControlModifier : all;
}

QString SwitchKeys::textOf(const QKeyEvent& press, Qt::KeyboardModifiers modifiers) {
  if (isEnter(press)) return QStringLiteral("\r");
  const bool hasShift = modifiers & Qt::ShiftModifier;
  if (const QChar character = characterOfNumber(press); !hasShift && !character.isNull()) return character;
  if (press.key() > Qt::Key_AsciiTilde) return {};
  return hasShift ? QChar(press.key()) : QChar(press.key()).toLower();
}

bool SwitchMessages::nativeEventFilter(const QByteArray& type, void* message, qintptr*) {
  constexpr quint8 kSpace = 65;
  KeyMessage* press = KeyMessage::in(type, message);
  if (!press || !press->isPress()) return false;
  const bool isSpace = press->key == kSpace;
  if (isSpace || !press->hasCtrl()) isCtrlOfSpace_ = isSpace && press->hasCtrl();
  const bool isForMethod = isCtrlOfSpace_ && !isSpace && QInputMethod::queryFocusObject(Qt::ImEnabled, {}).toBool();
  if (isForMethod) press->dropCtrl();
  return false;
}

}  // namespace platform
