#include "controls/text/LinkedText.h"

#include <QFocusEvent>

LinkedText::LinkedText(const QString& html) : QLabel(html) {
  setTextInteractionFlags(Qt::LinksAccessibleByMouse | Qt::LinksAccessibleByKeyboard);
}

// Qt gives the focus to the sentence alone, which shows nothing, and to its first link with another Tab.
void LinkedText::focusInEvent(QFocusEvent* event) {
  QLabel::focusInEvent(event);
  if (event->reason() != Qt::MouseFocusReason && !hasSelectedText())
    focusNextPrevChild(event->reason() != Qt::BacktabFocusReason);
}

// On the way back, Qt finds the link that has the focus again, and again.
bool LinkedText::focusNextPrevChild(bool next) {
  const bool leaves = !next && hasFocus() && hasSelectedText();
  return leaves ? QWidget::focusNextPrevChild(next) : QLabel::focusNextPrevChild(next);
}
