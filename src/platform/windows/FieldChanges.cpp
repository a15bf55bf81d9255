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

constexpr const char* kChangedAt = "changedAt";

// A change is as old as the question behind it. What can't be edited only shows something.
void note(QWidget& field) {
  const auto* text = qobject_cast<const QLineEdit*>(&field);
  if (text && text->isReadOnly()) return;
  const qint64 last = field.property(kChangedAt).toLongLong();
  field.setProperty(kChangedAt, std::max(last, qint64(questionTime().count())));
}

bool mayReplaceField(const QWidget& field) {
  const QVariant changedAt = field.property(kChangedAt);
  return !changedAt.isValid() || mayReplace(std::chrono::milliseconds(changedAt.toLongLong()));
}

}  // namespace

bool mayRefill(const QWidget& whole) {
  return isUserActing() || std::ranges::all_of(whole.findChildren<QWidget*>(),
                                               [](const QWidget* field) { return mayReplaceField(*field); });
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
  if (field.property(kChangedAt).isValid()) return;
  const auto noteIt = [&field] { note(field); };
  if (auto* text = qobject_cast<QLineEdit*>(&field))
    QObject::connect(text, &QLineEdit::textChanged, text, noteIt);
  else if (auto* list = qobject_cast<QComboBox*>(&field))
    QObject::connect(list, &QComboBox::currentIndexChanged, list, noteIt);
  else if (auto* longText = qobject_cast<QTextEdit*>(&field))
    QObject::connect(longText, &QTextEdit::textChanged, longText, noteIt);
  else if (qobject_cast<QCheckBox*>(&field) || qobject_cast<QRadioButton*>(&field))
    QObject::connect(static_cast<QAbstractButton*>(&field), &QAbstractButton::toggled, &field, noteIt);
  else
    return;
  field.setProperty(kChangedAt, 0);
}

}  // namespace platform
