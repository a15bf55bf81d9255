#include "session/form/FormEdit.h"

#include <QAccessibleWidget>
#include <QKeyEvent>
#include <QRegularExpressionValidator>

#include "controls/edit/Capitals.h"
#include "look/Look.h"
#include "platform/windows/TypingKey.h"

namespace {

// Without a text: QLineEdit tells screen readers each character that is typed, even of a password, and they speak it.
class SecretForReaders : public QAccessibleWidget {
 public:
  explicit SecretForReaders(QWidget* field) : QAccessibleWidget(field, QAccessible::EditableText) {}

  QAccessible::State state() const override {
    QAccessible::State state = QAccessibleWidget::state();
    state.editable = state.passwordEdit = true;
    return state;
  }
};

QAccessibleInterface* secretForReaders(const QString&, QObject* object) {
  auto* field = qobject_cast<FormEdit*>(object);
  return field && field->echoMode() == QLineEdit::Password ? new SecretForReaders(field) : nullptr;
}

// A hidden field inside the secret one, with a star for each character. Screen readers speak the stars.
void addSpokenStars(QLineEdit& secret) {
  auto* stars = new QLineEdit(&secret);
  stars->setEchoMode(QLineEdit::Password);
  stars->setFocusPolicy(Qt::NoFocus);
  stars->hide();
  QObject::connect(&secret, &QLineEdit::textChanged, stars, [stars](const QString& text) {
    while (stars->text().size() > text.size()) stars->backspace();
    if (stars->text().size() < text.size()) stars->insert(QString(text.size() - stars->text().size(), u'*'));
  });
}

}  // namespace

FormEdit::FormEdit(Kind kind, int mostCharacters) {
  if (kind == Secret) {
    QAccessible::installFactory(secretForReaders);  // Qt ignores a second call
    setEchoMode(Password);
    addSpokenStars(*this);
  }
  setMaxLength(mostCharacters);
  if (kind == Capitals) setValidator(new ::Capitals(this));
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
  if (!platform::isEnter(*event)) return QLineEdit::keyPressEvent(event);
  if (submits_)
    emit returnPressed();
  else
    focusNextPrevChild(true);
}
