#include "controls/edit/CKeystrokeEdit.h"

#include "platform/windows/KeyNames.h"

namespace {

namespace keys = platform::keys;

enum class Rule { Never, WithModifier, Alone, Letter };

struct Range {
  int first, last;
  Rule rule;
};

// Keys that fields or the desktop need themselves. They can be hotkeys only together with Ctrl, Alt or Shift.
constexpr Range kRules[] = {
    {keys::Cancel, keys::Cancel, Rule::WithModifier},
    {keys::Backspace, keys::Backspace, Rule::Alone},
    {keys::Tab, keys::Tab, Rule::WithModifier},
    {keys::Enter, keys::Enter, Rule::Alone},
    {keys::CapsLock, keys::CapsLock, Rule::WithModifier},
    {keys::Escape, keys::Escape, Rule::Alone},
    {keys::Space, keys::Space, Rule::Letter},
    {keys::PageUp, keys::Down, Rule::Alone},
    {keys::PrintScreen, keys::PrintScreen, Rule::WithModifier},
    {keys::Insert, keys::Delete, Rule::Alone},
    {'0', '9', Rule::Alone},
    {'A', 'Z', Rule::Letter},
    {keys::LeftWindows, keys::RightWindows, Rule::WithModifier},
    {keys::Application, keys::Application, Rule::Alone},
    {keys::Num0, keys::Num9, Rule::WithModifier},
    {keys::NumMultiply, keys::F12, Rule::Alone},
    {keys::NumLock, keys::NumLock, Rule::Alone},
    {keys::ScrollLock, keys::ScrollLock, Rule::WithModifier},
    {keys::Semicolon, keys::Backquote, Rule::Alone},
    {keys::OpenBracket, keys::Quote, Rule::Alone},
};

// Tab and Shift+Tab leave the field: the keyboard has no other way out of it.
bool movesOn(const QKeyEvent& key) {
  return key.key() == Qt::Key_Backtab || (key.key() == Qt::Key_Tab && !key.modifiers());
}

Rule ruleFor(int code) {
  for (const Range& range : kRules)
    if (code >= range.first && code <= range.last) return range.rule;
  return Rule::Never;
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
  const Rule rule = ruleFor(code);
  const bool needsModifier =
      rule == Rule::WithModifier || (rule == Rule::Letter && !lettersAlone_) || needModifier_.contains(code);
  const QString name = rule == Rule::Never ? QString() : MakeKeystrokeName(key, needsModifier);
  // ";" parts the stored hotkeys, so that "Ctrl+;" would be read as ";" alone: one wrong key would send an order.
  return code == keys::Semicolon && name.size() > 1 ? QString() : name;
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
