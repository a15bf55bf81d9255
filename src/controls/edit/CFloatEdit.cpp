#include "controls/edit/CFloatEdit.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QKeyEvent>
#include <QMetaMethod>

#include "model/storages/CMainStorage.h"
#include "platform/Clock.h"
#include "platform/UsersTurn.h"
#include "platform/windows/KeyNames.h"
#include "platform/windows/KeyTaker.h"

namespace {

// Keys that leave the text alone: the line edit knows what to do with them.
bool onlyMoves(const QKeyEvent& key) {
  static const QKeySequence::StandardKey kMoves[] = {QKeySequence::Copy,
                                                     QKeySequence::SelectAll,
                                                     QKeySequence::MoveToNextChar,
                                                     QKeySequence::MoveToPreviousChar,
                                                     QKeySequence::SelectNextChar,
                                                     QKeySequence::SelectPreviousChar,
                                                     QKeySequence::MoveToNextWord,
                                                     QKeySequence::MoveToPreviousWord,
                                                     QKeySequence::SelectNextWord,
                                                     QKeySequence::SelectPreviousWord,
                                                     QKeySequence::MoveToStartOfLine,
                                                     QKeySequence::MoveToEndOfLine,
                                                     QKeySequence::SelectStartOfLine,
                                                     QKeySequence::SelectEndOfLine};
  return std::any_of(std::begin(kMoves), std::end(kMoves), [&](auto standard) { return key.matches(standard); });
}

}  // namespace

CFloatEdit::CFloatEdit(QWidget* parent) : SelectAllEdit(parent) {
  setAlignment(Qt::AlignRight);
  setAcceptDrops(false);
  setContextMenuPolicy(Qt::PreventContextMenu);
  SetValue(0);
  connect(this, &QLineEdit::cursorPositionChanged, this, [this] { number_.isBehindUnseenPoint = false; });
}

void CFloatEdit::SetValue(double value) {
  if (isTheUsers()) return;
  // Rounded to whole lots, it stays theirs. An emptied field is nobody's.
  if (value == 0 || !platform::isUserActing()) typedAt_ = {};
  number_.SetValue(value);
  showNumber();
}

void CFloatEdit::propose(double value) {
  if (isTheUsers()) return;
  typedAt_ = {};
  SetValue(value);
}

bool CFloatEdit::isTheUsers() const { return !platform::mayReplace(typedAt_); }

// A step that has waited for an answer is as old as the key.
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

// The value is set before the text, so that whoever hears of the text reads the new number.
void CFloatEdit::showNumber() {
  const QString shown = number_.text;
  const int caret = number_.caret;
  const bool isBehindPoint = number_.isBehindUnseenPoint;
  setText(shown);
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

void CFloatEdit::OnChar(QChar c) {
  edit([&] { return number_.HandleChar(c); });
}

void CFloatEdit::OnPaste() {
  edit([this] { return number_.paste(QGuiApplication::clipboard()->text()); });
}

// Cancelling an order by Delete must not change the price on the way, also where there is nothing to cancel.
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
    // The decimal key of a German or Spanish keypad writes a comma.
    OnChar(platform::keyCode(*event) == platform::keys::NumPoint ? u'.' : typed[0]);
  } else {
    event->ignore();  // Enter, Escape and the like belong to the window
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

bool isHalfTyped(const QWidget* field) {
  const auto* number = qobject_cast<const CFloatEdit*>(field);
  const auto* text = qobject_cast<const QLineEdit*>(field);
  if (number ? number->isTheUsers() : text && text->isModified()) return true;
  for (const QWidget* around = field; around; around = around->parentWidget())
    if (const auto* form = dynamic_cast<const platform::KeyTaker*>(around); form && form->isBeingFilled()) return true;
  return false;
}

QString CharToString(char c) { return QString(QChar(ushort(short(c)))); }
