#include "orders/book/OrderFilterBar.h"

#include <QComboBox>
#include <QHBoxLayout>
#include <QRegularExpressionValidator>

#include "controls/button/ImageButtons.h"
#include "controls/edit/CFloatEdit.h"
#include "controls/edit/CSymbolEdit.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/FormTexts.h"

using namespace Qt::StringLiterals;

namespace {

// In Hong Kong a number; elsewhere anything from "F" to the long code of an option.
QRegularExpression codePattern(Zone zone) {
  return QRegularExpression(QLatin1String(zone.pick("[0-9]{0,6}", ".{0,32}")));
}

QString exchangeCode(Zone zone, const QString& typed) {
  return zone.isHongKong() ? paddedSymbol(typed) : typed.trimmed().toUpper();
}

bool isOffered(Zone zone, const CExchange& exchange) {
  return exchange.Zone == zone && (zone.isHongKong() || (exchange.IsActive && exchange.AllowTrade));
}

// Fills a box without its signals: `ApplyFilter` runs once at the end, not for each change.
void fill(QComboBox& box, const QStringList& texts, int chosen) {
  const QSignalBlocker quiet(box);
  box.clear();
  box.addItems(texts);
  box.setCurrentIndex(std::max(0, chosen));
}

void choose(QComboBox& box, int index) {
  const QSignalBlocker quiet(box);
  box.setCurrentIndex(index);
}

QWidget* row(QWidget* parent, std::initializer_list<std::pair<QWidget*, int>> fields) {
  auto* half = new QWidget(parent);
  auto* line = new QHBoxLayout(half);
  line->setContentsMargins(0, 0, 0, 0);
  line->setSpacing(4);
  for (const auto& [field, width] : fields) {
    field->setFixedSize(width, look::kDialogField);
    line->addWidget(field);
  }
  return half;
}

}  // namespace

OrderFilterBar::OrderFilterBar(Zone zone, FormTexts& texts, QWidget* parent)
    : QObject(parent),
      zone_(zone),
      subject_(new QComboBox),
      isOther_(new QComboBox),
      symbol_(new CSymbolEdit),
      side_(new QComboBox),
      exchange_(new QComboBox),
      figure_(new QComboBox),
      comparison_(new QComboBox),
      value_(new CFloatEdit),
      clear_(new COrderBookButton(look::Icon::Clear)) {
  constexpr int subjectWidth = 78, signWidth = 42, valueWidth = 74;
  subjectHalf_ = row(parent, {{subject_, subjectWidth},
                              {isOther_, signWidth},
                              {symbol_, valueWidth},
                              {side_, valueWidth},
                              {exchange_, valueWidth}});
  figureHalf_ = row(parent, {{figure_, subjectWidth}, {comparison_, signWidth}, {value_, valueWidth}, {clear_, 24}});
  texts.tip(clear_, Text::ClearButton);
  symbol_->setValidator(new QRegularExpressionValidator(codePattern(zone), symbol_));
  value_->setZone(zone);
  fill(*comparison_, {QStringLiteral("="), QStringLiteral(">"), QStringLiteral("<")}, 0);
  texts.add([this] { retranslate(); });
  clear();

  connect(subject_, &QComboBox::currentIndexChanged, this, &OrderFilterBar::subjectChosen);
  connect(figure_, &QComboBox::currentIndexChanged, this, &OrderFilterBar::figureChosen);
  for (const QComboBox* box : {isOther_, side_, exchange_, comparison_})
    connect(box, &QComboBox::currentIndexChanged, this, &OrderFilterBar::ApplyFilter);
  connect(symbol_, &QLineEdit::editingFinished, this, &OrderFilterBar::ApplyFilter);
  connect(value_, &QLineEdit::editingFinished, this, &OrderFilterBar::ApplyFilter);
  connect(clear_, &QPushButton::clicked, this, [this] {
    emit cleared();
    clear();
  });
}

// Names each field by what it offers, for screen readers and as a tip: the fields have no labels.
void OrderFilterBar::nameFields() {
  const auto name = [](QWidget* field, int kind, const QStringList& offered) {
    field->setAccessibleName(textOf(kind) + u": "_s + offered.join(u", "_s));
    field->setToolTip(field->accessibleName());
  };
  const QStringList subjects{textOf(Text::Exchange), textOf(Text::Symbol), textOf(Text::BuySell)};
  const QStringList figures{textOf(Text::Price), textOf(Text::Quantity)};
  name(subject_, Text::FilterButton, subjects);
  name(isOther_, Text::Condition, subjects);
  name(figure_, Text::FilterButton, figures);
  name(comparison_, Text::Condition, figures);
  name(value_, Text::Value, figures);
  symbol_->setAccessibleName(textOf(Text::Symbol));
  side_->setAccessibleName(textOf(Text::BuySell));
  exchange_->setAccessibleName(textOf(Text::Exchange));
}

void OrderFilterBar::retranslate() {
  nameFields();
  fill(*subject_, {QString(), textOf(Text::Exchange), textOf(Text::Symbol), textOf(Text::BuySell)},
       subject_->currentIndex());
  fill(*side_, {QString(), textOf(Text::Buy), textOf(Text::Sell)}, side_->currentIndex());
  fill(*figure_, {QString(), textOf(Text::Price), textOf(Text::Quantity)}, figure_->currentIndex());
  QStringList exchanges{QString()};
  for (const CExchange& exchange : theModel().system.GetExchangeMap())
    if (isOffered(zone_, exchange)) exchanges << exchange.Exchange;
  fill(*exchange_, exchanges, exchange_->currentIndex());
}

void OrderFilterBar::subjectChosen() {
  const int subject = subject_->currentIndex();
  QStringList signs{QStringLiteral("=")};
  if (subject == OrderFilter::Symbol) signs << QStringLiteral("<>");
  fill(*isOther_, signs, 0);
  const bool hadFocus = subject_->hasFocus();
  symbol_->clear();
  choose(*side_, 0);
  choose(*exchange_, 0);
  side_->setVisible(subject == OrderFilter::Side);
  exchange_->setVisible(subject == OrderFilter::Exchange);
  symbol_->setVisible(subject == OrderFilter::Symbol);
  isOther_->setVisible(subject != OrderFilter::Anything);
  if (subject == OrderFilter::Symbol && hadFocus) symbol_->setFocus();
  ApplyFilter();
}

void OrderFilterBar::figureChosen() {
  const int figure = figure_->currentIndex();
  const bool hadFocus = figure_->hasFocus();
  value_->setDecimals(figure == OrderFilter::Price ? zone_.priceDecimals() : 0);
  value_->SetValue(0);
  if (figure == OrderFilter::None) value_->clear();
  value_->setVisible(figure != OrderFilter::None);
  comparison_->setVisible(figure != OrderFilter::None);
  if (figure != OrderFilter::None && hadFocus) value_->setFocus();
  ApplyFilter();
}

void OrderFilterBar::clear() {
  choose(*subject_, OrderFilter::Anything);
  choose(*figure_, OrderFilter::None);
  choose(*comparison_, OrderFilter::Equal);
  subjectChosen();
  figureChosen();
}

void OrderFilterBar::ApplyFilter() {
  const OrderFilter before = filter_;
  clear_->setVisible(subject_->currentIndex() > 0 || figure_->currentIndex() > 0);
  filter_.subject = OrderFilter::Subject(subject_->currentIndex());
  filter_.isOther = isOther_->currentIndex() == 1;
  switch (filter_.subject) {
    case OrderFilter::Symbol:
      if (const QString code = exchangeCode(zone_, symbol_->text()); code != symbol_->text()) symbol_->setText(code);
      filter_.text = symbol_->text();
      break;
    case OrderFilter::Exchange:
      filter_.text = exchange_->currentText();
      break;
    case OrderFilter::Side:
      filter_.text = QStringList{QString(), QStringLiteral("B"), QStringLiteral("S")}.value(side_->currentIndex());
      break;
    case OrderFilter::Anything:
      filter_.text.clear();
  }
  filter_.figure = OrderFilter::Figure(figure_->currentIndex());
  filter_.comparison = OrderFilter::Comparison(comparison_->currentIndex());
  filter_.value = value_->value();
  if (filter_ != before) emit changed();
}
