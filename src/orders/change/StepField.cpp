#include "orders/change/StepField.h"

#include <QHBoxLayout>

#include "controls/button/StepButton.h"
#include "controls/edit/CFloatEdit.h"
#include "model/records/CSymbol.h"
#include "orders/entry/BoundKeys.h"
#include "orders/entry/PadParts.h"
#include "orders/ticket/LotMath.h"
#include "platform/windows/KeyNames.h"
#include "shell/app/CHalvexClientApp.h"

StepField::StepField(int decimals, Step step, int width)
    : step_(std::move(step)),
      edit_(new CFloatEdit(this)),
      buttons_{new StepButton(false, this), new StepButton(true, this)} {
  pad::styleNumber(*edit_, decimals);
  edit_->setMinimumWidth(width);
  edit_->setMaximumWidth(QWIDGETSIZE_MAX);
  edit_->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
  edit_->setFixedHeight(look::kDialogField);
  edit_->SetValue(0);
  setFocusProxy(edit_);

  auto* row = new QHBoxLayout(this);
  row->setContentsMargins(0, 0, 0, 0);
  row->setSpacing(1);
  row->addWidget(buttons_[false]);
  row->addWidget(edit_, 1);
  row->addWidget(buttons_[true]);
  for (const bool up : {false, true}) {
    StepButton* button = buttons_[up];
    button->setFixedSize(look::kDialogField, look::kDialogField);
    QSizePolicy room = button->sizePolicy();
    room.setRetainSizeWhenHidden(true);
    button->setSizePolicy(room);
    button->setVisible(bool(step_));
    connect(button, &QPushButton::clicked, this, [this, up] {
      edit_->setFocus();
      this->step(up);
    });
  }

  connect(edit_, &CFloatEdit::valueChanged, this, [this] {
    look::setInvalid(*edit_, false);
    emit valueChanged();
  });
  if (step_ && !theApp().m_mainStorage.options.current().noMouseScrollPriceQty)
    connect(edit_, &CFloatEdit::wheelTurned, this, [this](int notches) { this->step(notches > 0); });
}

double StepField::value() const { return edit_->value(); }
void StepField::setValue(double value) { edit_->SetValue(value); }

bool StepField::isEditable() const { return isEnabled() && !edit_->isReadOnly(); }

void StepField::setEditable(bool editable) {
  edit_->setReadOnly(!editable);
  edit_->setFocusPolicy(editable ? Qt::StrongFocus : Qt::ClickFocus);
  for (StepButton* button : buttons_) button->setEnabled(editable);
}

void StepField::select() {
  edit_->setFocus();
  edit_->selectAll();
}

void StepField::refuse() {
  look::setInvalid(*edit_, isEditable());
  select();
}

void StepField::step(bool up) {
  if (!step_ || !isEditable()) return;
  edit_->SetValue(step_(edit_->value(), up));
  edit_->selectAll();
}

void StepField::setAccessibleCaption(const QString& caption) { edit_->setAccessibleName(caption); }

bool StepField::takeKey(const QKeyEvent& key) {
  using namespace platform;
  if (!isAlone(key)) return false;  // with Ctrl, Alt or Shift it may be a hotkey
  switch (keyCode(key)) {
    case keys::Up:
    case keys::NumPlus:
    case keys::Down:
    case keys::NumMinus:
      if (!step_) return false;
      step(keyCode(key) == keys::Up || keyCode(key) == keys::NumPlus);
      return true;
    case keys::NumPoint:
      if (!pointAddsZeros_ || !isEditable()) return false;
      edit_->SetValue(timesPowerOfTen(edit_->value(), 3));
      edit_->end(false);
      return true;
    default:
      return false;
  }
}

double steppedPrice(const CSymbol* symbol, double price, bool up) {
  if (!symbol) return price;
  const double next = up ? symbol->TickUp(price, 1) : symbol->TickDown(price, 1);
  return next > 0 ? next : price;
}
