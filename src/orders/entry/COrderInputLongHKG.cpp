#include "orders/entry/COrderInputLongHKG.h"

#include <QGridLayout>

#include "controls/button/CLinkButton.h"
#include "orders/entry/OrderButton.h"
#include "orders/entry/PadParts.h"
#include "orders/ticket/PadRules.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

const PadSpec& longPad() {
  static const PadSpec made = [] {
    PadSpec pad = CLargePadView::largePad(Text::PlaceOrderStyle2Title, kLongPadRules);
    pad.choosesSide = true;
    return pad;
  }();
  return made;
}

QHBoxLayout* line(const QList<QWidget*>& left, const QList<QWidget*>& right = {}) {
  auto* row = new QHBoxLayout;
  row->setSpacing(4);
  for (QWidget* part : left) row->addWidget(part);
  row->addStretch();
  for (QWidget* part : right) row->addWidget(part);
  return row;
}

}  // namespace

COrderInputLongHKG::COrderInputLongHKG()
    : CLargePadView(longPad(), TriggerPanel::Short), maximum_(new CButtonToolTip(this)) {
  texts.caption(conditions_, Text::TriggerCondition);
  layOut();
  orderTabs({}, QList<QWidget*>{maximum_, held_, allOrNothing_, conditions_} << panel_->editors() << fees_);
  connect(maximum_, &QPushButton::clicked, this, &COrderInputLongHKG::OnMaxButton);
  connect(maximum_, &CButtonToolTip::menuRequested, this, &COrderInputLongHKG::OnMaxButtonRightClick);
}

// Each field has its label and its lock above it, so that the fields stand in one row.
void COrderInputLongHKG::layOut() {
  enum Row { Labels, Fields, Extras, Conditions };
  enum Column { Exchange, Symbol, Side, Price, Quantity, OrderType, Amount, Order, Clear, Count };
  QGridLayout* grid = padGrid(*this);
  grid->setHorizontalSpacing(8);
  const auto add = [&](PadField name, Column column, int width = 0) {
    const TicketField& field = fields_.at(name);
    if (width) field.editor->setFixedWidth(width);
    grid->addLayout(line({field.label}, {field.lock}), Labels, column);
    if (!field.number) return grid->addWidget(field.editor, Fields, column);
    QHBoxLayout* number = field.number->row();
    if (name == PadField::Price) number->insertWidget(0, refreshButton_);
    grid->addLayout(number, Fields, column);
  };
  add(PadField::Exchange, Exchange, 74);
  add(PadField::Symbol, Symbol, 66);
  add(PadField::Side, Side, 68);
  add(PadField::Price, Price);
  add(PadField::Quantity, Quantity);
  add(PadField::OrderType, OrderType, 92);
  amount_->setMinimumWidth(92);
  grid->addLayout(line({}, {texts.caption(new QLabel(this), Text::Amount), fees_}), Labels, Amount);
  grid->addWidget(amount_, Fields, Amount);
  orderButtons_[BuySide]->setFixedWidth(92);
  clearButton_->setFixedWidth(56);
  grid->addWidget(orderButtons_[BuySide], Labels, Order, 2, 1);
  grid->addWidget(clearButton_, Labels, Clear, 2, 1);

  grid->addLayout(line({targetButtons_[BuySide], targetButtons_[SellSide]}), Extras, Exchange);
  grid->addWidget(nameLabel_, Extras, Symbol, 1, 2);
  grid->addWidget(currencyLabel_, Extras, Price);
  grid->addWidget(maximum_, Extras, Quantity);
  grid->addLayout(line({held_}, {allOrNothing_}), Extras, OrderType, 1, 2);
  grid->addWidget(conditions_, Extras, Order, 1, 2);
  grid->addWidget(panel_, Conditions, 0, 1, Count);
}

// Another side begins as a limit order again.
void COrderInputLongHKG::sideShown() {
  if (!fields_.at(PadField::OrderType).survives(true)) resetOrderType();
}

void COrderInputLongHKG::UpdateSideCaptions() {
  CLargePadView::UpdateSideCaptions();
  maximum_->setText(!side() ? QString() : side() == BuySide ? maxBuyCaption() : theApp().GetText(Text::MaxSell));
  maximum_->setEnabled(side().has_value());
}

void COrderInputLongHKG::OnMaxButton() { side() == BuySide ? RequestMaxBuy() : sellAtMost(sellableQuantity()); }

void COrderInputLongHKG::OnMaxButtonRightClick(const QPoint& at) {
  if (side() == BuySide) OnMaxBuyRightClick(at);
}

bool COrderInputLongHKG::runWord(const QString& word, bool isHeld) {
  if (word != u"ORDSUBMIT") return CLargePadView::runWord(word, isHeld);
  if (side() && !isHeld) SubmitOrder(*side());
  return true;
}
