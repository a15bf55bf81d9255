#include "controls/edit/SelectAllEdit.h"

#include <QFocusEvent>
#include <QMouseEvent>

SelectAllEdit::SelectAllEdit(QWidget* parent) : QLineEdit(parent) { setDragEnabled(false); }

void selectOnFocus(QLineEdit& edit, const QFocusEvent& focus) {
  // A menu or a dialog has closed: the focus was here all the time.
  if (focus.reason() == Qt::PopupFocusReason || focus.reason() == Qt::ActiveWindowFocusReason) return;
  if (edit.isReadOnly())
    edit.deselect();
  else
    edit.selectAll();
}

void SelectAllEdit::focusInEvent(QFocusEvent* event) {
  QLineEdit::focusInEvent(event);
  selectOnFocus(*this, *event);
}

void SelectAllEdit::mousePressEvent(QMouseEvent* event) {
  if (event->button() != Qt::LeftButton) return;
  setFocus(Qt::MouseFocusReason);
  selectAll();
}
