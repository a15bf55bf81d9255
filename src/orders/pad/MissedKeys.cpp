#include "orders/pad/MissedKeys.h"

#include <algorithm>
#include <array>

#include "orders/pad/COrderTicketView.h"
#include "orders/pad/OrderSender.h"
#include "platform/UsersTurn.h"
#include "platform/windows/Application.h"
#include "platform/windows/FieldChanges.h"
#include "platform/windows/KeyNames.h"
#include "platform/windows/LostFigures.h"
#include "resources/Text.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CInformationDlg.h"

namespace {

constexpr std::chrono::seconds kOneWord(1);   // from letter to letter, at the most
constexpr std::chrono::seconds kOneLook(10);  // a figure that was lost earlier was for something else
constexpr std::chrono::seconds kOneOrder(5);  // from the end of a field to the next one's first key, at the most

}  // namespace

// Without the Enter behind a price, the quantity is typed there. One behind a code is seen: what follows makes it an
// unknown one. Space and Escape were meant for the dialog.
bool MissedKeys::note(const QKeyEvent& key) {
  if (key.key() == Qt::Key_Space || key.key() == Qt::Key_Escape) return false;
  const QWidget* focus = pad_.focusWidget();
  const bool isInPrice = focus == &pad_.price();
  const bool isEnter = platform::keyCode(key) == platform::keys::Enter;
  const bool endsPrice = isInPrice && isEnter;
  const auto now = platform::steadyNow();
  const bool goesOn = isEnter || key.key() == Qt::Key_Tab || pad_.keys().wants(key);
  if (goesOn) wentOnAt_ = now;
  // A whole order: whoever looks up finds the pad as empty as after one that was placed.
  if ((missed_ || holdsNewOrder()) && pad_.keys().placesOrder(key)) {
    CInformationDlg::EndAside(textOf(Text::OrderWasLost));  // one note is enough, however many orders there are
    CInformationDlg::TellAside(Text::Alert, textOf(Text::OrderWasLost), look::Icon::Warning);
  }
  if (!endsPrice && !pad_.keys().changesOrder(key)) return false;
  if (!missed_) {
    missed_.emplace();
    if (platform::isUntouchedSince(pad_, orderedAt_)) missed_->first.emplace();
  }
  missed_->at = now;
  if (const QString action = pad_.keys().actionOnOrder(key); !action.isEmpty()) {
    missed_->actions.insert(action);
    return true;
  }
  missed_->isTyped = true;
  missed_->price |= isInPrice && !endsPrice;
  if (!goesOn && now - std::exchange(wentOnAt_, {}) < kOneOrder) ++missed_->fieldsLeft;
  if (!goesOn && missed_->fieldsLeft == 0 && missed_->first) *missed_->first += key.text();
  missed_->more |= isInPrice ? missed_->fieldsLeft > 1 : focus != &pad_.quantity() || missed_->fieldsLeft > 0;
  return true;
}

// Filled in since the last one left, and nothing would ask about it.
bool MissedKeys::holdsNewOrder() const {
  const bool isFilled = !pad_.typedInstrument().code.isEmpty() && !platform::isUntouchedSince(pad_, sentAt_);
  return isFilled && !options().confirmPlace && !pad_.sender().isBusy();
}

void MissedKeys::noteLostDigit(bool isArrow) { isArrow ? void(letterAt_ = platform::steadyNow()) : noteLetter(); }

void MissedKeys::noteLetter() {
  const auto now = platform::steadyNow();
  if (now - std::exchange(letterAt_, now) < kOneWord) noteAstray();
}

void MissedKeys::noteAstray() {
  if (!missed_) missed_.emplace();
  missed_->at = platform::steadyNow();
  missed_->more = true;
}

void MissedKeys::actionRepeated(const QString& word) {
  if (missed_) missed_->actions.remove(word);
}

// Who has noticed that it was lost has typed it again since, or gone on to another order.
bool MissedKeys::isFigureMissing() {
  const platform::LostFigure& lost = platform::lastLostFigure();
  // What was lost right before a code may have been the code: then that is the quantity.
  const auto since = std::max({noticedUntil_, begunAt_ - kOneOrder, platform::steadyNow() - kOneLook});
  const auto standsIn = [&](PadField number) {  // more than that one may have been lost
    return pad_.fields().at(number).isEditable() && isRetyped(number, lost.at) &&
           lost.text.contains(
               QString::number(pad_.fields().number(number).value(), 'f', QLocale::FloatingPointShortest));
  };
  const QString code = QString::number(pad_.typedInstrument().code.toInt());
  // The first figure may have led to the code, and stands there.
  const bool isCodeTyped =
      begunAt_ > lost.at && code != u"0" && (lost.text.contains(code) || code.startsWith(lost.text));
  if (lost.at <= since || isCodeTyped || standsIn(PadField::Price) || standsIn(PadField::Quantity)) return false;
  platform::forgetLostFigure();
  return true;
}

// Then it was the number that the last order lacked, and no code.
bool MissedKeys::isFirstRetyped() const {
  return std::ranges::any_of(std::array{PadField::Price, PadField::Quantity}, [this](PadField number) {
    return isRetyped(number, missed_->at) && pad_.fields().number(number).value() == missed_->first->toDouble();
  });
}

bool MissedKeys::stopOrder() {
  orderedAt_ = platform::steadyNow();
  // What a click would have changed is seen in the confirmation.
  const bool isClickMissing =
      !options().confirmPlace && platform::Application::hasJustMissedClick(*pad_.GetParentFrame());
  if (isFigureMissing() || isClickMissing) noteAstray();
  if (!mayCodeBeNumber()) toldAt_.reset();
  if (!missed_) return false;
  const bool isAfterOrder = missed_->first && !missed_->first->isEmpty(),
             isFirstThere = isAfterOrder && isFirstRetyped();
  const bool hasMore = missed_->more || !missed_->actions.isEmpty() || isFirstThere != isAfterOrder;
  const bool areNumbersThere = (!missed_->isTyped || isRetyped(PadField::Quantity, missed_->at)) &&
                               (!missed_->price || isRetyped(PadField::Price, missed_->at));
  const bool isWhole = !hasMore && (isFirstThere || areNumbersThere);
  missed_.reset();
  if (isWhole) return false;
  if (hasMore) pad_.focus().moveToUnlocked(PadField::Symbol);  // they may type it anew
  CAlertDlg::Show(Text::TypedWasLost);
  toldAt_ = platform::steadyNow();
  return true;
}

// They may have taken "Symbol" for the field that was missing.
bool MissedKeys::mayCodeBeNumber() const {
  return toldAt_ && begunAt_ > *toldAt_ && !isRetyped(PadField::Quantity, *toldAt_);
}

bool MissedKeys::isRetyped(PadField number, std::chrono::milliseconds then) const {
  const platform::Turn since(platform::Turn::Others, then);
  return !pad_.fields().at(number).isEditable() || pad_.fields().number(number).isTheUsers();
}

// With a locked code it begins at a number, and the other one, or another code, may still be missing.
void MissedKeys::nextBegun() {
  if (pad_.fields().focused() != PadField::Symbol || pad_.fields().isLocked(PadField::Symbol)) return;
  missed_.reset();
  begunAt_ = platform::steadyNow();
}

void MissedKeys::orderSent(const QString&) {
  sentAt_ = platform::steadyNow();
  toldAt_.reset();
}

void MissedKeys::orderHandedIn(const OrderFillRequest&) {
  toldAt_.reset();
  begunAt_ = noticedUntil_ = platform::questionTime();
  if (missed_ && begunAt_ > missed_->at) missed_.reset();
}
