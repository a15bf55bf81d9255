#include "orders/pad/PadFocus.h"

#include <QComboBox>
#include <QDateTimeEdit>

#include "model/options/CurrentOptions.h"
#include "orders/pad/BoundKeys.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/OrderSender.h"
#include "orders/pad/SideChoice.h"
#include "platform/UsersTurn.h"
#include "platform/windows/Application.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"

namespace {

// The edit that the field is, or that a list has inside if it can be typed into; else null.
QLineEdit* editIn(QWidget* field) {
  const auto* list = qobject_cast<QComboBox*>(field);
  return list ? list->lineEdit() : qobject_cast<QLineEdit*>(field);
}

// True while an answer of the server is handled, and after the user has confirmed what it says.
bool isAnswer() {
  const auto turn = platform::Turn::now();
  return turn && turn->askedAt.count() > 0;
}

}  // namespace

void PadFocus::orderTabs(const QList<PadField>& way, const QList<QWidget*>& extras) {
  QList<QWidget*> round;
  for (const PadField field : way) round << pad_.editorOf(field);
  round << pad_.sides().buttons() << extras;
  for (const auto& [name, field] : pad_.fields().all())
    if (!round.contains(field.editor)) round << field.editor;
  for (const auto& [name, field] : pad_.fields().all()) round << field.lock;
  round.removeAll(nullptr);
  for (qsizetype i = 1; i < round.size(); ++i) QWidget::setTabOrder(round[i - 1], round[i]);
}

void PadFocus::moveToUnlocked(PadField wanted) {
  const PadField way[] = {wanted, PadField::Price, PadField::Quantity, PadField::Symbol};
  moveToFirst(way);
}

// Moves to the first field that is neither locked nor closed, as the price of a market order is: both lose what is
// typed. If there is none, moves to a closed one: on the order button, the next Enter would place an order. Returns
// false if all are locked.
bool PadFocus::moveToFirst(std::span<const PadField> way) {
  for (const bool alsoClosed : {false, true})
    for (const PadField name : way)
      if (const TicketField* field = pad_.fields().find(name);
          field && !field->isLocked() && (alsoClosed || isOpenNext(*field)))
        return moveTo(name), true;
  return false;
}

void PadFocus::moveTo(PadField field) {
  QWidget* editor = pad_.editorOf(field);
  if (!editor) return;
  give(*editor);
  if (hasKeyboard(*editor)) selectFocusedText();
}

void PadFocus::selectFocusedText() {
  QWidget* field = pad_.focusWidget();
  QLineEdit* edit = editIn(field);
  if (!edit || !hasKeyboard(*field)) return;
  const auto name = pad_.fields().focused();
  const bool isLocked = name && pad_.fields().isLocked(*name);
  isLocked ? edit->deselect() : selectWhole(*edit);
}

bool PadFocus::lacksCode() const {
  const TicketField* code = pad_.fields().find(PadField::Symbol);
  if (!code || code->isLocked()) return false;
  const QLineEdit* text = editIn(code->editor);
  return (text && text->text().isEmpty()) || (pad_.sender().hasInPad() && !code->survives(true));
}

// False for the price of a market order, unless the next order begins with another type.
bool PadFocus::isOpenNext(const TicketField& field) const {
  const TicketField* type = pad_.fields().find(PadField::OrderType);
  return field.isUsable || (type && pad_.sender().hasInPad() && !type->survives(true));
}

void PadFocus::FocusAfterEntry(bool afterMaximum) {
  const QString& choice = afterMaximum ? currentOptions().focusMaxBuySell : currentOptions().focus;
  constexpr PadField kWay[] = {PadField::Symbol, PadField::Price, PadField::Quantity};
  const int first = lacksCode() ? 0 : choice == u"FOCQTY" ? 2 : choice == u"FOCPRICE" ? 1 : 0;
  if (moveToFirst(std::span(kWay).subspan(first))) return;
  if (QWidget* button = pad_.sides().settledButton()) give(*button);
}

// Notes the time of every key, also of hotkeys, before it is handled. A number that is typed in the closed price of a
// market order is for its quantity. The order is shown before it leaves: the number may be the price of the next one,
// for which the keyboard had gone there before the last was refused.
bool PadFocus::takeKey(const QKeyEvent& key) {
  lastKeyAt_ = platform::steadyNow();
  if (!beginsNumber(key) || pad_.fields().focused() != PadField::Price || pad_.takesPrice()) return false;
  pad_.sender().showNextFor(kTypedInClosedPrice);
  if (!pad_.fields().isLocked(PadField::Quantity)) moveTo(PadField::Quantity);
  return false;
}

// Gives the keyboard to a widget of the pad. Not for an answer, if the user has gone on to another field or window.
void PadFocus::give(QWidget& to) {
  const CChildFrame* frame = pad_.GetParentFrame();
  const auto lastInput = std::max(lastKeyAt_, platform::Application::lastInputIn(pad_).value_or(lastKeyAt_));
  const bool hasGoneOn = isAnswer() && !platform::wasAskedForSince(lastInput);
  if (hasGoneOn) return;
  // A pad that is not active gets the keyboard only while it is new, and not yet on screen. One that is hidden with its
  // zone would take the keyboard out of sight.
  const bool isNew = !frame->testAttribute(Qt::WA_WState_Created);
  if (pad_.isOpen() && (frame->isActive() || isNew)) to.setFocus();
}

void PadFocus::refuse(PadField field) {
  QWidget* editor = pad_.editorOf(field);
  if (!editor) return;
  pad_.tell(&PadPart::fieldRefused, field);
  unmarkRefused();
  refused_ = editor;
  look::setInvalid(*editor, true);
  const bool isLeft = isAnswer() && !pad_.GetParentFrame()->isActive();
  platform::isUserActing() && !isLeft ? editor->setFocus() : give(*editor);
  if (auto* edit = qobject_cast<QLineEdit*>(editor)) {
    if (hasKeyboard(*edit)) selectFocusedText();
    connect(edit, &QLineEdit::textChanged, this, &PadFocus::unmarkRefused, Qt::UniqueConnection);
  } else if (auto* list = qobject_cast<QComboBox*>(editor)) {
    connect(list, &QComboBox::currentIndexChanged, this, &PadFocus::unmarkRefused, Qt::UniqueConnection);
  } else if (auto* date = qobject_cast<QDateTimeEdit*>(editor)) {
    connect(date, &QDateTimeEdit::dateChanged, this, &PadFocus::unmarkRefused, Qt::UniqueConnection);
  }
}

void PadFocus::instrumentShown(const CSymbol&) {
  if (refused_ == pad_.editorOf(PadField::Symbol)) unmarkRefused();
}

void PadFocus::unmarkRefused() {
  if (refused_) look::setInvalid(*refused_, false);
  refused_.clear();
}
