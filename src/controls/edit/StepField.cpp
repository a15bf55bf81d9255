#include "controls/edit/StepField.h"

#include <QHBoxLayout>

#include "controls/edit/CFloatEdit.h"
#include "controls/edit/StepKeys.h"
#include "model/LotMath.h"
#include "model/options/CurrentOptions.h"
#include "model/storages/CMainStorage.h"
#include "platform/windows/KeyNames.h"

StepField::StepField(int decimals, Step step, int width)
    : step_(std::move(step)), parts_(decimals, this), edit_(parts_.edit) {
  edit_->setMinimumWidth(width);
  edit_->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
  edit_->setFixedHeight(look::kDialogField);
  setFocusProxy(edit_);

  QHBoxLayout* row = parts_.row();
  row->setContentsMargins({});
  row->setStretchFactor(edit_, 1);
  setLayout(row);
  for (const bool up : {false, true}) {
    StepButton* button = up ? parts_.up : parts_.down;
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
  if (!step_) return;
  connect(edit_, &CFloatEdit::wheelTurned, this, [this](int notches) {
    if (!currentOptions().noMouseScrollPriceQty) this->step(notches > 0);
  });
}

double StepField::value() const { return edit_->value(); }
void StepField::setValue(double value) { edit_->SetValue(value); }

bool StepField::isEditable() const { return isEnabled() && !edit_->isReadOnly(); }

void StepField::setEditable(bool editable) {
  edit_->setReadOnly(!editable);
  edit_->setFocusPolicy(editable ? Qt::StrongFocus : Qt::ClickFocus);
  for (StepButton* button : {parts_.down, parts_.up}) button->setEnabled(editable);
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
  edit_->stepTo(step_(edit_->value(), up));
  edit_->selectAll();
}

void StepField::setZone(Zone zone) {
  zone_ = zone;
  edit_->setZone(zone);
}

void StepField::setAccessibleCaption(const QString& caption) { edit_->setAccessibleName(caption); }

bool StepField::takeKey(const QKeyEvent& key) {
  if (!MakeKeystrokeName(key, true).isEmpty()) return false;  // with Ctrl, Alt or Shift it may be a hotkey
  if (step_ && stepOf(key)) {
    if (isHotkeyAbove(key)) return false;
    if (const auto up = meantStep(key, zone_)) step(*up);
    return true;  // also when it makes no step: the edit would take the minus for a sign
  }
  if (platform::keyCode(key) != platform::keys::NumPoint || !pointAddsZeros_ || !isEditable()) return false;
  edit_->SetValue(timesPowerOfTen(edit_->value(), 3));
  edit_->end(false);
  return true;
}

bool StepField::repeatsKey(const QKeyEvent& key) const { return stepOf(key).has_value(); }

// True when a window around the field handles the key itself: "Price Up" must not change a quantity.
bool StepField::isHotkeyAbove(const QKeyEvent& key) const {
  for (const QWidget* above = parentWidget(); above; above = above->isWindow() ? nullptr : above->parentWidget())
    if (const auto* taker = dynamic_cast<const KeyTaker*>(above); taker && taker->wantsKey(key)) return true;
  return false;
}
