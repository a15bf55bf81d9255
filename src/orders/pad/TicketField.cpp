#include "orders/pad/TicketField.h"

#include <QLineEdit>

void TicketField::keep(bool on) {
  *kept = on;
  if (!label && !takesMark) return;
  QWidget& caption = label ? *label : *editor;
  QFont changed = caption.font();
  changed.setBold(on);
  caption.setFont(changed);
}

void TicketField::setUsable(bool usable) {
  isUsable = usable;
  showEditable();
}

void TicketField::showEditable() {
  const bool editable = isEditable();
  if (!editable) look::setInvalid(*editor, false);
  if (auto* text = qobject_cast<QLineEdit*>(editor)) {
    text->setReadOnly(!editable);
    text->setFocusPolicy(editable ? Qt::StrongFocus : Qt::ClickFocus);
  } else {
    editor->setEnabled(editable);
  }
  if (number) {
    number->down->setEnabled(editable);
    number->up->setEnabled(editable);
  }
  if (editableChanged) editableChanged(editable);
}
