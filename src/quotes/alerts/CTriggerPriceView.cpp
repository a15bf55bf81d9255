#include "quotes/alerts/CTriggerPriceView.h"

#include <QCheckBox>
#include <QPushButton>
#include <QVBoxLayout>

#include "controls/button/ImageButtons.h"
#include "controls/grid/GridTraits.h"
#include "look/Look.h"
#include "model/MarketTime.h"
#include "model/options/CurrentOptions.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/FormZoom.h"
#include "shell/windows/WindowKind.h"

namespace {

enum ReportColumn { Code, Name, Market, AlertType, Condition, Level, Change, Session, Time, Acknowledge, Remark };

struct ByTriggeredTime {
  void operator()(const PriceAlert&, CellLook&) const {}
  static TimeValue key(const PriceAlert& alert) { return alert.TriggeredDateTime; }
};

// With the date, if that is not today: an alert stays in the report until it is acknowledged.
QString triggeredTime(const PriceAlert& alert, Zone zone) {
  const TimeValue time = alert.TriggeredDateTime;
  return DateOf(time) == tradingDayOf(zone) ? FormatTime(time) : FormatDateTime(time);
}

std::vector<ColumnSpec<PriceAlert>> reportColumns(Zone zone) {
  using Alert = const PriceAlert&;
  constexpr auto left = Qt::AlignLeft, right = Qt::AlignRight;
  std::vector<ColumnSpec<PriceAlert>> columns = {
      {Code, Text::Symbol, 70, left, &PriceAlert::Symbol},
      {Name, Text::SymbolName, 130, left,
       [](Alert a) { return instrumentName(a).isEmpty() ? a.Symbol : instrumentName(a); }},
      {Market, Text::Exchange, 66, left, &PriceAlert::Exchange},
      {AlertType, Text::Type, 110, left,
       [](Alert a) { return textOf(isAtPrice(a) ? Text::AlertPrice : Text::PrevClosingPricePercent); }},
      {Condition, Text::TriggerCondition, 110, left, conditionText},
      {Level, Text::Price, 80, right,
       [zone](Alert a) { return isAtPrice(a) ? FormatNumber(a.Price, zone.priceDecimals(), true) : QString(); },
       CGridColumnTraitNum{}},
      {Change, Text::PriceChangePercent, 80, right, [](Alert a) { return FormatNumber(a.Percentage, 2, true); },
       CGridColumnTraitNum{}},
      {Session, Text::TriggerSession, 100, left,
       [](Alert a) { return textOf(a.TriggerPriceSession == u"1" ? Text::IncludeAuctionSession : Text::NormalHour); }},
      {Time, Text::TriggeredTime, 124, left, [zone](Alert a) { return triggeredTime(a, zone); }, ByTriggeredTime{}},
      {Acknowledge, Text::AcknowledgeButton, 100, Qt::AlignHCenter,
       [](Alert) { return textOf(Text::AcknowledgeButton); }, CGridColumnButtonTrail{}},
      {Remark, Text::Comment, 150, left, &PriceAlert::Comment},
  };
  if (zone.isGlobal()) columns.erase(columns.begin() + Session);
  return columns;
}

}  // namespace

CTriggerPriceView::CTriggerPriceView(Zone zone)
    : zone_(zone), autoPopup_(new QCheckBox), list_(new CGridListCtrlQuorvin<const PriceAlert>) {
  captionButtons = {.zoom = true};
  captionIcon = look::Icon::Bell;
  grid = list_;
  list_->setFrameShape(QFrame::NoFrame);
  list_->setColumns(reportColumns(zone));
  list_->sortBy(Code, Qt::AscendingOrder);
  list_->explainEmptiness([zone] { return whyNoAlerts(zone); });
  QPushButton* entry = texts.caption(actionButton(look::Icon::Add), Text::PriceAlertTitle);

  auto* actions = new QHBoxLayout;
  actions->setContentsMargins(8, 4, 8, 4);
  actions->addWidget(texts.caption(autoPopup_, Text::AutoPopup));
  actions->addStretch();
  actions->addWidget(entry);
  auto* whole = new QVBoxLayout(this);
  whole->setContentsMargins({});
  whole->setSpacing(0);
  whole->addLayout(actions);
  whole->addWidget(list_, 1);

  texts.title(this, Text::PriceAlertReportTitle);
  texts.add([this] { list_->retranslate(); });
  connect(autoPopup_, &QCheckBox::clicked, this, [](bool on) { theModel().options.SetStatusFlag(on); });
  connect(entry, &QPushButton::clicked, this, &CTriggerPriceView::OnOpenEntry);
  connect(list_, &GridView::cellClicked, this, &CTriggerPriceView::OnGridClick);
}

QSize CTriggerPriceView::sizeHint() const {
  return {zoomedWidth(zone_.pick(1130, 1030), zoomType()), zoomedWidth(220, zoomType())};
}

void CTriggerPriceView::OnInitialUpdate() {
  showAutoPopup();
  list_->setFocus();
  RebuildRows();
}

void CTriggerPriceView::OnLanguageChanged() {
  CProcessorView::OnLanguageChanged();
  RebuildRows();
}

void CTriggerPriceView::RebuildRows() {
  const CAccountType* account = zone_.tradingAccount();
  std::vector<const PriceAlert*> alerts = alertsOf(zone_);
  std::erase_if(
      alerts, [&](const PriceAlert* a) { return !account || a->AccountID != account->AccountID || !hasTriggered(*a); });
  list_->setRecords(alerts);
  const auto last = std::ranges::max_element(alerts, {}, &PriceAlert::TriggeredDateTime);
  const PriceAlert* newest = last == alerts.end() ? nullptr : *last;
  if (std::exchange(newest_, newest) != newest && newest) list_->choose(list_->rowOf(*newest));
}

// Follows the option, which the other zone's report may have changed.
void CTriggerPriceView::showAutoPopup() { autoPopup_->setChecked(currentOptions().openAlertReport); }

void CTriggerPriceView::OnModelChanged(const ModelChanges& changes) {
  if (changes.options) showAutoPopup();
  if (changes.alerts || changes.days || !changes.instruments.empty()) RebuildRows();
}

// The row stays until the server has pushed the acknowledgement.
void CTriggerPriceView::OnGridClick(int row, int column) {
  const PriceAlert* alert = column == Acknowledge ? list_->record(row) : nullptr;
  if (alert && changes_.send(BuildAccountTriggerPriceAcknowledgeRequest(*alert))) list_->doNotHold(*alert);
}

void CTriggerPriceView::OnOpenEntry() {
  theApp().OpenWindow(zone_.pick(WindowKind::TriggerPriceInput, WindowKind::TriggerPriceGlobalInput));
}
