#include "controls/edit/CFloatEdit.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QKeyEvent>
#include <QMenu>
#include <QMetaMethod>

#include "model/storages/CMainStorage.h"
#include "platform/Clock.h"
#include "platform/UsersTurn.h"
#include "platform/windows/KeyNames.h"
#include "platform/windows/KeyTaker.h"

namespace {

// Keys that move the caret or the selection, or copy. QLineEdit handles them.
bool onlyMoves(const QKeyEvent& key) {
  using Key = QKeySequence::StandardKey;
  bool moves = key.matches(Key::Copy) || key.matches(Key::SelectAll);
  for (int move = Key::MoveToNextChar; move <= Key::SelectEndOfDocument; ++move) moves |= key.matches(Key(move));
  return moves;
}

// What a key writes into a number. The decimal key of the keypad is always a point, though it writes a comma on German
// or Spanish keyboards.
QChar characterOf(const QKeyEvent& key) {
  return platform::keyCode(key) == platform::keys::NumPoint ? QChar(u'.') : key.text().front();
}

// True for the "$" before an amount of money and the "%" behind a number, which are left out. Any other digit key with
// Shift writes its digit (see PressStages): a price or quantity begins with the 4 of that key.
bool isMark(const QKeyEvent& key, int caret, bool isMoney) {
  return caret > 0 ? key.key() == Qt::Key_Percent : key.key() == Qt::Key_Dollar && isMoney;
}

}  // namespace

CFloatEdit::CFloatEdit(QWidget* parent) : SelectAllEdit(parent) {
  setAlignment(Qt::AlignRight);
  setAcceptDrops(false);
  setContextMenuPolicy(Qt::CustomContextMenu);
  // The menu of QLineEdit would paste any text, and not as a number.
  connect(this, &QWidget::customContextMenuRequested, this, [this](const QPoint& at) {
    setFocus(Qt::MouseFocusReason);
    selectAll();
    auto* menu = new QMenu(this);  // without exec(): the window may close while it is open
    menu->setAttribute(Qt::WA_DeleteOnClose);
    menu->addAction(QLineEdit::tr("&Copy"), this, &QLineEdit::copy);
    menu->addAction(QLineEdit::tr("&Paste"), this, &CFloatEdit::OnPaste)->setEnabled(!isReadOnly());
    menu->popup(mapToGlobal(at));
  });
  SetValue(0);
  connect(this, &QLineEdit::cursorPositionChanged, this, [this] { number_.isBehindUnseenPoint = false; });
}

void CFloatEdit::SetValue(double value) {
  if (isTheUsers()) return;
  // The number still counts as typed when the user's key or click only corrects it, as to whole lots. Zero never does.
  if (value == 0 || !platform::isUserActing()) typedAt_ = {};
  number_.SetValue(value);
  // The same text is not set again: the caret and the selection would move, and screen readers tell each step.
  text() == number_.text ? emit valueChanged() : showNumber();
}

void CFloatEdit::propose(double value) {
  if (isTheUsers()) return;
  typedAt_ = {};
  SetValue(value);
}

bool CFloatEdit::isTheUsers() const { return !platform::wasAskedForSince(typedAt_); }

// The number counts as typed when the key was pressed, also when the step has waited for an answer of the server.
void CFloatEdit::setTyped() {
  const auto asked = platform::questionTime();
  typedAt_ = asked.count() > 0 ? asked : platform::steadyNow();
}

void CFloatEdit::selectAll() {
  if (!isTheUsers()) SelectAllEdit::selectAll();
}

void CFloatEdit::stepTo(double value) {
  SetValue(value);
  setTyped();
}

// number_ has the new value before the text is set, since `textChanged` is sent then, and its receivers read value().
void CFloatEdit::showNumber() {
  const QString shown = number_.text;
  const int caret = number_.caret;
  const bool isBehindPoint = number_.isBehindUnseenPoint;
  if (text() != shown) setText(shown);
  if (text() == shown) {
    setCursorPosition(caret);
    number_.isBehindUnseenPoint = isBehindPoint;
  }
  emit valueChanged();
}

template <class Edit>
void CFloatEdit::edit(Edit&& change) {
  if (isReadOnly()) return;
  number_.text = text();
  number_.caret = hasSelectedText() ? selectionStart() : cursorPosition();
  number_.selected = int(selectedText().size());
  if (!change()) return;
  setTyped();
  showNumber();
}

void CFloatEdit::OnChar(const QKeyEvent& key) {
  edit([&] { return !isMark(key, number_.caret, isMoney_) && number_.HandleChar(characterOf(key)); });
}

void CFloatEdit::OnPaste() {
  edit([this] { return number_.paste(QGuiApplication::clipboard()->text()); });
}

// True when a hotkey is bound to the key alone, such as Delete to "Cancel Order". Such a key never changes the number,
// also where the hotkey does nothing.
bool CFloatEdit::isHotkey(const QKeyEvent& key) const {
  const CMainStorage* model = CMainStorage::instance();
  const QKeyEvent alone(key.type(), key.key(), key.modifiers() & Qt::KeypadModifier);
  return model && !model->options.LookupKeyAction(zone_, MakeKeystrokeName(alone, false)).isEmpty();
}

void CFloatEdit::keyPressEvent(QKeyEvent* event) {
  if (event->matches(QKeySequence::Paste)) return OnPaste();
  if (onlyMoves(*event)) return SelectAllEdit::keyPressEvent(event);
  if (event->matches(QKeySequence::Cut)) {
    copy();
    if (hasSelectedText()) edit([this] { return number_.DeleteAtCaret(); });
    return;
  }
  const bool plain = !(event->modifiers() & (Qt::ControlModifier | Qt::AltModifier | Qt::MetaModifier));
  const QString typed = event->text();
  if (event->key() == Qt::Key_Backspace) {
    edit([this] { return number_.DeleteBeforeCaret(); });
  } else if (event->key() == Qt::Key_Delete) {
    if (!isHotkey(*event)) edit([this] { return number_.DeleteAtCaret(); });
  } else if (plain && !typed.isEmpty() && typed[0].isPrint()) {
    OnChar(*event);
  } else {
    event->ignore();  // the window handles Enter, Escape and the like
  }
}

void CFloatEdit::wheelEvent(QWheelEvent* event) {
  const bool heard = isSignalConnected(QMetaMethod::fromSignal(&CFloatEdit::wheelTurned));
  if (!heard || !hasFocus() || isReadOnly()) return event->ignore();
  const int turned = event->angleDelta().y();
  if ((turned > 0) != (wheel_ > 0)) wheel_ = 0;
  wheel_ += turned;
  const int notches = wheel_ / QWheelEvent::DefaultDeltasPerStep;
  wheel_ %= QWheelEvent::DefaultDeltasPerStep;
  if (notches) emit wheelTurned(notches);
  event->accept();
}

void CFloatEdit::focusOutEvent(QFocusEvent* event) {
  wheel_ = 0;
  number_.isBehindUnseenPoint = false;
  SelectAllEdit::focusOutEvent(event);
}

bool isBeingFilled(const QWidget* field) {
  const auto* number = qobject_cast<const CFloatEdit*>(field);
  const auto* text = qobject_cast<const QLineEdit*>(field);
  if (number ? number->isTheUsers() : text && text->isModified()) return true;
  for (const QWidget* around = field; around; around = around->parentWidget())
    if (const auto* form = dynamic_cast<const platform::KeyTaker*>(around); form && form->isBeingFilled()) return true;
  return false;
}

QString CharToString(char c) { return QString(QChar(ushort(short(c)))); }
