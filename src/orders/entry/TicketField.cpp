#include "orders/entry/TicketField.h"

#include <QLineEdit>

void PadLabel::setKept(bool kept) {
  QFont changed = font();
  changed.setBold(kept);
  setFont(changed);
}

void TicketField::keep(bool on) {
  *kept = on;
  label->setKept(on);
}

void TicketField::setEditable(bool editable) {
  if (auto* text = qobject_cast<QLineEdit*>(editor)) {
    text->setReadOnly(!editable);
    text->setFocusPolicy(editable ? Qt::StrongFocus : Qt::ClickFocus);
  } else {
    editor->setEnabled(editable);
  }
  if (!number) return;
  number->down->setEnabled(editable);
  number->up->setEnabled(editable);
}
