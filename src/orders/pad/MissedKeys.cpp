#include "orders/pad/MissedKeys.h"

#include "orders/pad/COrderTicketView.h"
#include "platform/UsersTurn.h"
#include "platform/windows/KeyNames.h"
#include "resources/Text.h"
#include "shell/dialogs/CAlertDlg.h"

// Without the Enter behind a price, the quantity is typed there. One behind a code is seen: what follows makes it an
// unknown one. Space and Escape were meant for the dialog.
void MissedKeys::note(const QKeyEvent& key) {
  if (key.key() == Qt::Key_Space || key.key() == Qt::Key_Escape) return;
  const QWidget* focus = pad_.focusWidget();
  const bool isInPrice = focus == &pad_.price();
  const bool endsPrice = isInPrice && platform::keyCode(key) == platform::keys::Enter;
  if (!endsPrice && !pad_.keys().changesOrder(key)) return;
  if (!missed_) missed_.emplace();
  missed_->at = platform::steadyNow();
  missed_->price |= isInPrice && !endsPrice;
  missed_->more |= !isInPrice && focus != &pad_.quantity();
}

bool MissedKeys::stopOrder() {
  if (!missed_) return false;
  const bool isWhole =
      !missed_->more && isRetyped(PadField::Quantity) && (!missed_->price || isRetyped(PadField::Price));
  missed_.reset();
  if (!isWhole) CAlertDlg::Show(Text::TypedWasLost);
  return !isWhole;
}

bool MissedKeys::isRetyped(PadField number) const {
  const platform::Turn since(platform::Turn::Others, missed_->at);
  return !pad_.fields().at(number).isEditable() || pad_.fields().number(number).isTheUsers();
}

// With a locked code it begins at a number, and the other one may still be missing.
void MissedKeys::nextBegun() {
  if (pad_.fields().focused() == PadField::Symbol) missed_.reset();
}

void MissedKeys::orderHandedIn(const OrderFillRequest&) {
  if (missed_ && platform::questionTime() > missed_->at) missed_.reset();
}
