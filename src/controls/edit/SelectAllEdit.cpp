#include "controls/edit/SelectAllEdit.h"

#include <QFocusEvent>
#include <QMouseEvent>

SelectAllEdit::SelectAllEdit(QWidget* parent) : QLineEdit(parent) { setDragEnabled(false); }

void SelectAllEdit::focusInEvent(QFocusEvent* event) {
  QLineEdit::focusInEvent(event);
  if (event->reason() == Qt::PopupFocusReason) return;  // a menu has closed: the focus was here all the time
  if (isReadOnly())
    deselect();
  else
    selectAll();
}

void SelectAllEdit::mousePressEvent(QMouseEvent* event) {
  if (event->button() != Qt::LeftButton) return;
  setFocus(Qt::MouseFocusReason);
  selectAll();
}
