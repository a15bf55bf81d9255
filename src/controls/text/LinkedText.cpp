#include "controls/text/LinkedText.h"

#include <QFocusEvent>

LinkedText::LinkedText(const QString& html) : QLabel(html) {
  setTextInteractionFlags(Qt::LinksAccessibleByMouse | Qt::LinksAccessibleByKeyboard);
}

// Selects the first link as soon as the label gets the focus. Qt does so only with another Tab, and the first one would
// show nothing.
void LinkedText::focusInEvent(QFocusEvent* event) {
  QLabel::focusInEvent(event);
  if (event->reason() != Qt::MouseFocusReason && !hasSelectedText())
    focusNextPrevChild(event->reason() != Qt::BacktabFocusReason);
}

// Shift+Tab at a selected link leaves the label: Qt would select the same link again, and never leave.
bool LinkedText::focusNextPrevChild(bool next) {
  const bool leaves = !next && hasFocus() && hasSelectedText();
  return leaves ? QWidget::focusNextPrevChild(next) : QLabel::focusNextPrevChild(next);
}
