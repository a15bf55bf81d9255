#include "orders/parts/OcoCondition.h"

#include "model/ModelHost.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/PadGrid.h"
#include "resources/Text.h"

OcoCondition::OcoCondition(COrderTicketView& pad) : PadPart(pad), list_(new QComboBox(&pad)) {
  list_->addItems({{}, {}, {}});
  list_->setEnabled(false);
}

void OcoCondition::layOut(PadGrid& grid) {
  grid.addHeading(Text::OcoParameters);
  grid.addRow(pad_.texts.caption(new QLabel(&pad_), Text::TriggerCondition), list_);
}

void OcoCondition::retext() {
  list_->setAccessibleName(textOf(Text::TriggerCondition));
  list_->setItemText(int(TriggerCondition::AtOrAbove), textOf(Text::SendIfAtOrAboveLabel));
  list_->setItemText(int(TriggerCondition::AtOrBelow), textOf(Text::SendIfAtOrBelowLabel));
}

void OcoCondition::sideChanged() { list_->setCurrentIndex(pad_.side() ? int(*pad_.side()) + 1 : 0); }
