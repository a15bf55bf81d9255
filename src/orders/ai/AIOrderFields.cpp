#include "orders/ai/AIOrderFields.h"

#include <QGridLayout>

#include "controls/button/CLinkButton.h"
#include "model/records/RecordText.h"
#include "orders/pad/PadControls.h"
#include "orders/ticket/OrderTypes.h"
#include "platform/windows/FieldChanges.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/FormLayout.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int kNameWidth = 150;
constexpr int kBrokerCondition = 4;  // its place in ConditionControl; the form has no field for it

AIOrderFields::Instrument makeInstrument(QWidget* form) {
  auto* code = new CSymbolEdit(form);
  code->setMaxLength(6);  // six digits for the mainland: cut to five, the code would be one of Hong Kong
  code->setFixedWidth(pad::kCodeWidth);
  return {code, new pad::NameLabel(form)};
}

std::array<StepButton*, 2> makeSteps(QWidget* form, FormTexts& texts, int tip) {
  const std::array steps{new StepButton(false, form), new StepButton(true, form)};
  for (StepButton* step : steps) {
    pad::makeSquare(*step);
    texts.add([step, tip] { step->setToolTip(textOf(tip)); });
  }
  return steps;
}

QHBoxLayout* sideBySide(const std::array<StepButton*, 2>& steps) {
  auto* row = new QHBoxLayout;
  row->setSpacing(1);
  for (StepButton* step : steps) row->addWidget(step);
  return row;
}

QGridLayout* makeGroup(FormTexts& texts, int heading, int columns) {
  auto* grid = new QGridLayout;
  grid->setSpacing(look::kSizes[0].gap);
  grid->addWidget(groupHeading(texts, heading), 0, 0, 1, columns);
  return grid;
}

}  // namespace

AIOrderFields::AIOrderFields(QWidget& form, FormTexts& texts)
    : trigger(makeInstrument(&form)),
      action(makeInstrument(&form)),
      bid(makeGrowingNumber(3, &form)),
      ask(makeGrowingNumber(3, &form)),
      stepAll(makeSteps(&form, texts, Text::MoveAllPrices)),
      stepTrigger(makeSteps(&form, texts, Text::MoveTriggerPrices)),
      sideBox(new QComboBox(&form)),
      price(3, &form),
      quantity(0, &form),
      orderType(new QComboBox(&form)),
      runNow(texts.caption(pad::makeCheckBox(&form), Text::RunNow)),
      confirm(texts.caption(new CButtonToolTip(&form), Text::ConfirmButton)),
      clear(new CButtonToolTip(&form)),
      target(new CLinkButton(u"B"_s, look::kBuy, &form)),
      notice(new QLabel(&form)),
      form_(form),
      texts_(texts),
      conditions_{{{Text::Queued, 0, &AIOrderRecord::BidQueueIncQty, &AIOrderRecord::AskQueueIncQty, false},
                   {Text::Filled, 0, &AIOrderRecord::BidFilledQty, &AIOrderRecord::AskFilledQty, false},
                   {Text::Ratio, 2, &AIOrderRecord::BidQueueRatio, &AIOrderRecord::AskQueueRatio, true},
                   {Text::AIOrderQty, 0, &AIOrderRecord::BidQueueQty, &AIOrderRecord::AskQueueQty, true}}} {
  action.name->setMinimumWidth(kNameWidth);
  sideBox->addItems({QString(), u"B"_s, u"S"_s});
  pad::makeSquare(*target);
  texts.tip(target, Text::TakesCopiedOrders);
  pad::makeLarge(*confirm, true);
  pad::makeLarge(*clear, false);
  notice->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
  notice->setFixedHeight(look::kSizes[0].field);

  auto* groups = new QHBoxLayout(&form);
  groups->setContentsMargins(8, 8, 8, 8);
  groups->setSpacing(16);
  groups->addLayout(layOutTrigger());
  groups->addLayout(layOutAction());
  orderTabs();
}

QLabel* AIOrderFields::label(int caption, QWidget* field) {
  auto* made = texts_.caption(new QLabel(&form_), caption);
  look::setTextColour(*made, look::kInkSoft);
  texts_.add([field, caption] { field->setAccessibleName(textOf(caption)); });
  return made;
}

QGridLayout* AIOrderFields::layOutTrigger() {
  enum { Labels, Bids, Asks, Steps, Columns };
  QGridLayout* grid = makeGroup(texts_, Text::Trigger, Columns);
  int row = 1;
  grid->addWidget(label(Text::Symbol, trigger.code), row, Labels);
  grid->addWidget(trigger.code, row, Bids, Qt::AlignLeft);
  grid->addWidget(trigger.name, ++row, Bids, 1, Columns - Bids);
  grid->addWidget(label(Text::BidCapitals, bid), ++row, Bids, Qt::AlignRight);
  grid->addWidget(label(Text::AskCapitals, ask), row, Asks, Qt::AlignRight);
  grid->addLayout(sideBySide(stepAll), ++row, Labels, Qt::AlignRight);
  grid->addWidget(bid, row, Bids);
  grid->addWidget(ask, row, Asks);
  grid->addLayout(sideBySide(stepTrigger), row, Steps);
  for (Condition& condition : conditions_) {
    const auto addNumber = [&](int column, int side) {
      CFloatEdit* edit = makeGrowingNumber(condition.decimals, &form_);
      texts_.add([edit, side, caption = condition.caption] {
        edit->setAccessibleName(textOf(caption) + u' ' + textOf(side));
      });
      grid->addWidget(edit, row, column);
      return edit;
    };
    condition.isUsed = texts_.caption(pad::makeCheckBox(&form_), condition.caption);
    grid->addWidget(condition.isUsed, ++row, Labels);
    condition.bid = addNumber(Bids, Text::BidCapitals);
    if (condition.hasAskField) condition.ask = addNumber(Asks, Text::AskCapitals);
  }
  grid->addWidget(notice, ++row, Labels, 1, Columns);
  grid->setRowStretch(++row, 1);
  return grid;
}

QGridLayout* AIOrderFields::layOutAction() {
  QGridLayout* grid = makeGroup(texts_, Text::Action, 2);
  int row = 1;
  auto* code = new QHBoxLayout;
  code->addWidget(action.code);
  code->addWidget(target);
  code->addStretch(1);
  grid->addWidget(label(Text::Symbol, action.code), row, 0);
  texts_.add([this] { action.code->setAccessibleName(textOf(Text::Action) + u' ' + textOf(Text::Symbol)); });
  grid->addLayout(code, row, 1);
  grid->addWidget(action.name, ++row, 1);
  grid->addWidget(label(Text::Side, sideBox), ++row, 0);
  grid->addWidget(sideBox, row, 1);
  grid->addWidget(label(Text::Price, price.edit), ++row, 0);
  grid->addLayout(price.row(), row, 1);
  grid->addWidget(label(Text::Quantity, quantity.edit), ++row, 0);
  grid->addLayout(quantity.row(), row, 1);
  grid->addWidget(label(Text::Type, orderType), ++row, 0);
  grid->addWidget(orderType, row, 1);
  grid->addWidget(runNow, ++row, 1);
  auto* buttons = new QHBoxLayout;
  buttons->setSpacing(8);
  buttons->addWidget(confirm, 2);
  buttons->addWidget(clear, 1);
  grid->addLayout(buttons, ++row, 0, 1, 2);
  grid->setRowStretch(++row, 1);
  return grid;
}

void AIOrderFields::orderTabs() {
  QList<QWidget*> round{trigger.code, bid, ask};
  for (const Condition& condition : conditions_) round << condition.isUsed << condition.bid << condition.ask;
  round << action.code << sideBox << price.edit << quantity.edit << orderType << runNow << confirm << clear << target;
  round.removeAll(nullptr);
  for (qsizetype i = 1; i < round.size(); ++i) QWidget::setTabOrder(round[i - 1], round[i]);
}

AIOrderRecord AIOrderFields::read() const {
  AIOrderRecord order;
  order.Exchange = order.ActionExchange = u"HKG"_s;
  order.Symbol = trigger.code->text().trimmed();
  order.BidPx = bid->value();
  order.AskPx = ask->value();
  for (const Condition& condition : conditions_) {
    order.ConditionControl += flagText({condition.isUsed->isChecked()});
    if (!condition.isUsed->isChecked()) continue;
    order.*condition.bidValue = condition.bid->value();
    order.*condition.askValue = condition.ask ? condition.ask->value() : copied_.*condition.askValue;
  }
  const bool watchesBrokers = flagAt(copied_.ConditionControl, kBrokerCondition);
  order.ConditionControl += flagText({watchesBrokers});
  if (watchesBrokers) {
    order.BidQueueBrokerID = copied_.BidQueueBrokerID;
    order.AskQueueBrokerID = copied_.AskQueueBrokerID;
  }
  order.ActionSymbol = action.code->text().trimmed();
  order.ActionSide = sideBox->currentText();
  order.ActionPx = price.edit->value();
  order.ActionQty = quantity.edit->value();
  order.ActionOrdType = orderType->currentData().toString();
  order.Status = runNow->isChecked() ? u"1"_s : u"0"_s;
  order.StatusFlag = flagText({runNow->isChecked(), false, false});
  return order;
}

void AIOrderFields::write(const AIOrderRecord& order) {
  copied_ = order;
  trigger.code->setText(order.Symbol);
  bid->SetValue(order.BidPx);
  ask->SetValue(order.AskPx);
  int position = 0;
  for (const Condition& condition : conditions_) {
    condition.isUsed->setChecked(flagAt(order.ConditionControl, position++));
    condition.bid->SetValue(order.*condition.bidValue);
    if (condition.ask) condition.ask->SetValue(order.*condition.askValue);
  }
  action.code->setText(order.ActionSymbol);
  setSide(order.ActionSide == u"B" ? BuySide : SellSide);
  price.edit->SetValue(order.ActionPx);
  quantity.edit->SetValue(order.ActionQty);
  FillOrderTypes();
  orderType->setCurrentIndex(std::max(0, orderType->findData(order.ActionOrdType)));
  runNow->setChecked(flagAt(order.StatusFlag, 0));
}

std::optional<OrderSide> AIOrderFields::side() const {
  if (sideBox->currentText().isEmpty()) return {};
  return sideBox->currentText() == u"B" ? BuySide : SellSide;
}

void AIOrderFields::setSide(OrderSide side) { sideBox->setCurrentText(side == BuySide ? u"B"_s : u"S"_s); }

void AIOrderFields::FillOrderTypes() {
  platform::refill(*orderType, [this] {
    for (const auto& [code, shown] : {std::pair(u"LL"_s, u"EL"_s), std::pair(u"SL"_s, u"SL"_s)}) {
      const COrderType* type = theModel().system.GetOrderType(code, u"HKG"_s);
      if (type && type->Active) orderType->addItem(orderTypeName(shown), shown);
    }
  });
}

bool AIOrderFields::isQuantity(const QWidget* edit) const {
  return edit == quantity.edit || (edit && std::ranges::any_of(conditions_, [edit](const Condition& condition) {
                                     return condition.decimals == 0 && (edit == condition.bid || edit == condition.ask);
                                   }));
}
