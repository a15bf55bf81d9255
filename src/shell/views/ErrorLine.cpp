#include "shell/views/ErrorLine.h"

#include <QAccessibleWidget>

#include "look/Look.h"

namespace {

// Readers read out a notification when it appears. Qt 6.4 tells them wrongly what a name or description has changed to.
QAccessibleInterface* lineForReaders(const QString&, QObject* object) {
  auto* line = qobject_cast<ErrorLine*>(object);
  return line ? new QAccessibleWidget(line, QAccessible::Notification) : nullptr;
}

}  // namespace

ErrorLine::ErrorLine() {
  QAccessible::installFactory(lineForReaders);  // only once
  setTextFormat(Qt::PlainText);
  setWordWrap(true);
  setContentsMargins(8, 0, 8, 5);
  look::setTextColour(*this, look::kError);
  hide();
}

void ErrorLine::say(const QString& sentence) {
  if (sentence == text()) return;
  hide();
  setText(sentence);
  setAccessibleName(sentence);
  setVisible(!sentence.isEmpty());
}

void ErrorLine::standUnseenIn(QWidget& window) {
  setParent(&window);
  setFixedSize(0, 0);
}

void ErrorLine::keepRoom() {
  QSizePolicy policy = sizePolicy();
  policy.setRetainSizeWhenHidden(true);
  setSizePolicy(policy);
}
