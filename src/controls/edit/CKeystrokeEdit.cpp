#include "controls/edit/CKeystrokeEdit.h"

#include "platform/windows/KeyNames.h"
#include "platform/windows/TypingKey.h"

namespace {

// Tab and Shift+Tab leave the field: the keyboard has no other way out of it.
bool movesOn(const QKeyEvent& key) {
  return key.key() == Qt::Key_Backtab || (key.key() == Qt::Key_Tab && !key.modifiers());
}

}  // namespace

CKeystrokeEdit::CKeystrokeEdit(QWidget* parent) : SelectAllEdit(parent) {
  setAcceptDrops(false);
  setContextMenuPolicy(Qt::PreventContextMenu);
  setAttribute(Qt::WA_InputMethodEnabled, false);
}

void CKeystrokeEdit::SetKeystroke(const QString& text) {
  setText(text);
  keystroke_ = this->text();  // a receiver of `textChanged` may have set another key
  if (hasFocus()) selectAll();
}

QString CKeystrokeEdit::MakeKeyText(const QKeyEvent& key) const {
  const int code = platform::keyCode(key);
  const platform::HotkeyUse use = platform::hotkeyUse(code);
  if (use == platform::HotkeyUse::Never || platform::isModifier(key)) return {};
  const bool needsModifier = use == platform::HotkeyUse::WithModifier || needModifier_.contains(code);
  const QString name = MakeKeystrokeName(key, needsModifier);
  // ";" parts the stored hotkeys, so that "Ctrl+;" would be read as ";" alone: one wrong key would send an order.
  return code == platform::keys::Semicolon && name.size() > 1 ? QString() : name;
}

bool CKeystrokeEdit::takeKey(const QKeyEvent& key) {
  if (movesOn(key)) return false;
  const QString pressed = MakeKeyText(key);
  if (pressed.isEmpty() || pressed == text()) return true;
  keystroke_ = text();
  SetKeystroke(pressed);
  return true;
}

// Takes keys that Qt sends straight to the field, and not by way of the main window (platform/windows/KeyChain).
bool CKeystrokeEdit::event(QEvent* event) {
  if (event->type() == QEvent::KeyPress && movesOn(*static_cast<QKeyEvent*>(event))) return SelectAllEdit::event(event);
  switch (event->type()) {
    case QEvent::KeyPress:
      takeKey(*static_cast<QKeyEvent*>(event));
      [[fallthrough]];
    case QEvent::KeyRelease:
    case QEvent::ShortcutOverride:
      event->accept();
      return true;
    default:
      return SelectAllEdit::event(event);
  }
}
