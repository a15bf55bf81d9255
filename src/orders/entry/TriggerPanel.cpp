#include "orders/entry/TriggerPanel.h"

#include <QGridLayout>

#include "controls/combo/ListSearch.h"
#include "controls/edit/CFloatEdit.h"
#include "controls/edit/CSymbolEdit.h"
#include "model/InstrumentKey.h"
#include "model/MarketTime.h"
#include "model/ModelHost.h"
#include "model/records/CSymbol.h"
#include "orders/pad/PadControls.h"
#include "platform/Clock.h"
#include "resources/Text.h"
#include "shell/views/FormLayout.h"

namespace {
constexpr int kFieldWidth = 124;
}  // namespace

TriggerPanel::TriggerPanel(Kind kind, FormTexts& texts, QWidget* parent, std::function<QString()> exchange)
    : QWidget(parent),
      price(3, this),
      timeInForce_(new TimeInForceFields(texts, this, std::move(exchange))),
      sendTimeLabel_(new QLabel(this)),
      sendTime_(new QComboBox(this)),
      timeLabel_(new QLabel(this)),
      time_(new TimeEdit(this)),
      targetLabel_(new QLabel(this)),
      target_(new QComboBox(this)),
      otherLabel_(new QLabel(this)),
      otherSymbol_(new CSymbolEdit(this)),
      index_(new QComboBox(this)),
      conditionLabel_(new QLabel(this)),
      condition_(new QComboBox(this)),
      priceLabel_(new QLabel(this)),
      level_(makeGrowingNumber(0, this)),
      inAuction_(pad::makeCheckBox(this)),
      updateBalances_(pad::makeCheckBox(this)) {
  otherSymbol_->setMaxLength(6);
  sendTime_->addItem({});
  makeTexts(texts, kind);
  kind == Full ? layOutUpright(texts) : layOutLying();

  ListSearch::of(*target_).leadNumbersTo({otherSymbol_, level_});
  ListSearch::of(*index_).leadNumbersTo({level_});
  connect(condition_, &QComboBox::activated, this, &TriggerPanel::OnConditionChanged);
  connect(target_, &QComboBox::activated, this, &TriggerPanel::OnTriggerTargetChanged);
  connect(sendTime_, &QComboBox::activated, this, &TriggerPanel::OnSendTimeChanged);
}

void TriggerPanel::makeTexts(FormTexts& texts, Kind kind) {
  texts.caption(sendTimeLabel_, Text::SendTime);
  texts.caption(targetLabel_, Text::TriggerTarget);
  texts.caption(conditionLabel_, kind == Full ? Text::TriggerCondition : Text::Condition);
  texts.caption(timeLabel_, isHongKongTimeHere() ? Text::Time : Text::TimeInHongKong);
  texts.caption(inAuction_, Text::TriggerInAuctionSession);
  texts.caption(updateBalances_, Text::UpdateBalancesOption);
  texts.items(target_, {Text::SameSymbol, Text::OtherSymbol, Text::TriggerOnIndex});
  std::vector<int> indices;
  for (const TriggerIndex& index : kTriggerIndices) indices.push_back(index.name);
  texts.items(index_, indices);
  texts.items(condition_, {kind == Full ? Text::NotApplicable : Text::SendNow, Text::SendIfAtOrAboveLabel,
                           Text::SendIfAtOrBelowLabel});
  texts.add([this] {
    sendTime_->setItemText(0, textOf(Text::SendNow));
    sendTime_->setItemText(1, textOf(Text::TimeToSend));
    otherSymbol_->setAccessibleName(textOf(Text::OtherSymbol));
    showTarget();
  });
}

void TriggerPanel::layOutUpright(FormTexts& texts) {
  auto* rows = new QGridLayout(this);
  rows->setContentsMargins(0, 0, 0, 0);
  rows->setHorizontalSpacing(8);
  rows->setVerticalSpacing(look::kSizes[0].gap);
  int row = 0;
  QWidget* heading = groupHeading(texts, Text::TriggerCondition);
  heading->findChild<QLabel*>()->setFixedHeight(look::kSizes[0].field);  // so that its rows are in line with the pad's
  rows->addWidget(heading, row++, 0, 1, 2);
  const auto add = [&](QLabel* label, QWidget* field) {
    field->setMinimumWidth(kFieldWidth);
    field->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
    if (label) rows->addWidget(label, row, 0);
    rows->addWidget(field, label ? row++ : row - 1, 1);  // without a label: in the cell of the field before it
  };
  add(sendTimeLabel_, sendTime_);
  add(timeLabel_, time_);
  add(targetLabel_, target_);
  add(otherLabel_, otherSymbol_);
  add(nullptr, index_);
  add(conditionLabel_, condition_);
  add(priceLabel_, level_);
  rows->addLayout(price.row(), row - 1, 1);
  add(timeInForce_->label, timeInForce_->choice);
  add(timeInForce_->dateLabel, timeInForce_->date);
  rows->addWidget(inAuction_, row++, 0, 1, 2);
  rows->addWidget(updateBalances_, row++, 0, 1, 2);
  rows->setRowStretch(row, 1);
  rows->setColumnStretch(1, 1);  // the fields share one width, whatever the longest of their entries needs
}

void TriggerPanel::layOutLying() {
  for (QWidget* part : QList<QWidget*>{sendTimeLabel_, sendTime_, targetLabel_, target_, timeLabel_, time_})
    part->hide();
  auto* columns = new QGridLayout(this);
  columns->setContentsMargins(0, 4, 0, 0);
  columns->setHorizontalSpacing(8);
  columns->setVerticalSpacing(look::kSizes[0].gap);
  condition_->setFixedWidth(148);
  timeInForce_->choice->setFixedWidth(96);
  timeInForce_->date->setFixedWidth(104);
  columns->addWidget(conditionLabel_, 0, 0);
  columns->addWidget(condition_, 1, 0);
  columns->addWidget(priceLabel_, 0, 1);
  columns->addLayout(price.row(), 1, 1);
  columns->addWidget(timeInForce_->label, 0, 2);
  columns->addWidget(timeInForce_->choice, 1, 2);
  columns->addWidget(timeInForce_->dateLabel, 0, 3);
  columns->addWidget(timeInForce_->date, 1, 3);
  columns->addWidget(inAuction_, 0, 4);
  columns->addWidget(updateBalances_, 1, 4);
  columns->setColumnStretch(4, 1);
}

QList<QWidget*> TriggerPanel::editors() const {
  return {sendTime_,  time_,          target_, otherSymbol_,         index_,
          condition_, price.edit,     level_,  timeInForce_->choice, timeInForce_->date,
          inAuction_, updateBalances_};
}

QWidget* TriggerPanel::editorOf(PadField field) const {
  if (field == PadField::TriggerSymbol) return otherSymbol_;
  if (field == PadField::TriggerCondition) return condition_;
  if (field == PadField::TimeInForce) return timeInForce_->choice;
  if (field == PadField::Expiry) return timeInForce_->date;
  if (field == PadField::IndexLevel) return level_;
  return field == PadField::TriggerPrice ? price.edit : nullptr;
}

void TriggerPanel::reset() {
  triggerSymbol_ = nullptr;
  hasInstrument_ = false;
  otherSymbol_->clear();
  for (QComboBox* list : {sendTime_, target_, condition_}) list->setCurrentIndex(0);
  condition_->setEnabled(true);
  timeInForce_->reset();
  showTarget();
  showSendTime();
}

void TriggerPanel::forgetInstrument() {
  if (std::exchange(hasInstrument_, false) && target() == TriggerTarget::SameSymbol) price.edit->SetValue(0);
}

void TriggerPanel::showInstrument(const CSymbol& symbol) {
  hasInstrument_ = true;
  if (isMainland(symbol.Exchange)) condition_->setCurrentIndex(0);
  condition_->setEnabled(!isMainland(symbol.Exchange));
  OnConditionChanged();
}

// Only Hong Kong takes orders for a time of day.
void TriggerPanel::FillSendTimeCombo(const QString& exchange) {
  if (exchange != u"HKG")
    sendTime_->removeItem(1);
  else if (sendTime_->count() == 1)
    sendTime_->addItem(textOf(Text::TimeToSend));
  showSendTime();
}

void TriggerPanel::showOrderType(const QString& code, bool takesPrice) {
  if (!takesPrice) timeInForce_->choice->setCurrentIndex(0);
  todayOnly_ = code == u"MO";
  showSendTime();
}

void TriggerPanel::OnConditionChanged() {
  const bool conditional = condition_->currentIndex() > 0, atOnce = sendTime() == SendTime::Now;
  if (!conditional) {
    price.edit->SetValue(0);
    level_->SetValue(0);
    inAuction_->setChecked(false);
  }
  if (!conditional || !atOnce) updateBalances_->setChecked(!atOnce);
  price.setEnabled(conditional);
  level_->setEnabled(conditional);
  inAuction_->setEnabled(conditional);
  updateBalances_->setEnabled(conditional && atOnce);
}

void TriggerPanel::OnTriggerTargetChanged() {
  const bool isOwnPrice = target() == TriggerTarget::SameSymbol;
  // For a share of the mainland the list is closed: the user could not take the condition back.
  if (!isOwnPrice || !condition_->isEnabled())
    condition_->setCurrentIndex(int(isOwnPrice ? TriggerCondition::None : TriggerCondition::AtOrAbove));
  showTarget();
  OnConditionChanged();
}

void TriggerPanel::showTarget() {
  const TriggerTarget chosen = target();
  const bool isIndex = chosen == TriggerTarget::Index;
  otherLabel_->setText(textOf(isIndex ? Text::TriggerOnIndex : Text::Symbol));
  priceLabel_->setText(textOf(isIndex ? Text::TriggerIndex : Text::TriggerPrice));
  otherLabel_->setVisible(chosen != TriggerTarget::SameSymbol);
  otherSymbol_->setVisible(chosen == TriggerTarget::OtherSymbol);
  index_->setVisible(isIndex);
  level_->setVisible(isIndex);
  price.setVisible(!isIndex);
}

void TriggerPanel::OnSendTimeChanged() {
  time_->setTime(platform::hongKongNow().time());
  showSendTime();
}

void TriggerPanel::showSendTime() {
  const bool later = sendTime() == SendTime::AtTime;
  timeLabel_->setVisible(later);
  time_->setVisible(later);
  timeInForce_->allow(!later && !todayOnly_);
  OnConditionChanged();
}

TriggerTarget TriggerPanel::target() const { return TriggerTarget(target_->currentIndex()); }

SendTime TriggerPanel::sendTime() const { return sendTime_->currentIndex() == 1 ? SendTime::AtTime : SendTime::Now; }

QString TriggerPanel::triggerCode() const { return otherSymbol_->text(); }

void TriggerPanel::setTriggerCode(const QString& code) {
  if (code != otherSymbol_->text()) otherSymbol_->setText(code);
}

void TriggerPanel::StepTriggerPrice(bool up, const CSymbol* own, double latestPrice) {
  if (target() != TriggerTarget::OtherSymbol) return price.stepByTick(own, up, latestPrice);
  price.stepByTick(triggerSymbol_, up, triggerSymbol_ ? triggerSymbol_->ClosingPrice : 0);
}

void TriggerPanel::readInto(OrderDraft& order) const {
  timeInForce_->readInto(order);
  order.condition = TriggerCondition(condition_->currentIndex());
  order.target = target();
  order.triggerSymbolText = otherSymbol_->text();
  order.triggerSymbol = triggerSymbol_;
  order.index = QLatin1String(kTriggerIndices[index_->currentIndex()].code);
  order.triggerPrice = price.edit->value();
  order.indexLevel = level_->value();
  order.triggersInAuction = inAuction_->isChecked();
  order.checkOnTriggered = updateBalances_->isChecked();
  order.sendTime = sendTime();
  order.time = time_->time();
}
