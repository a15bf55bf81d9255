#include "session/form/FormEdit.h"

#include <QKeyEvent>
#include <QRegularExpressionValidator>

#include "look/Look.h"

namespace {

class CapitalsOnly : public QValidator {
 public:
  using QValidator::QValidator;
  State validate(QString& text, int&) const override {
    text = text.toUpper();
    return Acceptable;
  }
};

}  // namespace

FormEdit::FormEdit(Kind kind, int mostCharacters) {
  setMaxLength(mostCharacters);
  if (kind == Secret) setEchoMode(Password);
  if (kind == Capitals) setValidator(new CapitalsOnly(this));
  if (kind == Digits) setValidator(new QRegularExpressionValidator(QRegularExpression(QStringLiteral("[0-9]*")), this));
  connect(this, &QLineEdit::textChanged, this, [this] { look::setInvalid(*this, false); });
}

void FormEdit::refuse() {
  look::setInvalid(*this, true);
  selectAll();
  setFocus();
}

void FormEdit::mousePressEvent(QMouseEvent* event) {
  QLineEdit::mousePressEvent(event);
  if (isSecret()) selectAll();
}

void FormEdit::mouseMoveEvent(QMouseEvent* event) {
  if (!isSecret()) QLineEdit::mouseMoveEvent(event);
}

void FormEdit::mouseDoubleClickEvent(QMouseEvent* event) {
  QLineEdit::mouseDoubleClickEvent(event);
  if (isSecret()) selectAll();
}

void FormEdit::keyPressEvent(QKeyEvent* event) {
  const bool isReturn = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
  if (!isReturn) return QLineEdit::keyPressEvent(event);
  if (submits_)
    emit returnPressed();
  else
    focusNextPrevChild(true);
}
