#include "quotes/panels/CodeEdit.h"

#include <QValidator>

#include "platform/windows/KeyNames.h"
#include "resources/Text.h"
#include "shell/views/FormTexts.h"

namespace {

// Excludes the comma, which separates the codes of a saved list.
struct PlainCapitals : QValidator {
  using QValidator::QValidator;
  State validate(QString& text, int&) const override {
    text = text.toUpper();
    return text.contains(u',') || text.contains(u';') ? Invalid : Acceptable;
  }
};

}  // namespace

CodeEdit::CodeEdit(FormTexts& texts, int width) {
  setFixedWidth(width);
  setValidator(new PlainCapitals(this));
  texts.tip(this, Text::Symbol);
  texts.add([this] { setPlaceholderText(toolTip()); });
}

void CodeEdit::showCode(const QString& code) {
  shown_ = code;
  if (isModified() && hasKeyboard(*this)) return;
  setText(code);
  if (hasKeyboard(*this)) selectAll();
}

bool CodeEdit::takeKey(const QKeyEvent& key) {
  const int code = platform::keyCode(key);
  if ((code != platform::keys::Enter && code != platform::keys::Tab) || (key.modifiers() & ~Qt::KeypadModifier))
    return false;
  if (enterMovesOn_) return focusNextChild();
  setModified(false);  // so that leaving the field doesn't enter it again
  emit entered();
  selectAll();
  return true;
}

void CodeEdit::enterIfChanged() {
  if (!isModified()) return;
  setModified(false);
  text().trimmed().isEmpty() ? setText(shown_) : emit entered();
}

void CodeEdit::focusOutEvent(QFocusEvent* event) {
  CSymbolEdit::focusOutEvent(event);
  if (hasMoved(event->reason())) enterIfChanged();
}
