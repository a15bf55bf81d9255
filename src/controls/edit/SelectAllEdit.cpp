#include "controls/edit/SelectAllEdit.h"

#include <QFocusEvent>
#include <QMouseEvent>

#include "platform/windows/KeyboardPlace.h"

SelectAllEdit::SelectAllEdit(QWidget* parent) : QLineEdit(parent) {
  setDragEnabled(false);
  setInputMethodHints(Qt::ImhPreferNumbers);
}

void selectWhole(QLineEdit& edit) {
  if (edit.selectedText() != edit.text()) edit.selectAll();
}

bool hasMoved(Qt::FocusReason why) { return why != Qt::PopupFocusReason && why != Qt::ActiveWindowFocusReason; }

bool hasKeyboard(const QWidget& field) { return platform::focusAround(field) == &field; }

void selectOnFocus(QLineEdit& edit, const QFocusEvent& focus) {
  if (!hasMoved(focus.reason())) return;
  if (edit.isReadOnly())
    edit.deselect();
  else
    selectWhole(edit);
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
