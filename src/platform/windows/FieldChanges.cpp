#include "platform/windows/FieldChanges.h"

#include <QCheckBox>
#include <QComboBox>
#include <QLineEdit>
#include <QRadioButton>
#include <QSignalBlocker>
#include <QTextEdit>

#include "platform/UsersTurn.h"

namespace platform {
namespace {

// Notes when a field last changed. Kept as a child of that field, so that findChildren() collects the notes of a whole
// form quickly: orders wait for them.
class FieldChange : public QObject {
  Q_OBJECT

 public:
  explicit FieldChange(QWidget& field) : QObject(&field) {}

  // A change that an answer makes is as old as the request. A read-only text is not edited: its changes don't count.
  void note() {
    const auto* text = qobject_cast<const QLineEdit*>(parent());
    if (!text || !text->isReadOnly()) changedAt_ = std::max(changedAt_, questionTime());
  }
  bool isOlderThanQuestion() const { return wasAskedForSince(changedAt_); }

 private:
  std::chrono::milliseconds changedAt_{0};
};

}  // namespace

bool mayRefill(const QWidget& whole) {
  return isUserActing() || std::ranges::all_of(whole.findChildren<FieldChange*>(), &FieldChange::isOlderThanQuestion);
}

bool isUntouchedSince(const QWidget& whole, std::chrono::milliseconds then) {
  const Turn since(Turn::Others, then);
  return mayRefill(whole);
}

void refill(QComboBox& list, const std::function<void()>& fill) {
  const QVariant data = list.currentData();
  const QString text = list.currentText();
  {
    const QSignalBlocker quiet(list);
    list.clear();
    fill();
    list.setCurrentIndex(data.isValid() ? list.findData(data) : list.findText(text));
  }
  if (list.currentIndex() < 0 && list.count() > 0) list.setCurrentIndex(0);
}

void followChanges(QWidget& field) {
  if (field.findChild<FieldChange*>({}, Qt::FindDirectChildrenOnly)) return;
  const auto noteAt = [&field](auto* control, auto signal) {
    QObject::connect(control, signal, new FieldChange(field), &FieldChange::note);
  };
  if (auto* text = qobject_cast<QLineEdit*>(&field))
    noteAt(text, &QLineEdit::textChanged);
  else if (auto* list = qobject_cast<QComboBox*>(&field))
    noteAt(list, &QComboBox::currentIndexChanged);
  else if (auto* longText = qobject_cast<QTextEdit*>(&field))
    noteAt(longText, &QTextEdit::textChanged);
  else if (qobject_cast<QCheckBox*>(&field) || qobject_cast<QRadioButton*>(&field))
    noteAt(static_cast<QAbstractButton*>(&field), &QAbstractButton::toggled);
}

void noteEntry(QWidget& field) {
  if (auto* change = field.findChild<FieldChange*>({}, Qt::FindDirectChildrenOnly)) change->note();
}

}  // namespace platform

#include "FieldChanges.moc"
