#include "orders/trader/PadUser.h"

#include "orders/entry/Conditions.h"
#include "orders/pad/SideChoice.h"

using namespace Qt::StringLiterals;

QString inDigits(double number) { return QString::number(number, 'g', 10); }

void PadUser::lookAtPad() {
  auto* frame = dynamic_cast<CChildFrame*>(app.mainFrame().desktop().activeFrame());
  pad.emplace(dynamic_cast<COrderTicketView&>(*frame->GetActiveView()));
}

void PadUser::goTo(QWidget& field, int key) {
  if (field.hasFocus()) return selectAll(field);
  const int way = dice.below(3);
  if (way == 0) {
    for (int tabs = 0; tabs < 15 && !field.hasFocus(); ++tabs) press(Qt::Key_Tab, u"\t"_s);
  } else if (way == 1 && key) {
    press(key);
  }
  if (field.hasFocus()) return;
  click(field);
  for (int tabs = 0; tabs < 40 && !field.hasFocus(); ++tabs) press(Qt::Key_Tab, u"\t"_s);  // it is out of sight
  selectAll(field);
}

// When they see that it isn't.
void PadUser::selectAll(const QWidget& field) {
  const auto* edit = qobject_cast<const QLineEdit*>(&field);
  if (edit && !edit->text().isEmpty() && !edit->hasSelectedText()) press(Qt::Key_A, {}, Qt::ControlModifier);
}

void PadUser::typeInto(PadField field, double number, int key) {
  goTo(*pad->view.editorOf(field), key);
  type(inDigits(number));
}

void PadUser::choose(QComboBox& list, int entry) {
  click(list);
  const int steps = entry - list.currentIndex();
  for (int i = 0; i < std::abs(steps); ++i) press(steps > 0 ? Qt::Key_Down : Qt::Key_Up);
  press(Qt::Key_Return, u"\r"_s);
  note(u"has chosen "_s + list.currentText());
  if (list.currentIndex() != entry) throw Interrupted();  // an answer has filled the list anew under their hand
}

void PadUser::chooseExchange(const Wish& wanted) {
  using enum PadField;
  auto* list = qobject_cast<QComboBox*>(pad->view.editorOf(Exchange));
  if (list && list->currentText() != wanted.exchange) choose(*list, list->findText(wanted.exchange));
}

void PadUser::chooseSide(const Wish& wanted) {
  using enum PadField;
  if (auto* list = qobject_cast<QComboBox*>(pad->view.editorOf(Side))) {
    if (!list->currentText().startsWith(QChar(wanted.side))) choose(*list, list->findText(QChar(wanted.side)));
  } else if (!pad->view.sides().offers(wanted.orderSide())) {
    press(Qt::Key_F7);
    lookAtPad();
  }
}

void PadUser::typeCode(const Wish& wanted) {
  goTo(pad->code());
  QString code = wanted.code;
  while (wanted.exchange == u"HKG" && dice.chance(80) && code.startsWith(u'0')) code.remove(0, 1);
  type(code);
}

void PadUser::typeQuantity(const Wish& wanted) {
  using enum PadField;
  const auto amount = wanted.more.find("CashOrderQty");
  typeInto(Quantity, amount == wanted.more.end() ? wanted.quantity : amount->second.toDouble(), Qt::Key_F12);
}

bool PadUser::takeType(const QString& code) {
  using enum PadField;
  auto* list = qobject_cast<QComboBox*>(pad->view.editorOf(OrderType));
  const int type = list ? list->findText(code) : -1;
  if (type >= 0) choose(*list, type);
  return type >= 0;
}

void PadUser::wantMore(Wish& wanted, const Instrument& share) {
  using enum PadField;
  const auto away = [&](int ticks) {
    const auto price = toPrice(wanted.price);
    return inDigits(toDouble(wanted.side == 'B' ? share.ticks->up(price, ticks) : share.ticks->down(price, ticks)));
  };
  if (has(GreyBroker)) {
    const auto& brokers = pad->field(GreyBroker);
    wanted.more["GMBrk"] = brokers.itemData(dice.below(brokers.count())).toString();
  }
  if (has(BuySpread)) wanted.more[wanted.side == 'B' ? "SellSpread" : "BuySpread"] = inDigits(1 + dice.below(9));
  if (has(OcoPrice)) {
    wanted.more["OCOTrigPx"] = away(3 + dice.below(9));
    wanted.more["OCOPx"] = has(TriggerPrice) ? away(15 + dice.below(9)) : wanted.more["OCOTrigPx"];
  }
  if (has(Held) && dice.chance(8)) wanted.more["IsHeld"] = u"Y"_s;
  if (pad->view.find<Conditions>() && wanted.exchange == u"HKG" && dice.chance(15)) {
    wanted.more["TriggerCondition"] = wanted.side == 'B' ? u"1"_s : u"2"_s;
    wanted.more["TriggerPx"] = away(dice.below(9));
  }
  if (has(StopPrice) && dice.chance(15)) {
    wanted.type = u"SLO"_s;
    wanted.more["TriggerPx"] = away(-dice.below(5));
  }
  if (kind() == WindowKind::OrderFractionalShareInputGlobalBuy)
    wanted.more["CashOrderQty"] = inDigits(std::exchange(wanted.quantity, 0) * 10.25);
  if (kind() == WindowKind::OrderFractionalShareInputGlobalSell) wanted.quantity += 0.125;
}

void PadUser::openConditions() {
  auto* conditions = pad->view.find<Conditions>();
  if (conditions->panel->isHidden()) click(*conditions->button);
}

void PadUser::enterMore(const Wish& wanted) {
  using enum PadField;
  for (const auto& [name, value] : wanted.more) {
    if (name == "GMBrk") {
      auto& brokers = pad->field(GreyBroker);
      if (brokers.currentData() != value) choose(brokers, brokers.findData(value));
    } else if (name == "IsHeld") {
      auto& held = pad->field<QAbstractButton>(Held);
      if (!held.isChecked()) click(held);
    } else if (name == "TriggerCondition") {
      openConditions();
      choose(pad->field(TriggerCondition), value.toInt());
    } else if (name == "TriggerPx" && wanted.type == u"SLO") {
      takeType(wanted.type);
      typeInto(StopPrice, value.toDouble());
    } else if (name == "TriggerPx") {
      typeInto(TriggerPrice, value.toDouble());
    } else if (name == "BuySpread" || name == "SellSpread") {
      typeInto(name == "BuySpread" ? BuySpread : SellSpread, value.toDouble());
    } else if (name == "OCOTrigPx") {
      typeInto(has(TriggerPrice) ? TriggerPrice : OcoPrice, value.toDouble());
    } else if (name == "OCOPx" && has(TriggerPrice)) {
      typeInto(OcoPrice, value.toDouble());
    }
  }
}
