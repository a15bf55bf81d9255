#include "orders/entry/COrderInputLongHKG.h"

#include <QCheckBox>
#include <QGridLayout>

#include "controls/button/CColorButton.h"
#include "controls/button/CLinkButton.h"
#include "controls/edit/CFloatEdit.h"
#include "controls/edit/CSymbolEdit.h"
#include "controls/text/ColourControls.h"
#include "core/Format.h"
#include "orders/entry/CFeeCalculatorView.h"
#include "orders/entry/MaxBuyMenu.h"
#include "orders/entry/OrderTypeBox.h"
#include "orders/entry/PadParts.h"
#include "orders/entry/TriggerPanel.h"
#include "orders/ticket/LotMath.h"
#include "orders/ticket/PadRules.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/FormLayout.h"

namespace {

const PadSpec kLongPad{
    .title = 400016,
    .rules = &kLongPadRules,
    .band = {.percentExchanges = {QStringLiteral("SSE"), QStringLiteral("SZSE")}},
    .hasExchanges = true,
    .choosesSide = true,
    .orderTypes = {QStringLiteral("AO"), QStringLiteral("LL"), QStringLiteral("EL"), QStringLiteral("NL"),
                   QStringLiteral("SL"), QStringLiteral("MO")},
    .tellsOddLotPrice = true,
    .clearsPriceToo = true,
    .enterPlacesOrder = true,
};

bool isMainland(const CSymbol* symbol) { return symbol && (symbol->Exchange == u"SSE" || symbol->Exchange == u"SZSE"); }

}  // namespace

COrderInputLongHKG::COrderInputLongHKG()
    : COrderTicketView(kLongPad),
      panel_(new TriggerPanel(TriggerPanel::Short, texts, this)),
      amountLabel_(new QLabel(this)),
      amount_(new CColorStatic(this)),
      held_(new QCheckBox(this)),
      allOrNothing_(new QCheckBox(this)),
      fees_(new CButtonToolTip(look::Icon::Fees, this)),
      maximum_(new CButtonToolTip(this)),
      conditions_(new CButtonToolTip(this)) {
  texts.caption(amountLabel_, 103015);
  texts.caption(held_, 103404);
  texts.caption(allOrNothing_, 103012);
  texts.caption(conditions_, 104211);
  texts.tip(fees_, 500003);
  texts.add([this] { sideChosen(side()); });
  layOut();
  connect(panel_, &TriggerPanel::stepped, this, [this](bool up) { panel_->stepPrice(up, shownSymbol()); });
  connect(fees_, &QPushButton::clicked, this, [this] {
    if (const CSymbol* symbol = shownSymbol())
      CFeeCalculatorView::open(symbol->Exchange, symbol->Symbol, priceEdit_->value(), quantityEdit_->value());
  });
  connect(maximum_, &QPushButton::clicked, this, &COrderInputLongHKG::takeMaximum);
  connect(maximum_, &CButtonToolTip::menuRequested, this, [this](const QPoint& at) {
    if (side() != BuySide) return;
    maxBuyRatio_ = chooseMaxBuyRatio(at, maxBuyRatio_);
    sideChosen(BuySide);
    askMaximum();
  });
  connect(conditions_, &QPushButton::clicked, this, [this] { showPanel(panel_->isHidden()); });
}

// Each field has its label and its lock above it, so that the fields stand in one row.
void COrderInputLongHKG::layOut() {
  QGridLayout* grid = padGrid(*this);
  int column = 0;
  const auto add = [&](PadField name, int width, std::initializer_list<QWidget*> before = {}) {
    TicketField& field = fields_.at(name);
    auto* head = new QHBoxLayout;
    head->addWidget(field.label);
    head->addStretch();
    head->addWidget(field.lock);
    grid->addLayout(head, 0, column);
    field.editor->setFixedWidth(width);
    auto* row = new QHBoxLayout;
    row->setSpacing(1);
    for (QWidget* part : before) row->addWidget(part);
    if (field.down) row->addWidget(field.down);
    row->addWidget(field.editor);
    if (field.up) row->addWidget(field.up);
    row->addStretch();
    grid->addLayout(row, 1, column++);
  };
  add(PadField::Exchange, 62);
  add(PadField::Symbol, 62);
  add(PadField::Side, 52);
  add(PadField::Price, 86, {refreshButton_});
  add(PadField::Quantity, 86);
  add(PadField::OrderType, 92);
  pad::styleValue(*amount_);
  pad::makeSquare(*fees_);
  amount_->setFixedWidth(96);
  auto* amountHead = new QHBoxLayout;
  amountHead->addWidget(amountLabel_);
  amountHead->addStretch();
  amountHead->addWidget(fees_);
  grid->addLayout(amountHead, 0, column);
  grid->addWidget(amount_, 1, column++);

  maximum_->setFixedWidth(86);
  auto* second = new QHBoxLayout;
  second->addWidget(nameLabel_, 1);
  second->addWidget(currencyLabel_);
  second->addSpacing(8);
  second->addWidget(maximum_);
  second->addWidget(held_);
  second->addWidget(allOrNothing_);
  second->addWidget(conditions_);
  second->addWidget(targetButtons_[BuySide]);
  second->addWidget(targetButtons_[SellSide]);
  grid->addLayout(second, 2, 0, 1, column);
  grid->addWidget(panel_, 3, 0, 1, column);

  orderButtons_[BuySide]->setFixedWidth(92);
  clearButton_->setFixedWidth(60);
  grid->setColumnMinimumWidth(column, 4);
  grid->addWidget(orderButtons_[BuySide], 0, column + 1, 2, 1, Qt::AlignVCenter);
  grid->addWidget(clearButton_, 0, column + 2, 2, 1, Qt::AlignVCenter);
  panel_->hide();
}

void COrderInputLongHKG::showPanel(bool shown) {
  panel_->setVisible(shown);
  CChildFrame* frame = GetParentFrame();
  if (frame && frame->state() == CChildFrame::State::Normal) frame->fitContent();
}

void COrderInputLongHKG::addTo(OrderDraft& order) const {
  order.held = held_->isChecked();
  order.allOrNothing = allOrNothing_->isChecked();
  panel_->readInto(order);
}

void COrderInputLongHKG::resetExtras() {
  held_->setChecked(false);
  allOrNothing_->setChecked(false);
  amount_->clear();
  panel_->reset();
  orderTypeShown();
}

void COrderInputLongHKG::instrumentShown(const CSymbol& symbol) {
  panel_->showInstrument(symbol);
  orderTypeShown();
}

void COrderInputLongHKG::orderTypeShown() {
  panel_->showOrderType(orderTypeBox_->code(), takesPrice());
  const bool allowed = !isMainland(shownSymbol()) && orderTypeBox_->code() != u"AO";
  if (!allowed) allOrNothing_->setChecked(false);
  allOrNothing_->setEnabled(allowed);
}

void COrderInputLongHKG::sideChosen(std::optional<OrderSide> side) {
  maximum_->setText(!side ? QString() : *side == BuySide ? maxBuyCaption(maxBuyRatio_) : theApp().GetText(103643));
  maximum_->setEnabled(side.has_value());
}

void COrderInputLongHKG::orderShown(const OrderFillRequest& order) {
  held_->setChecked(order.isHeld);
  allOrNothing_->setChecked(false);
}

void COrderInputLongHKG::amountChanged() {
  const double price = priceEdit_->value(), quantity = quantityEdit_->value();
  amount_->setText(FormatNumber(price * quantity, 2, true));
  if (CFeeCalculatorView* calculator = CFeeCalculatorView::current())
    calculator->FillFeeList(exchangeText(), GetSymbolText(), price, quantity);
}

void COrderInputLongHKG::takeMaximum() {
  if (side() == BuySide) askMaximum();
  if (side() != SellSide || !shownSymbol()) return;
  const double sellable = sellableQuantity();
  setMaximum(isMainland(shownSymbol()) ? sellable : downToWholeLots(sellable, shownSymbol()->LotSize));
}

bool COrderInputLongHKG::stepExtra(bool up) {
  if (!panel_->isPriceFocused()) return false;
  panel_->stepPrice(up, shownSymbol());
  return true;
}

bool COrderInputLongHKG::runWord(const QString& word) {
  if (word == u"LOCKHELD") {
    held_->click();
  } else if (word == u"ORDSUBMIT") {
    if (const auto chosen = side()) SubmitOrder(*chosen);
  } else if (word == u"MAXB" || word == u"MAXS") {
    if (side() == (word == u"MAXB" ? BuySide : SellSide)) takeMaximum();
  } else {
    return false;
  }
  return true;
}

void COrderInputLongHKG::focusField(PadField field, bool select) {
  if (fields_.contains(field)) return COrderTicketView::focusField(field, select);
  showPanel(true);
  panel_->focus(field, select);
}
