#include "orders/change/CFillAvgView.h"

#include <QHeaderView>
#include <QVBoxLayout>

#include "controls/ZoneColours.h"
#include "controls/grid/GridTraits.h"
#include "core/Format.h"
#include "core/Numbers.h"
#include "look/Look.h"
#include "model/records/CSymbol.h"
#include "model/requests/Requests.h"
#include "model/routing/ReplyTable.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CsvExport.h"
#include "shell/views/FormZoom.h"

namespace {

constexpr int kWidth = 620, kListRows = 12, kSumRows = 3;

}  // namespace

CFillAvgView::CFillAvgView(int zoomType, Zone zone)
    : zone_(zone),
      fills_(new RecordGrid<Fills>(this)),
      sumLines_(new RecordGrid<SumLine>(this)),
      question_(*this, {.setWaiting = [this](bool waits) { sayInList(waits ? textOf(Text::ListLoading) : QString()); },
                        .sayError = [this](const QString& sentence) { sayInList(sentence); }}) {
  fills_->explainEmptiness([this] { return whyEmpty_; });
  texts.title(this, Text::AverageFillPriceTitle);
  setWindowIcon(look::icon(look::Icon::Queued));
  setColumns();
  auto* box = new QVBoxLayout(this);
  box->setContentsMargins(8, 8, 8, 8);
  box->setSpacing(8);
  box->addWidget(groupHeading(texts, Text::AverageFillPrice));
  box->addWidget(fills_);
  box->addWidget(sumLines_);
  QPushButton* exportFills = dialogButton(textOf(Text::ExportButton));
  QPushButton* close = dialogButton(textOf(Text::CloseButton));
  close->setDefault(true);
  box->addLayout(dialogButtons({exportFills, close}));
  box->setSizeConstraint(QLayout::SetFixedSize);
  connect(exportFills, &QPushButton::clicked, this, &CFillAvgView::OnExport);
  connect(close, &QPushButton::clicked, this, &QDialog::accept);

  SetZoomType(zoomType);
  zoomForm(*this, this->zoomType());
  const int row = look::kSizes[this->zoomType()].row;
  for (QWidget* list : std::initializer_list<QWidget*>{fills_, sumLines_})
    list->setFixedWidth(zoomedWidth(kWidth, this->zoomType()));
  fills_->setFixedHeight(kListRows * row);
  sumLines_->setFixedHeight(kSumRows * row + 2 * sumLines_->frameWidth());

  // The sums stay empty until the server has answered: zeros would say that nothing was traded.
  if (const CAccountType* account = zone_.tradingAccount())
    question_.ask(BuildOrdersAveragePriceByAccount(account->AccountID, zone_));
}

void CFillAvgView::sayInList(const QString& sentence) {
  whyEmpty_ = sentence;
  fills_->viewport()->update();
}

QString CFillAvgView::inDollars(int textId) const {
  return QStringLiteral("%1 (%2)").arg(textOf(textId), zone_.currency());
}

void CFillAvgView::setColumns() {
  constexpr auto kRight = Qt::AlignRight;
  fills_->setColumns({{.id = 0, .title = Text::Symbol, .width = 65, .text = &Fills::symbol},
                      {.id = 1, .title = Text::SymbolName, .width = 150, .text = &Fills::name},
                      {.id = 2, .title = Text::BuySell, .width = 60, .text = &Fills::side},
                      {.id = 3,
                       .title = Text::AvgPrice,
                       .width = 80,
                       .align = kRight,
                       .text = [](const Fills& f) { return FormatNumber(f.averagePrice, 6, true); },
                       .trait = NumberTrait(),
                       .csv = [this](const Fills& f) { return fixedText(f.averagePrice, zone_.priceDecimals()); }},
                      {.id = 4,
                       .title = Text::Quantity,
                       .width = 90,
                       .align = kRight,
                       .text = [](const Fills& f) { return FormatNumberTrimmed(f.quantity); },
                       .trait = NumberTrait()},
                      {.id = 5,
                       .title = Text::FillConsideration,
                       .width = 100,
                       .align = kRight,
                       .text = [](const Fills& f) { return FormatAmount(f.value); },
                       .trait = NumberTrait(),
                       .csv = [](const Fills& f) { return fixedText(f.value, 2); }},
                      {.id = 6, .title = Text::Currency, .width = 50, .text = &Fills::currency}});
  fills_->setBands(coloursOf(zone_).band);

  sumLines_->setColumns(
      {{.id = 0, .width = 180, .text = &SumLine::name},
       {.id = 1, .width = 135, .align = kRight, .text = &SumLine::buy, .trait = CGridColumnTraitNum()},
       {.id = 2, .width = 135, .align = kRight, .text = &SumLine::sell, .trait = CGridColumnTraitNum()},
       {.id = 3, .width = 135, .align = kRight, .text = &SumLine::total, .trait = CGridColumnTraitNum()}});
  sumLines_->setBands(look::kPaper);
  sumLines_->horizontalHeader()->hide();
  sumLines_->setSelectionMode(QAbstractItemView::NoSelection);
  sumLines_->setFocusPolicy(Qt::NoFocus);
}

void CFillAvgView::OnApiReply(const CApiReplyData& reply) {
  if (!question_.isAnsweredBy(reply)) return;
  if (!isRefusal(reply)) return showFills(reply.element);
  CAlertDlg alert;
  alert.SetTitle(Text::AverageFillPriceTitle);
  alert.SetReply(reply.element);
  alert.DoModal();
  accept();
}

void CFillAvgView::showFills(const XmlNode& answers) {
  const CMainStorage& model = theModel();
  std::vector<Fills> fills;
  sums_ = {};
  for (const XmlNode& row : answers.children()) {
    const CExchange* exchange = model.system.GetExchange(row.attr("Exchange"));
    if (!exchange || exchange->Zone != zone_) continue;
    const QString code = row.attr("Symbol");
    const CSymbol* symbol = model.symbols.GetSymbol(code, exchange->Exchange);
    const auto number = [&row](const char* name) { return leadingDouble(row.attr(name)); };
    fills.push_back({code, symbol ? symbol->GetName() : QString(), row.attr("Side"), number("AveragePrice"),
                     number("TotalQty"), number("TotalValue"), row.attr("Currency")});
    sums_.add(number("XRate"), fills.back().side == u"B", fills.back().value);
  }
  fills_->setValues(std::move(fills));
  showSums();
}

void CFillAvgView::showSums() {
  const double bought = sums_.bought(), sold = sums_.sold();
  const double cost = bought == 0 ? 0 : -bought;  // never "-0.00"
  sumLines_->setValues(
      {{{}, textOf(Text::Buy), textOf(Text::Sell), textOf(Text::Total)},
       {inDollars(Text::NetAmount), FormatAmount(cost), FormatAmount(sold), FormatAmount(sold - bought)},
       {inDollars(Text::Turnover), {}, {}, FormatAmount(sold + bought)}});
}

void CFillAvgView::OnExport() {
  QStringList lines = fills_->csvLines();
  if (!fills_->isEmpty())
    lines << inDollars(Text::NetAmount) + u',' + fixedText(sums_.sold() - sums_.bought(), 2)
          << inDollars(Text::Turnover) + u',' + fixedText(sums_.sold() + sums_.bought(), 2);
  exportCsv(Text::AverageFillPriceTitle, QStringLiteral("Average Price.csv"), CsvTable::ofLines(lines));
}
