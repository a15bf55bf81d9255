#include "quotes/greymarket/MartOrderBox.h"

#include <QGridLayout>
#include <QLabel>

#include "controls/button/CColorButton.h"
#include "controls/button/LockBox.h"
#include "controls/edit/CFloatEdit.h"
#include "controls/edit/StepField.h"
#include "controls/text/ColourControls.h"
#include "model/LotMath.h"
#include "platform/windows/KeyNames.h"
#include "quotes/panels/QuoteColours.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/FormLayout.h"

MartOrderBox::MartOrderBox(FormTexts& texts, std::function<const CSymbol*()> symbol) : grid_(padGrid(*this)) {
  QPalette colours = palette();
  colours.setColor(QPalette::Window, quoted::kRose);
  setPalette(colours);
  setAutoFillBackground(true);

  const auto byTick = [symbol](double price, bool up) { return steppedPrice(symbol(), price, up); };
  const auto byLot = [symbol](double quantity, bool up) {
    return symbol() ? (up ? lotUp : lotDown)(quantity, symbol()->LotSize) : quantity;
  };
  addField(texts, price_, Text::Price, Text::LockPriceTip, new StepField(3, byTick, 84));
  addField(texts, quantity_, Text::Quantity, Text::LockQuantityTip, new StepField(0, byLot, 84));
  quantity_.number->setPointAddsZeros();
  grid_->addLayout(buildButtons(texts), grid_->rowCount(), 0, 1, 3);
  grid_->setColumnStretch(1, 1);
}

void MartOrderBox::addField(FormTexts& texts, Field& field, int labelId, int lockTipId, StepField* number) {
  field = {.label = texts.caption(new QLabel, labelId), .number = number, .lock = new LockBox};
  field.label->installEventFilter(this);
  field.lock->setFixedSize(look::kDialogField, look::kDialogField);
  field.lock->setFocusPolicy(Qt::NoFocus);  // Enter and Tab go from the price straight to the quantity
  texts.tip(field.lock, lockTipId);
  texts.add([&field] { field.number->setAccessibleCaption(field.label->text()); });
  connect(field.lock, &QAbstractButton::toggled, this, [&field](bool isLocked) {
    field.number->setEditable(!isLocked);
    if (isLocked) keep(field, false);
  });
  const int row = grid_->rowCount();
  grid_->addWidget(field.label, row, 0);
  grid_->addWidget(field.number, row, 1);
  grid_->addWidget(field.lock, row, 2);
}

QLayout* MartOrderBox::buildButtons(FormTexts& texts) {
  constexpr int height = 40;
  auto* row = new QHBoxLayout;
  for (const OrderSide side : {BuySide, SellSide}) {
    CColorButton* button = sides_[side].button = new CColorButton;
    texts.add([this, side] { showCaption(side); });
    button->SetGradientColors(side == BuySide ? look::kBuy : look::kSell);
    ApplyLargeBoldFont(*button);
    button->setFixedHeight(height);
    connect(button, &QPushButton::clicked, this, [this, side] { submit(side); });
    row->addWidget(button, 1);
  }
  auto* clearing = texts.caption(new CButtonToolTip, Text::ClearButton);
  clearing->setAutoDefault(true);
  clearing->setFixedSize(56, height);
  connect(clearing, &QPushButton::clicked, this, &MartOrderBox::clear);
  row->addSpacing(4);
  row->addWidget(clearing);
  return row;
}

void MartOrderBox::showCaption(OrderSide side) {
  const QString word = textOf(side == BuySide ? Text::Buy : Text::Sell);
  const auto& [button, isSending] = sides_[side];
  button->setText(isSending ? word + QStringLiteral("\r\n") + textOf(Text::SendingOrder) : word);
}

void MartOrderBox::showSending(OrderSide side, bool isSending) {
  if (std::exchange(sides_[side].isSending, isSending) != isSending) showCaption(side);
}

void MartOrderBox::submit(OrderSide side) {
  if (std::exchange(isSubmitting_, true)) return;
  emit submitted(side);
  isSubmitting_ = false;
}

QList<const QWidget*> MartOrderBox::mainFields() const { return {price_.number, quantity_.number}; }
double MartOrderBox::price() const { return price_.number->value(); }
double MartOrderBox::quantity() const { return quantity_.number->value(); }
void MartOrderBox::refusePrice() { price_.number->refuse(); }
void MartOrderBox::refuseQuantity() { quantity_.number->refuse(); }

void MartOrderBox::enter(const Field& field, double value) {
  if (field.lock->isChecked()) return;
  field.number->setValue(value);
  field.number->select();
}

void MartOrderBox::clear() {
  for (const Field* field : {&price_, &quantity_})
    if (!field->lock->isChecked() && !field->isKept) field->number->setValue(0);
}

void MartOrderBox::keep(Field& field, bool isKept) {
  field.isKept = isKept;
  QFont font = field.label->font();
  font.setBold(isKept);
  field.label->setFont(font);
}

bool MartOrderBox::eventFilter(QObject* watched, QEvent* event) {
  if (event->type() != QEvent::MouseButtonDblClick || theApp().m_nUserLevel != 2) return false;
  Field& field = watched == price_.label ? price_ : quantity_;
  if (!field.lock->isChecked()) keep(field, !field.isKept);
  return true;
}

bool MartOrderBox::takeKey(const QKeyEvent& key) {
  using namespace platform;
  switch (keyCode(key)) {
    case keys::Enter:
      return qobject_cast<QLineEdit*>(focusWidget()) && focusNextChild();
    case keys::Slash:
    case keys::NumDivide:
      return focusPreviousChild();
    default:
      return false;
  }
}
