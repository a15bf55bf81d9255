#include "quotes/alerts/AlertForm.h"

#include <QApplication>
#include <QComboBox>
#include <QGridLayout>
#include <QLabel>
#include <QRegularExpressionValidator>

#include "controls/combo/ListSearch.h"
#include "controls/edit/CFloatEdit.h"
#include "controls/edit/CSymbolEdit.h"
#include "controls/edit/Capitals.h"
#include "controls/edit/DateEdits.h"
#include "controls/edit/StepField.h"
#include "controls/text/LinkedText.h"
#include "core/Deployment.h"
#include "model/MarketTime.h"
#include "model/Meanings.h"
#include "model/requests/PadRequests.h"
#include "model/requests/Requests.h"
#include "platform/windows/TypingKey.h"
#include "platform/windows/WordFields.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/MessageText.h"
#include "shell/dialogs/TickLine.h"
#include "shell/frame/WebPages.h"
#include "shell/views/FormLayout.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int kLongestAlertDays = 60;
constexpr int kChangeDecimals = 2;
constexpr double kLeastPrice = 0.00001, kLeastChange = 0.01;

QLabel* valueLabel() {
  auto* label = new QLabel;
  label->setTextFormat(Qt::PlainText);
  label->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);
  label->setMinimumHeight(look::kSizes[0].field);
  look::setTextColour(*label, look::kInk);
  return label;
}

}  // namespace

AlertForm::AlertForm(Zone zone, FormTexts& texts)
    : zone_(zone),
      exchange_(new QComboBox),
      code_(new CSymbolEdit),
      name_(valueLabel()),
      type_(new QComboBox),
      condition_(new QComboBox),
      price_(new StepField(
          zone.priceDecimals(), [this](double p, bool up) { return steppedPrice(symbol_, p, up); }, 70)),
      change_(new StepField(kChangeDecimals, {}, 70)),
      session_(new QComboBox),
      lastDay_(new DateEdit),
      status_(valueLabel()),
      triggered_(valueLabel()),
      acknowledged_(valueLabel()),
      comment_(new QLineEdit),
      byEmail_(new TickLine({})),
      byApp_(new TickLine({})) {
  if (zone.isHongKong())
    code_->setValidator(new QRegularExpressionValidator(QRegularExpression(u"[0-9]*"_s), code_));
  else
    code_->setValidator(new Capitals(code_));
  for (const StepField* number : {price_, change_}) {  // as high as the other fields
    number->edit().setFixedHeight(look::kSizes[0].field);
    for (auto* step : number->findChildren<QAbstractButton*>())
      step->setFixedSize(look::kSizes[0].field, look::kSizes[0].field);
  }
  platform::takeWords(*comment_);
  texts.items(type_, {Text::AlertPrice, Text::PrevClosingPricePercent});
  texts.items(condition_, {Text::AlertIfAtOrAbove, Text::AlertIfAtOrBelow});
  arrange(texts);
  texts.add([this] {
    fillExchanges();
    fillSessions(exchange_->currentText());
    showName();
    status_->setText(statusText_ ? textOf(statusText_) : QString());
    byEmail_->setCaption(textOf(Text::NotifyByEmail));
    byApp_->setCaption(textOf(Text::NotifyByApp));
    lastDay_->setToolTip(meaningOf(Text::EffectiveDate));
  });

  connect(exchange_, &QComboBox::activated, this, &AlertForm::OnExchangeChanged);
  connect(type_, &QComboBox::activated, this, &AlertForm::OnTypeChanged);
  connect(code_, &QLineEdit::editingFinished, this, &AlertForm::OnSymbolKillFocus);
  connect(price_, &StepField::valueChanged, this, [this] { awaitsPrice_ = false; });
  for (QComboBox* list : {type_, condition_}) ListSearch::of(*list).leadNumbersTo({&price_->edit(), &change_->edit()});
  ClearForm(false);
}

void AlertForm::arrange(FormTexts& texts) {
  const std::pair<int, QWidget*> rows[] = {{Text::Exchange, exchange_},
                                           {Text::Symbol, code_},
                                           {Text::SymbolName, name_},
                                           {Text::Type, type_},
                                           {Text::TriggerCondition, condition_},
                                           {Text::Price, price_},
                                           {Text::PriceChangePercent, change_},
                                           {Text::TriggerSession, session_},
                                           {Text::EffectiveDate, lastDay_},
                                           {Text::AlertStatus, status_},
                                           {Text::TriggeredTime, triggered_},
                                           {Text::AcknowledgedTime, acknowledged_},
                                           {Text::Comment, comment_}};
  QGridLayout* grid = padGrid(*this);
  grid->setContentsMargins({});
  grid->setHorizontalSpacing(8);
  grid->setColumnStretch(1, 1);
  for (const auto& [textId, field] : rows) {
    const int row = grid->rowCount();
    QLabel* label = texts.caption(new QLabel, textId);
    grid->addWidget(label, row, 0);
    grid->addWidget(field, row, 1);
    if (field == session_ && zone_.isGlobal()) label->hide(), field->hide();
  }
  grid->addWidget(byEmail_, grid->rowCount(), 0, 1, 2);
  grid->addWidget(byApp_, grid->rowCount(), 0, 1, 2);

  const QUrl appStore = Deployment::current().page(u"priceAlertApp"_s);
  if (appStore.isEmpty()) return;
  auto* link = new LinkedText;
  link->setWordWrap(true);
  link->setIndent(19);  // under the caption of the check box
  texts.add([link] { link->setText(u"<a href='#'>%1</a>"_s.arg(textOf(Text::PushRegistrationHint).toHtmlEscaped())); });
  connect(link, &QLabel::linkActivated, this, [appStore] { openPage(appStore); });
  grid->addWidget(link, grid->rowCount(), 0, 1, 2);
}

void AlertForm::fillExchanges() {
  const QString chosen = exchange_->count() ? exchange_->currentText() : zone_.mainExchange();
  exchange_->clear();
  for (const CExchange& exchange : theModel().system.GetExchangeMap()) {
    const bool isOffered = zone_.isHongKong() || exchange.Exchange == zone_.mainExchange();
    if (isOffered && exchange.Zone == zone_ && exchange.IsActive && exchange.AllowTrade)
      exchange_->addItem(exchange.Exchange);
  }
  chooseExchange(chosen);
}

void AlertForm::chooseExchange(const QString& exchange) {
  exchange_->setCurrentIndex(std::max(0, exchange_->findText(exchange)));
  code_->setMaxLength(exchange_->currentText() == u"HKG" ? 5 : 6);
}

// Only Hong Kong has auctions to choose.
void AlertForm::fillSessions(const QString& exchange) {
  const int chosen = session_->currentIndex();
  session_->clear();
  session_->addItem(textOf(Text::NormalHour));
  if (exchange == u"HKG") session_->addItem(textOf(Text::IncludeAuctionSession));
  session_->setCurrentIndex(std::clamp(chosen, 0, session_->count() - 1));
}

bool AlertForm::isAtPriceChosen() const { return type_->currentIndex() == 0; }

void AlertForm::enableFields() {
  for (QWidget* field : std::initializer_list<QWidget*>{code_, type_, session_, lastDay_, comment_, byEmail_, byApp_})
    field->setEnabled(isEntry_);
  condition_->setEnabled(isEntry_ && isAtPriceChosen());
  price_->setEnabled(isEntry_ && isAtPriceChosen());
  change_->setEnabled(isEntry_ && !isAtPriceChosen());
}

void AlertForm::showName() {
  QString name = isUnknown_ ? textOf(Text::SymbolNotExist) : QString();
  if (symbol_) name = symbol_->GetName().isEmpty() ? symbol_->SymbolShortName : symbol_->GetName();
  name_->setText(name);
  name_->setToolTip(look::plainTip(name));
}

void AlertForm::focusSymbol() {
  code_->setFocus();
  code_->selectAll();
}

void AlertForm::ClearForm(bool viewOnly) {
  symbol_ = nullptr;
  lookedUp_ = {};
  isEntry_ = !viewOnly;
  isUnknown_ = false;
  statusText_ = 0;
  code_->clear();
  comment_->clear();
  for (QLabel* label : {status_, triggered_, acknowledged_}) label->clear();
  for (StepField* number : {price_, change_}) number->setValue(0);
  fillSessions(exchange_->currentText());
  for (QComboBox* list : {type_, condition_, session_}) list->setCurrentIndex(0);
  lastDay_->offerDays([this] {
    const QDate today = tradingDayOf(zone_);
    return DayChoice{today, today, today.addDays(kLongestAlertDays)};
  });
  byEmail_->box().setChecked(isEntry_ && lastByEmail_);
  byApp_->box().setChecked(isEntry_ && lastByApp_);
  showName();
  enableFields();
}

void AlertForm::ShowAlert(const PriceAlert& alert) {
  chooseExchange(alert.Exchange);
  ClearForm(true);
  symbol_ = instrumentOf(alert);
  code_->setText(alert.Symbol);
  showName();
  type_->setCurrentIndex(isAtPrice(alert) ? 0 : 1);
  condition_->setCurrentIndex(!isAtPrice(alert) ? -1 : isUpwards(alert) ? 0 : 1);
  session_->setCurrentIndex(alert.TriggerPriceSession == u"2" ? 0 : 1);
  price_->setValue(alert.Price);
  change_->setValue(alert.Percentage);
  lastDay_->offerDays([lastDay = DateOf(alert.EffectiveDateTo)] { return DayChoice{lastDay, lastDay, lastDay}; });
  statusText_ = isExpired(alert, zone_) ? Text::AlertExpired
                : isWaiting(alert)      ? Text::AlertWaiting
                : hasTriggered(alert)   ? Text::AlertTriggered
                                        : Text::AlertAcknowledged;
  status_->setText(textOf(statusText_));
  triggered_->setText(FormatDateTime(alert.TriggeredDateTime));
  acknowledged_->setText(FormatDateTime(alert.AcknowledgedDateTime));
  byEmail_->box().setChecked(alert.IsStatusFlag1Set());
  byApp_->box().setChecked(alert.IsStatusFlag2Set());
  comment_->setText(alert.Comment);
  comment_->setCursorPosition(0);
}

void AlertForm::preset(const InstrumentKey& instrument, std::optional<double> price) {
  chooseExchange(instrument.exchange);
  ClearForm(false);
  if (exchange_->currentText() != instrument.exchange) return;  // the code would name another exchange's instrument
  code_->setText(instrument.code);
  type_->setCurrentIndex(price ? 0 : 1);
  OnTypeChanged();
  price_->setValue(price.value_or(0));
  lookedUp_ = typedInstrument();  // so that OnSymbolKillFocus does not ask for the market's price
  OnSymbolKillFocus();
  (price ? price_ : change_)->select();
}

void AlertForm::OnExchangeChanged() {
  if (lookedUp_.exchange == exchange_->currentText()) return;  // the same one again
  chooseExchange(exchange_->currentText());
  ClearForm(false);
  emit begun();
}

void AlertForm::OnTypeChanged() {
  (isAtPriceChosen() ? change_ : price_)->setValue(0);
  // The conditions are for prices only. The same type, chosen again, keeps its condition.
  condition_->setCurrentIndex(isAtPriceChosen() ? std::max(0, condition_->currentIndex()) : -1);
  enableFields();
}

InstrumentKey AlertForm::typedInstrument() const {
  const QString code = code_->text().trimmed();
  const bool isPadded = zone_.isHongKong() && !code.isEmpty();
  const QString exchange = exchange_->currentText();
  return {isPadded ? code.rightJustified(isMainland(exchange) ? 6 : 5, u'0') : code, exchange};
}

void AlertForm::OnSymbolKillFocus() {
  const InstrumentKey typed = typedInstrument();
  if (!isEntry_ || typed.code.isEmpty()) return;
  code_->setText(typed.code);
  if (symbol_ && InstrumentKey::of(*symbol_) == typed) return;
  symbol_ = nullptr;
  isUnknown_ = false;
  showName();
  // The same code again keeps a typed price.
  if (std::exchange(lookedUp_, typed) != typed) awaitsPrice_ = true;
  if (const CSymbol* known = typed.loaded())
    ApplySymbol(*known);
  else if (!typed.exchange.isEmpty())
    emit needs(BuildSymbolListSingleRequest(typed.code, typed.exchange));
}

void AlertForm::onInstrumentAnswer(const InstrumentKey& asked) {
  if (!isEntry_ || asked != typedInstrument()) return;
  if (const CSymbol* known = asked.loaded()) return ApplySymbol(*known);
  isUnknown_ = true;
  showName();
}

void AlertForm::ApplySymbol(const CSymbol& symbol) {
  symbol_ = &symbol;
  showName();
  if (awaitsPrice_ && isAtPriceChosen()) emit needs(BuildMarketPriceQueryRequest(symbol.Symbol, symbol.Exchange));
}

void AlertForm::onMarketPrice(const InstrumentKey& instrument, double nominal) {
  if (!awaitsPrice_ || !isAtPriceChosen() || instrument != typedInstrument()) return;
  price_->setValue(nominal);
  if (hasKeyboard(price_->edit())) price_->select();
}

std::optional<NewAlert> AlertForm::checkedAlert() {
  const bool isUnknown = isUnknown_;  // OnSymbolKillFocus resets it
  OnSymbolKillFocus();
  const auto tell = [](const QString& sentence, const std::function<void()>& goToField) {
    goToField();
    CAlertDlg alert;
    alert.SetPlainText(sentence);
    alert.DoModal();
    return std::nullopt;
  };
  const auto refuse = [&](int textId, const std::function<void()>& goToField) {
    return tell(textOf(textId), goToField);
  };
  const bool atPrice = isAtPriceChosen();
  const InstrumentKey instrument = typedInstrument();
  if (instrument.code.isEmpty()) return refuse(Text::FillInSymbol, [this] { focusSymbol(); });
  if (!symbol_ && isUnknown) return refuse(Text::InvalidSymbol, [this] { focusSymbol(); });
  if (atPrice && price_->value() < kLeastPrice) return refuse(Text::FillInPrice, [this] { price_->refuse(); });
  if (!atPrice && change_->value() < 0) return refuse(Text::AlertNotForFall, [this] { change_->refuse(); });
  if (!atPrice && change_->value() < kLeastChange)
    return refuse(Text::FillInChangePercent, [this] { change_->refuse(); });
  if (!lastDay_->allowedDate().isValid())
    return tell(invalidDateText(Text::EffectiveDate, lastDay_->offered().first, lastDay_->offered().last),
                [this] { lastDay_->setFocus(); });

  lastByEmail_ = byEmail_->box().isChecked();
  lastByApp_ = byApp_->box().isChecked();
  return NewAlert{.exchange = instrument.exchange,
                  .symbol = instrument.code,
                  .type = atPrice ? u"0"_s : u"2"_s,
                  .price = atPrice ? fixedText(price_->value(), zone_.priceDecimals()) : QString(),
                  .percentage = atPrice ? QString() : fixedText(change_->value(), kChangeDecimals),
                  .effectiveDateTo = lastDay_->date().toString(u"yyyyMMdd"),
                  .session = zone_.isHongKong() && session_->currentIndex() == 0 ? u"2"_s : u"1"_s,
                  .condition = atPrice ? QString::number(condition_->currentIndex()) : QString(),
                  .notifyByEmail = lastByEmail_,
                  .notifyByApp = lastByApp_,
                  .comment = comment_->text()};
}

// Enter goes on to the next field.
bool AlertForm::takeKey(const QKeyEvent& key) {
  const QWidget* focus = QApplication::focusWidget();
  const bool isField =
      qobject_cast<const QLineEdit*>(focus) || qobject_cast<const QComboBox*>(focus) || focus == lastDay_;
  return isField && platform::isEnter(key) && focusNextChild();
}

bool AlertForm::leavesToField(const QKeyEvent& key) const { return platform::isTypingKey(key); }
