#include "orders/entry/TriggerPanel.h"

#include <QGridLayout>

#include "controls/button/StepButton.h"
#include "controls/edit/CFloatEdit.h"
#include "controls/edit/CSymbolEdit.h"
#include "look/Look.h"
#include "model/records/CSymbol.h"
#include "orders/entry/PadParts.h"
#include "platform/Clock.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/FormLayout.h"

namespace {

constexpr const char* kIndices[] = {"HSI", "HSCEI", "HSTECH"};

void refill(QComboBox& list, std::initializer_list<int> texts) {
  const int chosen = std::max(list.currentIndex(), 0);
  list.clear();
  for (const int text : texts) list.addItem(theApp().GetText(text));
  list.setCurrentIndex(chosen < list.count() ? chosen : 0);
}

}  // namespace

TriggerPanel::TriggerPanel(Kind kind, FormTexts& texts, QWidget* parent)
    : QWidget(parent),
      timeInForce(new TimeInForceFields(texts, this)),
      kind_(kind),
      sendTimeLabel_(new QLabel(this)),
      sendTime_(new QComboBox(this)),
      targetLabel_(new QLabel(this)),
      target_(new QComboBox(this)),
      otherLabel_(new QLabel(this)),
      otherSymbol_(new CSymbolEdit(this)),
      index_(new QComboBox(this)),
      conditionLabel_(new QLabel(this)),
      condition_(new QComboBox(this)),
      priceLabel_(new QLabel(this)),
      down_(new StepButton(false, this)),
      price_(new CFloatEdit(this)),
      level_(new CFloatEdit(this)),
      up_(new StepButton(true, this)),
      timeLabel_(new QLabel(this)),
      time_(new QTimeEdit(this)),
      inAuction_(new QCheckBox(this)),
      updateBalances_(new QCheckBox(this)) {
  otherSymbol_->setMaxLength(6);
  pad::styleNumber(*price_, 3, kind == Full ? 96 : 80);
  pad::styleNumber(*level_, 0, 132);
  pad::makeSquare(*up_);
  pad::makeSquare(*down_);
  time_->setDisplayFormat(QStringLiteral("HH:mm:ss"));
  makeTexts(texts);
  kind == Full ? layOutUpright(texts) : layOutLying();

  connect(condition_, &QComboBox::activated, this, [this] { showCondition(); });
  connect(target_, &QComboBox::activated, this, [this] {
    if (target() != TriggerTarget::SameSymbol) condition_->setCurrentIndex(int(TriggerCondition::AtOrAbove));
    showTarget();
    showCondition();
  });
  connect(sendTime_, &QComboBox::activated, this, [this] { showSendTime(); });
  connect(otherSymbol_, &QLineEdit::editingFinished, this, [this] {
    if (!otherSymbol_->text().isEmpty()) emit triggerSymbolEntered(otherSymbol_->text());
  });
  connect(up_, &QPushButton::clicked, this, [this] { emit stepped(true); });
  connect(down_, &QPushButton::clicked, this, [this] { emit stepped(false); });
  connect(price_, &CFloatEdit::wheelTurned, this, [this](int notches) {
    if (notches) emit stepped(notches > 0);
  });
}

void TriggerPanel::makeTexts(FormTexts& texts) {
  texts.caption(sendTimeLabel_, 106530);
  texts.caption(targetLabel_, 106502);
  texts.caption(conditionLabel_, kind_ == Full ? 104211 : 105417);
  texts.caption(timeLabel_, 106533);
  texts.caption(inAuction_, 104212);
  texts.caption(updateBalances_, 104229);
  texts.items(target_, {106503, 106504, 106505});
  texts.items(index_, {105386, 106500, 106501});
  texts.items(condition_, {kind_ == Full ? 104223 : 104224, 104218, 104221});
  texts.add([this] {
    showExchange(exchange_);
    showTarget();
  });
}

void TriggerPanel::layOutUpright(FormTexts& texts) {
  auto* rows = new QGridLayout(this);
  rows->setContentsMargins(0, 0, 0, 0);
  rows->setVerticalSpacing(look::kSizes[0].gap);
  int row = 0;
  rows->addWidget(groupHeading(texts, 104211), row++, 0, 1, 2);
  const auto add = [&](QLabel* label, QWidget* field) {
    rows->addWidget(label, row, 0);
    rows->addWidget(field, row++, 1);
  };
  add(sendTimeLabel_, sendTime_);
  add(timeLabel_, time_);
  add(targetLabel_, target_);
  rows->addWidget(otherLabel_, row, 0);
  rows->addWidget(otherSymbol_, row, 1);
  rows->addWidget(index_, row++, 1);
  add(conditionLabel_, condition_);
  rows->addWidget(priceLabel_, row, 0);
  rows->addLayout(priceRow(), row++, 1);
  add(timeInForce->label, timeInForce->choice);
  add(timeInForce->dateLabel, timeInForce->date);
  rows->addWidget(inAuction_, row++, 0, 1, 2);
  rows->addWidget(updateBalances_, row++, 0, 1, 2);
  rows->setRowStretch(row, 1);
}

void TriggerPanel::layOutLying() {
  for (QWidget* part :
       std::initializer_list<QWidget*>{sendTimeLabel_, sendTime_, targetLabel_, target_, timeLabel_, time_})
    part->hide();
  auto* columns = new QGridLayout(this);
  columns->setContentsMargins(0, 0, 0, 0);
  columns->addWidget(conditionLabel_, 0, 0);
  columns->addWidget(condition_, 1, 0);
  columns->addWidget(priceLabel_, 0, 1);
  columns->addLayout(priceRow(), 1, 1);
  columns->addWidget(timeInForce->label, 0, 2);
  columns->addWidget(timeInForce->choice, 1, 2);
  columns->addWidget(timeInForce->dateLabel, 0, 3);
  columns->addWidget(timeInForce->date, 1, 3);
  columns->addWidget(inAuction_, 0, 4);
  columns->addWidget(updateBalances_, 1, 4);
  columns->setColumnStretch(5, 1);
}

QHBoxLayout* TriggerPanel::priceRow() {
  auto* row = new QHBoxLayout;
  row->setSpacing(1);
  for (QWidget* part : std::initializer_list<QWidget*>{down_, price_, level_, up_}) row->addWidget(part);
  return row;
}

void TriggerPanel::reset() {
  triggerSymbol_ = nullptr;
  otherSymbol_->clear();
  sendTime_->setCurrentIndex(0);
  target_->setCurrentIndex(0);
  condition_->setCurrentIndex(0);
  condition_->setEnabled(true);
  timeInForce->reset();
  showTarget();
  showCondition();
  showSendTime();
}

void TriggerPanel::showInstrument(const CSymbol& symbol) {
  condition_->setCurrentIndex(0);
  condition_->setEnabled(symbol.Exchange != u"SSE" && symbol.Exchange != u"SZSE");
  target_->setCurrentIndex(0);
  showTarget();
  showCondition();
}

void TriggerPanel::showExchange(const QString& exchange) {
  exchange_ = exchange;
  if (exchange == u"HKG")
    refill(*sendTime_, {104224, 106531});
  else
    refill(*sendTime_, {104224});
  showSendTime();
}

void TriggerPanel::showOrderType(const QString& code, bool takesPrice) {
  if (!takesPrice) timeInForce->choice->setCurrentIndex(0);
  todayOnly_ = code == u"MO";
  timeInForce->allow(!todayOnly_ && sendTime() == SendTime::Now);
}

void TriggerPanel::showCondition() {
  const bool conditional = condition_->currentIndex() > 0;
  if (!conditional) {
    price_->SetValue(0);
    level_->SetValue(0);
    inAuction_->setChecked(false);
    if (sendTime() == SendTime::Now) updateBalances_->setChecked(false);
  }
  for (QWidget* part : {static_cast<QWidget*>(price_), static_cast<QWidget*>(level_), static_cast<QWidget*>(up_),
                        static_cast<QWidget*>(down_), static_cast<QWidget*>(inAuction_)})
    part->setEnabled(conditional);
  updateBalances_->setEnabled(conditional && sendTime() == SendTime::Now);
}

void TriggerPanel::showTarget() {
  const TriggerTarget chosen = target();
  const bool isIndex = chosen == TriggerTarget::Index;
  otherLabel_->setText(theApp().GetText(isIndex ? 106505 : 104123));
  priceLabel_->setText(theApp().GetText(isIndex ? 106506 : 104207));
  otherLabel_->setVisible(chosen != TriggerTarget::SameSymbol);
  otherSymbol_->setVisible(chosen == TriggerTarget::OtherSymbol);
  index_->setVisible(isIndex);
  level_->setVisible(isIndex);
  price_->setVisible(!isIndex);
  up_->setVisible(!isIndex);
  down_->setVisible(!isIndex);
}

void TriggerPanel::showSendTime() {
  const bool later = sendTime() == SendTime::AtTime;
  timeLabel_->setVisible(later);
  time_->setVisible(later);
  if (later) {
    time_->setTime(platform::wallNow().time());
    updateBalances_->setChecked(true);
  }
  timeInForce->allow(!later && !todayOnly_);
  showCondition();
}

TriggerTarget TriggerPanel::target() const { return TriggerTarget(std::max(target_->currentIndex(), 0)); }

SendTime TriggerPanel::sendTime() const { return sendTime_->currentIndex() == 1 ? SendTime::AtTime : SendTime::Now; }

void TriggerPanel::focus(PadField field, bool select) {
  QWidget* to = field == PadField::TriggerSymbol      ? static_cast<QWidget*>(otherSymbol_)
                : field == PadField::TriggerCondition ? static_cast<QWidget*>(condition_)
                                                      : price_;
  to->setFocus();
  if (auto* text = qobject_cast<QLineEdit*>(to); text && select) text->selectAll();
}

void TriggerPanel::setTriggerSymbol(const QString& code, const CSymbol* symbol) {
  otherSymbol_->setText(code);
  triggerSymbol_ = symbol;
}

void TriggerPanel::setTriggerPrice(double price) { price_->SetValue(price); }

bool TriggerPanel::isPriceFocused() const { return price_->hasFocus(); }

void TriggerPanel::stepPrice(bool up, const CSymbol* own) {
  const CSymbol* symbol = target() == TriggerTarget::OtherSymbol ? triggerSymbol_ : own;
  if (symbol && price_->isEnabled()) {
    const double price = up ? symbol->TickUp(price_->value(), 1) : symbol->TickDown(price_->value(), 1);
    if (price > 0) price_->SetValue(price);
  }
  price_->setFocus();
  price_->selectAll();
}

void TriggerPanel::readInto(OrderDraft& order) const {
  timeInForce->readInto(order);
  order.condition = TriggerCondition(std::max(condition_->currentIndex(), 0));
  order.target = target();
  order.triggerSymbolText = otherSymbol_->text();
  order.triggerSymbol = triggerSymbol_;
  order.index = QLatin1String(kIndices[std::clamp(index_->currentIndex(), 0, 2)]);
  order.triggerPrice = price_->value();
  order.indexLevel = level_->value();
  order.triggersInAuction = inAuction_->isChecked();
  order.checkOnTriggered = updateBalances_->isChecked();
  order.sendTime = sendTime();
  order.time = time_->time();
}
