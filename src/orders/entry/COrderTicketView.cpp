#include "orders/entry/COrderTicketView.h"

#include <QCheckBox>
#include <QComboBox>

#include "controls/button/CColorButton.h"
#include "controls/button/CLinkButton.h"
#include "controls/edit/CFloatEdit.h"
#include "controls/edit/CSymbolEdit.h"
#include "core/AppMessages.h"
#include "look/Look.h"
#include "orders/entry/OrderTypeBox.h"
#include "orders/entry/PadParts.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"
#include "shell/windows/COrderWindowRegistry.h"

namespace {

const QString kZone = QStringLiteral("ZoneA");
const QString kHongKong = QStringLiteral("HKG");

// A word on a button, with the key that presses it.
QString withKey(int text, const char* action) {
  const QString key = theApp().m_mainStorage.options.GetActionKeyText(kZone, QLatin1String(action));
  return theApp().GetText(text) + (key.isEmpty() ? QString() : QStringLiteral("\r\n") + key);
}

}  // namespace

COrderTicketView::COrderTicketView(const PadSpec& description)
    : spec_(description), account_(theApp().m_mainStorage.accounts.GetTradingAccountType(kZone)) {
  captionButtons = {.zoom = true, .help = true};
  captionIcon = 357;
  setFocusPolicy(Qt::StrongFocus);
  texts.title(this, spec_.title);
  makeControls();
  connectControls();
}

TicketField& COrderTicketView::addField(PadField field, int caption, int lockTip, QWidget* editor, Keep keep,
                                        bool steps) {
  TicketField& made = fields_[field];
  made = {.editor = editor, .label = new PadLabel(this), .lock = new LockBox(this)};
  pad::makeSquare(*made.lock);
  texts.caption(made.label, caption);
  texts.tip(made.lock, lockTip);
  texts.add([editor, caption] { editor->setAccessibleName(theApp().GetText(caption)); });
  if (keep != KeepCount) made.kept = &keeps_[keep];
  if (steps)
    for (const bool up : {false, true}) {
      StepButton*& step = up ? made.up : made.down;
      step = new StepButton(up, this);
      pad::makeSquare(*step);
    }
  connect(made.lock, &QPushButton::clicked, this, [this, field] { applyLock(field); });
  connect(made.label, &PadLabel::doubleClicked, this, [this, field] { setKeep(field); });
  return made;
}

void COrderTicketView::makeControls() {
  if (spec_.hasExchanges) {
    exchangeBox_ = new QComboBox(this);
    addField(PadField::Exchange, 103251, 500015, exchangeBox_, KeepCount).kept = &keepsExchange_;
  }
  symbolEdit_ = new CSymbolEdit(this);
  symbolEdit_->setMaxLength(spec_.symbolLength);
  symbolEdit_->setFixedWidth(pad::kCodeWidth);
  addField(PadField::Symbol, 104123, 500005, symbolEdit_, KeepSymbol);
  targetButtons_[BuySide] = new CLinkButton(QStringLiteral("B"), look::kBuy, this);
  targetButtons_[SellSide] = new CLinkButton(QStringLiteral("S"), look::kSell, this);
  for (CLinkButton* target : targetButtons_) pad::makeSquare(*target);
  nameLabel_ = new QLabel(this);
  pad::styleValue(*nameLabel_, QFont::Bold, Qt::AlignLeft);
  nameLabel_->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
  currencyLabel_ = new QLabel(this);
  pad::styleValue(*currencyLabel_);

  if (spec_.choosesSide) {
    sideBox_ = new QComboBox(this);
    sideBox_->addItems({QString(), QStringLiteral("B"), QStringLiteral("S")});
    addField(PadField::Side, 105413, 500014, sideBox_, KeepSide);
  }
  priceEdit_ = new CFloatEdit(this);
  pad::styleNumber(*priceEdit_, 3);
  addField(PadField::Price, 103905, 500011, priceEdit_, KeepPrice, true);
  refreshButton_ = new CButtonToolTip(look::Icon::Refresh, this);
  pad::makeSquare(*refreshButton_);
  texts.tip(refreshButton_, 500021);
  quantityEdit_ = new CFloatEdit(this);
  pad::styleNumber(*quantityEdit_, 0);
  addField(PadField::Quantity, 103953, 500012, quantityEdit_, KeepQuantity, true);
  if (!spec_.orderTypes.isEmpty()) {
    orderTypeBox_ = new OrderTypeBox(spec_.orderTypes, this);
    addField(PadField::OrderType, 103826, 500013, orderTypeBox_, KeepOrderType);
  }

  for (const OrderSide side : {BuySide, SellSide}) {
    if (spec_.choosesSide && side == SellSide) {
      orderButtons_[SellSide] = orderButtons_[BuySide];
      break;
    }
    orderButtons_[side] = new CColorButton(this);
    pad::makeLarge(*orderButtons_[side], true);
    if (!spec_.choosesSide) orderButtons_[side]->SetGradientColors(side == BuySide ? look::kBuy : look::kSell);
  }
  clearButton_ = new CButtonToolTip(this);
  pad::makeLarge(*clearButton_, false);
}

void COrderTicketView::connectControls() {
  connect(symbolEdit_, &QLineEdit::editingFinished, this, &COrderTicketView::symbolLeft);
  connect(priceEdit_, &QLineEdit::editingFinished, this, [this] {
    if (nominal_ != 0) colourPrice();
  });
  connect(quantityEdit_, &QLineEdit::editingFinished, this, &COrderTicketView::quantityLeft);
  connect(priceEdit_, &CFloatEdit::valueChanged, this, &COrderTicketView::amountChanged);
  connect(quantityEdit_, &CFloatEdit::valueChanged, this, &COrderTicketView::amountChanged);
  connect(refreshButton_, &QPushButton::clicked, this, &COrderTicketView::refreshPrice);
  connect(clearButton_, &QPushButton::clicked, this, [this] { ClearPad(); });

  const auto connectSteps = [this](PadField field, CFloatEdit* edit, void (COrderTicketView::*step)(bool)) {
    for (const bool up : {true, false})
      connect(up ? fields_[field].up : fields_[field].down, &QPushButton::clicked, this, [=, this] {
        (this->*step)(up);
        edit->setFocus();
      });
    connect(edit, &CFloatEdit::wheelTurned, this, [=, this](int notches) {
      if (!theApp().m_mainStorage.options.current().noMouseScrollPriceQty && notches) (this->*step)(notches > 0);
    });
  };
  connectSteps(PadField::Price, priceEdit_, &COrderTicketView::StepPrice);
  connectSteps(PadField::Quantity, quantityEdit_, &COrderTicketView::StepQuantity);

  for (const OrderSide side : {BuySide, SellSide}) {
    connect(targetButtons_[side], &QPushButton::clicked, this, [this, side] {
      if (!IsTargetPad(side)) SelectTargetPad(*this, side, kZone);
    });
    if (!spec_.choosesSide)
      connect(orderButtons_[side], &QPushButton::clicked, this, [this, side] { SubmitOrder(side); });
  }
  if (spec_.choosesSide) {
    connect(orderButtons_[BuySide], &QPushButton::clicked, this, [this] { SubmitOrder(side().value_or(BuySide)); });
    connect(sideBox_, &QComboBox::activated, this, [this] { chooseSide(side()); });
  }
  if (exchangeBox_) connect(exchangeBox_, &QComboBox::activated, this, &COrderTicketView::exchangeChosen);
  if (orderTypeBox_) connect(orderTypeBox_, &QComboBox::activated, this, &COrderTicketView::orderTypeChanged);
}

void COrderTicketView::OnInitialUpdate() {
  if (CChildFrame* frame = GetParentFrame()) {
    frame->setSizable(false);
    frame->setBoxes({.minimise = false, .maximise = false});
  }
  AttachProcessor(true);
  orderTabs();
  if (exchangeBox_) fillExchanges();
  fillOrderTypes();
  OnLanguageChanged();
  ClearPad();
}

// From field to field, then to the buttons; what helps a field comes last.
void COrderTicketView::orderTabs() {
  QWidget* last = nullptr;
  const auto next = [&last](QWidget* widget) {
    if (last) setTabOrder(last, widget);
    last = widget;
  };
  for (auto& [name, field] : fields_) next(field.editor);
  for (QWidget* button : std::initializer_list<QWidget*>{orderButtons_[BuySide], orderButtons_[SellSide], clearButton_})
    next(button);
  for (auto& [name, field] : fields_) next(field.lock);
  next(refreshButton_);
  for (QWidget* target : targetButtons_) next(target);
}

void COrderTicketView::ApplyZoom() {
  for (auto& [name, field] : fields_)
    if (field.kept) field.label->setKept(*field.kept);
  COrderInputView::ApplyZoom();
  if (CChildFrame* frame = GetParentFrame()) frame->fitContent();
}

void COrderTicketView::OnLanguageChanged() {
  COrderInputView::OnLanguageChanged();
  clearButton_->setText(withKey(300004, "ORDERCLEAR"));
  retextOrderButtons();
  if (orderTypeBox_) orderTypeBox_->retext();
  if (symbol_)
    nameLabel_->setText(symbol_->GetName());
  else if (!nameLabel_->text().isEmpty())
    nameLabel_->setText(theApp().GetText(104125));
}

void COrderTicketView::retextOrderButtons() {
  if (!spec_.choosesSide) {
    orderButtons_[BuySide]->setText(withKey(103810, "ORDERBUY"));
    orderButtons_[SellSide]->setText(withKey(103815, "ORDERSELL"));
    return;
  }
  const auto chosen = side();
  orderButtons_[BuySide]->setText(!chosen              ? theApp().GetText(300006)
                                  : *chosen == BuySide ? withKey(103810, "ORDERBUY")
                                                       : withKey(103815, "ORDERSELL"));
}

void COrderTicketView::focusInEvent(QFocusEvent* event) {
  COrderInputView::focusInEvent(event);
  focusAfterEntry();
}

qintptr COrderTicketView::onMessage(platform::Message& message) {
  if (message.id == WM_APP_API_DISCONNECTED) linkLost();
  if (message.id != WM_APP_PAD_FULL) return COrderInputView::onMessage(message);
  if (message.wParam == FocusQuantity)
    focusField(PadField::Quantity, true);
  else
    SubmitOrder(OrderSide(message.wParam));
  return 0;
}

void COrderTicketView::SetTargetPad(OrderSide side) {
  COrderInputView::SetTargetPad(side);
  targetButtons_[side]->setChecked(true);
}

void COrderTicketView::ClearTargetPad(OrderSide side) {
  COrderInputView::ClearTargetPad(side);
  targetButtons_[side]->setChecked(false);
}

std::optional<OrderSide> COrderTicketView::side() const {
  if (sideBox_)
    return sideBox_->currentIndex() > 0 ? std::optional(OrderSide(sideBox_->currentIndex() - 1)) : std::nullopt;
  if (enabled_[BuySide] == enabled_[SellSide]) return std::nullopt;
  return enabled_[BuySide] ? BuySide : SellSide;
}

void COrderTicketView::chooseSide(std::optional<OrderSide> side) {
  if (!sideBox_) {
    if (side && spec_.narrowsToSide) enableSides(*side == BuySide, *side == SellSide);
    return;
  }
  sideBox_->setCurrentIndex(side ? int(*side) + 1 : 0);
  const QColor face = !side ? look::kWindow : *side == BuySide ? look::kBuy : look::kSell;
  QPalette colours = palette();
  colours.setColor(QPalette::Window, face);
  setPalette(colours);
  setAutoFillBackground(true);
  orderButtons_[BuySide]->SetGradientColors(side ? face : look::kButton);
  retextOrderButtons();
  sideChosen(side);
}

void COrderTicketView::enableSides(bool buy, bool sell) {
  enabled_[BuySide] = buy;
  enabled_[SellSide] = sell;
  for (const OrderSide side : {BuySide, SellSide}) orderButtons_[side]->setEnabled(enabled_[side]);
}

bool COrderTicketView::isLocked(PadField field) const {
  const auto found = fields_.find(field);
  return found != fields_.end() && found->second.isLocked();
}

void COrderTicketView::applyLock(PadField name) {
  TicketField& field = fields_.at(name);
  const bool locked = field.isLocked();
  if (locked) field.keep(false);
  if (name == PadField::Price)
    setPriceEditable(!locked && takesPrice());
  else
    field.setEditable(!locked);
}

void COrderTicketView::unlock(PadField field) {
  if (!isLocked(field)) return;
  fields_.at(field).lock->setChecked(false);
  applyLock(field);
}

void COrderTicketView::setKeep(PadField name) {
  TicketField& field = fields_.at(name);
  if (theApp().m_nUserLevel == 2 && !field.isLocked() && field.kept) field.keep(!*field.kept);
}

bool COrderTicketView::takesPrice() const { return !orderTypeBox_ || orderTypeBox_->takesPrice(); }

void COrderTicketView::setPriceEditable(bool editable) {
  fields_.at(PadField::Price).setEditable(editable);
  refreshButton_->setEnabled(editable);
}

void COrderTicketView::ClearPad(bool afterOrder) {
  const auto clears = [&](PadField field) {
    const auto found = fields_.find(field);
    return found != fields_.end() && !found->second.survives(afterOrder);
  };
  if (clears(PadField::Exchange)) selectExchange(kHongKong);
  if (clears(PadField::Symbol)) {
    symbolEdit_->clear();
    forgetSymbol();
  }
  if (clears(PadField::Side)) chooseSide({});
  if (clears(PadField::Price)) priceEdit_->SetValue(0);
  if (clears(PadField::Quantity)) quantityEdit_->SetValue(0);
  if (clears(PadField::OrderType)) {
    fillOrderTypes();
    orderTypeChanged();
  }
  priceEdit_->SetTextColor(look::kInk);
  nominal_ = closing_ = 0;
  if (!spec_.choosesSide) enableSides(true, true);
  resetExtras();
  symbolEdit_->selectAll();
  symbolEdit_->setFocus();
  focusAfterEntry();
}

// Another exchange has been chosen: nothing of the old one is left.
void COrderTicketView::unlockAll() {
  for (auto& [name, field] : fields_) {
    field.keep(false);
    if (name != PadField::Exchange) unlock(name);
  }
  const QString exchange = exchangeText();
  ClearPad();
  selectExchange(exchange);
  fillOrderTypes();
  orderTypeChanged();
}

void COrderTicketView::fillExchanges() {
  exchangeBox_->clear();
  for (const CExchange& exchange : theApp().m_mainStorage.system.GetExchangeMap())
    if (exchange.Zone == kZone && exchange.IsActive && exchange.AllowTrade) exchangeBox_->addItem(exchange.Exchange);
  selectExchange(kHongKong);
}

void COrderTicketView::selectExchange(const QString& exchange) {
  if (!exchangeBox_) return;
  exchangeBox_->setCurrentIndex(exchangeBox_->count() ? std::max(exchangeBox_->findText(exchange), 0) : -1);
  chosenExchange_ = exchangeText();
  exchangeShown();
}

void COrderTicketView::exchangeChosen() {
  const QString chosen = exchangeText();
  if (chosen != chosenExchange_) {
    unlockAll();
  } else {
    ClearPad();
    selectExchange(chosen);
  }
}

QString COrderTicketView::exchangeText() const { return exchangeBox_ ? exchangeBox_->currentText() : kHongKong; }

void COrderTicketView::fillOrderTypes() {
  if (orderTypeBox_) orderTypeBox_->fill(symbol_ ? symbol_->Exchange : exchangeText());
}

void COrderTicketView::orderTypeChanged() {
  if (!orderTypeBox_) return;
  const bool priced = takesPrice();
  if (!priced) priceEdit_->SetValue(0);
  setPriceEditable(priced && !isLocked(PadField::Price));
  orderTypeShown();
}

void COrderTicketView::focusAfterEntry(bool afterMaximum) {
  const OptionValues& options = theApp().m_mainStorage.options.current();
  const QString& choice = afterMaximum ? options.focusMaxBuySell : options.focus;
  const auto free = [this](PadField field) { return !isLocked(field); };
  const auto to = [this](PadField field) { focusField(field, true); };

  if (choice == u"FOCPRICE" && free(PadField::Price)) return to(PadField::Price);
  const bool startsAtSymbol = choice != u"FOCPRICE" && choice != u"FOCQTY";
  if (startsAtSymbol && free(PadField::Symbol)) return to(PadField::Symbol);
  if (startsAtSymbol && free(PadField::Price)) return to(PadField::Price);
  if (free(PadField::Quantity)) return to(PadField::Quantity);
  if (spec_.choosesSide)
    orderButtons_[BuySide]->setFocus();
  else if (const auto only = side())
    orderButtons_[*only]->setFocus();
}

void COrderTicketView::focusField(PadField field, bool select) {
  const auto found = fields_.find(field);
  if (found == fields_.end()) return;
  found->second.editor->setFocus();
  if (auto* text = qobject_cast<QLineEdit*>(found->second.editor); text && select) text->selectAll();
}

void COrderTicketView::setNumber(PadField field, double value) {
  if (field == PadField::Price) priceEdit_->SetValue(value);
  if (field == PadField::Quantity) quantityEdit_->SetValue(value);
}
