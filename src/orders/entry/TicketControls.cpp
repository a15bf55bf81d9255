// The controls that all order pads have, and what each of them sets off. The pads lay them out.
#include <QComboBox>
#include <QWheelEvent>

#include "controls/button/CLinkButton.h"
#include "controls/edit/CFloatEdit.h"
#include "controls/edit/CSymbolEdit.h"
#include "orders/entry/COrderTicketView.h"
#include "orders/entry/OrderButton.h"
#include "orders/entry/OrderTypeBox.h"
#include "orders/entry/PadParts.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/windows/COrderWindowRegistry.h"

using namespace Qt::StringLiterals;

COrderTicketView::COrderTicketView(const PadSpec& description)
    : spec_(description), ticket_(description.band), price_(3, this), quantity_(0, this) {
  captionButtons = {.zoom = true, .help = true};
  captionIcon = 357;
  setFocusPolicy(Qt::ClickFocus);
  texts.title(this, spec_.title);
  makeFields();
  makeButtons();
}

TicketField& COrderTicketView::addField(PadField field, int caption, int lockTip, QWidget* editor, bool& kept) {
  TicketField& made = fields_[field];
  made = {.editor = editor, .label = new PadLabel(this), .lock = new LockBox(this), .kept = &kept};
  pad::makeSquare(*made.lock);
  texts.caption(made.label, caption);
  texts.tip(made.lock, lockTip);
  texts.add([editor, caption] { editor->setAccessibleName(theApp().GetText(caption)); });
  connect(made.lock, &QPushButton::clicked, this, [this, field] { OnLock(field); });
  connect(made.label, &PadLabel::doubleClicked, this, [this, field] { OnLabelDoubleClick(field); });
  return made;
}

void COrderTicketView::makeFields() {
  if (spec_.hasExchanges) {
    exchangeBox_ = new QComboBox(this);
    addField(PadField::Exchange, Text::Exchange, Text::LockExchangeTip, exchangeBox_, keepsExchange_);
    connect(exchangeBox_, &QComboBox::activated, this, &COrderTicketView::OnExchangeChanged);
  }

  symbolEdit_ = new CSymbolEdit(this);
  symbolEdit_->setMaxLength(spec_.symbolLength);
  symbolEdit_->setFixedWidth(pad::kCodeWidth);
  addField(PadField::Symbol, Text::Symbol, Text::LockSymbolTip, symbolEdit_, keeps_[KeepSymbol]);
  nameLabel_ = new pad::NameLabel(this);
  currencyLabel_ = new QLabel(this);
  pad::styleValue(*currencyLabel_);

  if (spec_.choosesSide) {
    sideBox_ = new QComboBox(this);
    sideBox_->addItems({QString(), u"B"_s, u"S"_s});
    addField(PadField::Side, Text::Side, Text::LockBuySellTip, sideBox_, keeps_[KeepSide]);
    connect(sideBox_, &QComboBox::activated, this, &COrderTicketView::OnBuySellChanged);
  }

  addField(PadField::Price, Text::Price, Text::LockPriceTip, price_.edit, keeps_[KeepPrice]).number = &price_;
  addField(PadField::Quantity, Text::Quantity, Text::LockQuantityTip, quantity_.edit, keeps_[KeepQuantity]).number =
      &quantity_;
  connectSteps(price_, [this](bool up) { StepPrice(up); });
  connectSteps(quantity_, [this](bool up) { StepQuantity(up); });
  connect(price_.edit, &CFloatEdit::valueChanged, this, [this] { ticket_.fieldChanged(PadField::Price); });
  connect(quantity_.edit, &CFloatEdit::valueChanged, this, [this] { ticket_.fieldChanged(PadField::Quantity); });
  for (QWidget* edit : QList<QWidget*>{symbolEdit_, price_.edit, quantity_.edit}) edit->installEventFilter(this);

  if (!spec_.orderTypes.isEmpty()) {
    orderTypeBox_ = new OrderTypeBox(spec_.orderTypes, this);
    addField(PadField::OrderType, Text::OrderType, Text::LockOrderTypeTip, orderTypeBox_, keeps_[KeepOrderType]);
    connect(orderTypeBox_, &QComboBox::activated, this, &COrderTicketView::OnOrderTypeChanged);
  }
}

void COrderTicketView::makeButtons() {
  for (const OrderSide side : {BuySide, SellSide}) {
    if (!spec_.takesOrders) break;
    const bool isBuy = side == BuySide;
    targetButtons_[side] = new CLinkButton(isBuy ? u"B"_s : u"S"_s, isBuy ? look::kBuy : look::kSell, this);
    pad::makeSquare(*targetButtons_[side]);
    connect(targetButtons_[side], &QPushButton::clicked, this, [this, side] {
      if (!IsTargetPad(side)) SelectTargetPad(*this, side, Zone::HongKong);
    });
  }

  refreshButton_ = new CButtonToolTip(look::Icon::Refresh, this);
  pad::makeSquare(*refreshButton_);
  texts.tip(refreshButton_, Text::RefreshTip);
  connect(refreshButton_, &QPushButton::clicked, this, &COrderTicketView::OnRefreshPrice);

  if (spec_.choosesSide) {
    orderButtons_[BuySide] = orderButtons_[SellSide] = makeOrderButton({});
  } else {
    for (const OrderSide side : {BuySide, SellSide}) orderButtons_[side] = makeOrderButton(side);
  }

  clearButton_ = new CButtonToolTip(this);
  pad::makeLarge(*clearButton_, false);
  connect(clearButton_, &QPushButton::clicked, this, [this] { ClearPad(); });
}

OrderButton* COrderTicketView::makeOrderButton(std::optional<OrderSide> fixedSide) {
  auto* button = new OrderButton(this);
  pad::makeLarge(*button, true);
  if (fixedSide) button->SetGradientColors(pad::colourOf(*fixedSide));
  connect(button, &QPushButton::pressed, this, [this] { justPlaced_.reset(); });
  connect(button, &QPushButton::clicked, this,
          [this, fixedSide] { SubmitOrder(fixedSide.value_or(side().value_or(BuySide))); });
  connect(button, &OrderButton::doubleClicked, this, &COrderTicketView::OnOrderButtonDoubleClick);
  return button;
}

void COrderTicketView::connectSteps(const SteppedNumber& number, std::function<void(bool)> step, bool byWheel) {
  steps_.push_back({number.edit, step});
  for (const bool up : {false, true})
    connect(up ? number.up : number.down, &QPushButton::clicked, this, [step, up, edit = number.edit] {
      step(up);
      edit->setFocus();
    });
  if (!byWheel) return;
  connect(number.edit, &CFloatEdit::wheelTurned, this, [step](int notches) {
    if (!theApp().m_mainStorage.options.current().noMouseScrollPriceQty) step(notches > 0);
  });
}

const COrderTicketView::Steps* COrderTicketView::focusedSteps() const {
  const auto found = std::ranges::find_if(steps_, [](const Steps& steps) { return steps.edit->hasFocus(); });
  return found == steps_.end() ? nullptr : &*found;
}

// Lists would take the wheel, and the focus with it.
void COrderTicketView::keepWheelFromLists() {
  for (QComboBox* list : findChildren<QComboBox*>()) {
    list->setFocusPolicy(Qt::StrongFocus);
    list->installEventFilter(this);
  }
}

// The wheel is the focused number's, wherever in the pad the mouse rests.
void COrderTicketView::wheelEvent(QWheelEvent* event) {
  if (const Steps* focused = focusedSteps())
    static_cast<QObject*>(focused->edit)->event(event);
  else
    event->ignore();
}

bool COrderTicketView::eventFilter(QObject* watched, QEvent* event) {
  if (event->type() == QEvent::Wheel && qobject_cast<QComboBox*>(watched)) {
    wheelEvent(static_cast<QWheelEvent*>(event));
    return true;
  }
  if (pad::isLeaving(*event) && isOpen()) {
    if (watched == symbolEdit_) OnEnKillfocusEditSymbol();
    if (watched == price_.edit) OnEnKillfocusEditPrice();
    if (watched == quantity_.edit) OnEnKillfocusEditQty();
  }
  return COrderInputView::eventFilter(watched, event);
}

void COrderTicketView::orderTabs(const QList<QWidget*>& fields, const QList<QWidget*>& extras) {
  QList<QWidget*> round;
  for (const auto& [name, field] : fields_) round << field.editor;
  round << fields << orderButtons_[BuySide];
  if (!spec_.choosesSide) round << orderButtons_[SellSide];
  round << clearButton_ << extras;
  for (const auto& [name, field] : fields_) round << field.lock;
  round << refreshButton_ << targetButtons_[BuySide] << targetButtons_[SellSide];
  round.removeAll(nullptr);
  for (qsizetype i = 1; i < round.size(); ++i) setTabOrder(round[i - 1], round[i]);
}

QString COrderTicketView::withKey(const QString& caption, const char* action) const {
  const QString key =
      theApp().m_mainStorage.options.GetActionKeyText(Zone::HongKong, QLatin1String(action), spec_.bracketsKeys);
  return key.isEmpty() ? caption : caption + u"\r\n"_s + key;
}
