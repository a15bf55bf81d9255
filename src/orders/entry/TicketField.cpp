#include "orders/entry/TicketField.h"

#include <QHBoxLayout>

#include "controls/edit/CFloatEdit.h"
#include "model/records/CSymbol.h"
#include "orders/entry/PadParts.h"

void PadLabel::setKept(bool kept) {
  QFont changed = font();
  changed.setBold(kept);
  setFont(changed);
}

SteppedNumber::SteppedNumber(int decimals, QWidget* parent)
    : down(new StepButton(false, parent)), edit(pad::makeNumber(decimals, parent)), up(new StepButton(true, parent)) {
  pad::makeSquare(*down);
  pad::makeSquare(*up);
}

QHBoxLayout* SteppedNumber::row() const {
  auto* parts = new QHBoxLayout;
  parts->setSpacing(1);
  parts->addWidget(down);
  parts->addWidget(edit);
  parts->addWidget(up);
  return parts;
}

void SteppedNumber::setEnabled(bool enabled) const {
  for (QWidget* part : QList<QWidget*>{down, edit, up}) part->setEnabled(enabled);
}

void SteppedNumber::setVisible(bool visible) const {
  for (QWidget* part : QList<QWidget*>{down, edit, up}) part->setVisible(visible);
}

void SteppedNumber::stepByTick(const CSymbol* symbol, bool upwards) const {
  if (!symbol) return;
  const double price = upwards ? symbol->TickUp(edit->value(), 1) : symbol->TickDown(edit->value(), 1);
  if (price > 0) edit->SetValue(price);
  edit->selectAll();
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
