#include "orders/pad/PadFields.h"

#include <QComboBox>
#include <QWheelEvent>

#include "controls/combo/ListSearch.h"
#include "model/options/CurrentOptions.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/OnceFilled.h"
#include "orders/pad/OrderSender.h"
#include "orders/pad/PadControls.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

constexpr std::pair<PadField, COrderInputView::Keep> kSavedKeeps[] = {
    {PadField::Symbol, COrderInputView::KeepSymbol},     {PadField::Price, COrderInputView::KeepPrice},
    {PadField::Quantity, COrderInputView::KeepQuantity}, {PadField::OrderType, COrderInputView::KeepOrderType},
    {PadField::Side, COrderInputView::KeepSide},         {PadField::AllOrNothing, COrderInputView::KeepAllOrNothing},
    {PadField::Held, COrderInputView::KeepHeld},         {PadField::Session, COrderInputView::KeepSession}};

// Lists without numbers, and the fields that a number typed there is for: see ListSearch::leadNumbersTo.
const std::pair<PadField, QList<PadField>> kNumbersOfLists[] = {
    {PadField::Side, {PadField::Price, PadField::Quantity}},
    {PadField::OrderType, {PadField::StopPrice}},
    {PadField::TriggerCondition, {PadField::TriggerPrice, PadField::IndexLevel}}};

}  // namespace

bool& PadFields::keepFlag(PadField name) {
  for (const auto& [field, place] : kSavedKeeps)
    if (field == name) return pad_.keeps[place];
  return unsavedKeeps_[name];
}

TicketField& PadFields::add(PadField name, QWidget* editor) {
  editor->installEventFilter(this);
  if (auto* number = qobject_cast<CFloatEdit*>(editor)) {
    number->setZone(pad_.zone());
    connect(number, &CFloatEdit::valueChanged, this, [this, name] {
      pad_.ticket().fieldChanged(name);
      pad_.tell(&PadPart::numberChanged, name);
    });
  }
  return fields_[name] = {.editor = editor, .kept = &keepFlag(name)};
}

TicketField& PadFields::add(PadField name, int caption, QWidget* editor) {
  TicketField& field = add(name, editor);
  field.label = pad_.texts.caption(new QLabel(&pad_), caption);
  pad_.texts.add([editor, caption] { editor->setAccessibleName(textOf(caption)); });
  return field;
}

TicketField& PadFields::addNumber(PadField name, int caption, int decimals, Step step) {
  if (step) {
    const SteppedNumber number(decimals, &pad_);
    add(name, caption, number.edit);
    addSteps(name, number, std::move(step));
  } else {
    add(name, caption, makeGrowingNumber(decimals, &pad_));
  }
  at(name).clear = [this, name] { number(name).SetValue(0); };
  return at(name);
}

void PadFields::addSteps(PadField name, const SteppedNumber& number, Step how, bool byWheel) {
  at(name).number = number;
  at(name).step = std::move(how);
  for (const bool up : {false, true})
    connect(up ? number.up : number.down, &QPushButton::clicked, this, [this, name, up] {
      step(name, up);
      at(name).editor->setFocus();
    });
  if (!byWheel) return;
  connect(number.edit, &CFloatEdit::wheelTurned, this, [this, name](int notches) {
    if (currentOptions().noMouseScrollPriceQty) return;
    pad_.sender().beginNext();
    step(name, notches > 0);
  });
}

void PadFields::addLock(PadField name, int tip) {
  addMark(name);
  if (!pad_.description().locks.hasBoxes) return;
  TicketField& field = at(name);
  field.lock = new LockBox(&pad_);
  pad::makeSquare(*field.lock);
  if (tip)
    pad_.texts.tip(field.lock, tip);
  else
    pad_.texts.add([&field] { field.lock->setAccessibleName(field.label->text()); });
  connect(field.lock, &QPushButton::clicked, this, [this, name] { OnLock(name); });
}

void PadFields::addMark(PadField name) {
  TicketField& field = at(name);
  field.takesMark = pad_.description().locks.marks != LockStyle::NoMarks;
  if (field.label) field.label->installEventFilter(this);
}

TicketField* PadFields::find(PadField name) {
  const auto found = fields_.find(name);
  return found == fields_.end() ? nullptr : &found->second;
}

std::optional<PadField> PadFields::focused() const {
  for (const auto& [name, field] : fields_)
    if (field.editor->hasFocus()) return name;
  return {};
}

CFloatEdit& PadFields::number(PadField name) { return dynamic_cast<CFloatEdit&>(*at(name).editor); }

bool PadFields::isLocked(PadField name) { return find(name) && at(name).isLocked(); }

void PadFields::OnLock(PadField name) {
  TicketField& field = at(name);
  if (field.isLocked()) field.keep(false);
  field.showEditable();
  if (field.editor->hasFocus()) pad_.focus().selectFocusedText();  // by a hotkey: the keyboard has stayed in the field
}

void PadFields::unlock(PadField name) {
  if (!isLocked(name)) return;
  at(name).lock->setChecked(false);
  OnLock(name);
}

void PadFields::setNumber(PadField name, double value) {
  CFloatEdit& edit = number(name);
  if (isLocked(name) || edit.isTheUsers()) return;
  edit.SetValue(value);
  if (hasKeyboard(edit)) edit.selectAll();  // the next digit replaces the number
}

void PadFields::proposeQuantity(double value, OrderSide side) {
  number(PadField::Quantity).propose(value);
  pad_.tell(&PadPart::quantityProposed, side);
}

void PadFields::step(PadField name, bool up) {
  const TicketField& field = at(name);
  if (!field.step || !field.isEditable()) return;
  // Until the answer to the code or a price key has come, neither the number nor the size of a step is known.
  const Awaited awaited = pad_.draft(pad_.side().value_or(BuySide)).awaits;
  if (awaited.symbol || (name == PadField::Price && awaited.price)) return pad_.find<OnceFilled>()->addStep(name, up);
  if (field.number && field.number->edit->isTheUsers()) return;  // the user has typed a number since the step
  field.step(up);
  if (field.number) field.number->edit->setTyped();
}

// A code that is kept keeps its exchange: on another one, it would name another instrument.
void PadFields::clear(bool afterOrder, bool keepsExchange) {
  const TicketField* symbol = find(PadField::Symbol);
  keepsExchange |= symbol && symbol->survives(afterOrder);
  for (auto& [name, field] : fields_)
    if (field.clear && !field.survives(afterOrder) && !(keepsExchange && name == PadField::Exchange)) field.clear();
}

void PadFields::UnlockAll() {
  for (auto& [name, field] : fields_) {
    field.keep(false);
    unlock(name);
  }
  clearAllButExchange();
}

void PadFields::clearAllButExchange() {
  pad_.emptyFields(false, true);
  pad_.focus().moveTo(PadField::Symbol);
  pad_.focus().FocusAfterEntry();
}

void PadFields::setResting(bool resting) {
  for (auto& [name, field] : fields_) {
    field.isResting = resting;
    field.showEditable();
  }
}

void PadFields::showMarks() {
  for (auto& [name, field] : fields_) field.keep(*field.kept);
}

// Keeps the wheel from lists: they would take the focus, and change. The pad gets it instead.
void PadFields::opened() {
  for (QComboBox* list : pad_.findChildren<QComboBox*>()) {
    list->setFocusPolicy(Qt::StrongFocus);
    list->installEventFilter(this);
  }
  for (const auto& [list, numbers] : kNumbersOfLists) {
    QList<QLineEdit*> edits;
    for (const PadField number : numbers) edits << qobject_cast<QLineEdit*>(pad_.editorOf(number));
    if (auto* box = qobject_cast<QComboBox*>(pad_.editorOf(list))) ListSearch::of(*box).leadNumbersTo(edits);
  }
}

void PadFields::turnWheel(QWheelEvent& wheel) {
  const auto name = focused();
  if (!name || !at(*name).step) return wheel.ignore();
  const TicketField& field = at(*name);
  const QWidget* under = pad_.childAt(wheel.position().toPoint());
  const bool isItsButton = field.number && (under == field.number->up || under == field.number->down);
  if (under && pad::isControl(*under) && !isItsButton) return wheel.ignore();
  static_cast<QObject*>(field.editor)->event(&wheel);
}

bool PadFields::isMarking(const QEvent& event) const {
  const bool isClick = event.type() == QEvent::MouseButtonPress && pad_.description().locks.marks == LockStyle::ByClick;
  return (isClick || event.type() == QEvent::MouseButtonDblClick) && userLevel() == 2;
}

bool PadFields::eventFilter(QObject* watched, QEvent* event) {
  if (event->type() == QEvent::Wheel && qobject_cast<QComboBox*>(watched)) {
    event->ignore();
    return true;
  }
  const bool isLeaving = pad::isLeaving(*event) && pad_.isOpen();
  if (!isLeaving && !isMarking(*event)) return false;
  for (auto& [name, field] : fields_) {
    if (isLeaving) {
      if (watched == field.editor) pad_.tell(&PadPart::fieldLeft, name);
    } else if (field.takesMark && !field.isLocked() && watched == (field.label ? field.label : field.editor)) {
      field.keep(!*field.kept);
    }
  }
  return false;
}
