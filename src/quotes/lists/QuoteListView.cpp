#include "quotes/lists/QuoteListView.h"

#include <QBoxLayout>

#include "controls/button/ImageButtons.h"
#include "model/MarketTime.h"
#include "net/feed/CMDFConnector.h"
#include "platform/windows/LastPress.h"
#include "quotes/lists/QuoteColumns.h"
#include "quotes/panels/CodeEdit.h"
#include "quotes/panels/LineControls.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/FormZoom.h"
#include "trading/OrderOpeners.h"

QuoteListView::QuoteListView(QuoteListSpec market)
    : market_(std::move(market)),
      code_(new CodeEdit(texts, 80)),
      error_(new ErrorLine),
      grid_(new RecordGrid<CMultiQuoteItem>),
      page_(new QVBoxLayout(this)) {
  captionIcon = market_.icon;
  captionButtons = {.zoom = true};
  texts.title(this, market_.titleId);
  grid_->setColumns(market_.columns);
  grid_->setHeaderSorting(false);  // the order is the user's
  grid_->setSelectionMode(QAbstractItemView::SingleSelection);
  code_->setMaxLength(market_.longestCode);

  page_->setContentsMargins(0, 0, 0, 0);
  page_->setSpacing(0);
  page_->addLayout(buildControls());
  page_->addWidget(grid_, 1);
  page_->addWidget(error_);  // above the list, it would move a price away from under the pointer
  error_->setContentsMargins(8, 4, 8, 4);

  connect(code_, &CodeEdit::entered, this, [this] {
    if (hasKeyboard(*code_)) onCodeTyped(code_->text().trimmed());  // leaving the field does not add its code
  });
  connect(grid_, &GridView::cellClicked, this, &QuoteListView::onCellClicked);
  connect(&feed_, &FeedUser::stateChanged, this, [this] {
    if (feed_.state() == LineState::CutOff) markRowsStale();
  });
  connect(&feed_, &FeedUser::batchRead, this, [this] { lastData_ = tradingDayOf(market_.zone); });
}

QLayout* QuoteListView::buildControls() {
  auto* row = new QHBoxLayout;
  row->setContentsMargins(6, 5, 6, 5);
  row->setSpacing(4);
  code_->setFixedHeight(look::kDialogField);
  row->addWidget(code_);
  for (const int step : {-1, 1}) {
    QPushButton* button = actionButton(step < 0 ? look::Icon::Up : look::Icon::Down);
    platform::takeDoubleClick(*button);  // each click is one place
    row->addWidget(texts.caption(button, step < 0 ? Text::UpButton : Text::DownButton));
    connect(button, &QPushButton::clicked, this, [this, step] { moveSelected(step); });
  }
  row->addStretch(1);
  row->addLayout(feedControls(texts, feed_));
  return row;
}

void QuoteListView::addLine(QLayout* line) {
  line->setContentsMargins(6, 0, 6, 5);
  page_->insertLayout(page_->indexOf(grid_), line);
}

QSize QuoteListView::sizeHint() const { return {zoomedWidth(985, zoomType()), zoomedWidth(280, zoomType())}; }

void QuoteListView::OnInitialUpdate() {
  GetParentFrame()->whenClosed([this] {
    save_.stop();
    saveListSettings();
    onRowCountChanged(0);
  });
  RestoreColumnWidths(*grid_, savedSetting(settingName(QStringLiteral("COLWIDTH"))));
  loadSymbolLists();
  feed_.join();
  flash_.start(std::chrono::milliseconds(500), [this] { expireTrends(); });
  dayCheck_.start(std::chrono::hours(1), [this] { CheckDayChange(); });
  code_->setFocus();
}

void QuoteListView::OnLanguageChanged() {
  texts.apply();
  sayUnknown();
  grid_->retranslate();
}

// Codes and widths have settings of their own, which are saved whenever the window's place is.
QStringList QuoteListView::GetLayoutFields() const {
  saveListSettings();
  return {};
}

void QuoteListView::loadSymbolLists() {
  for (int part = 1; part <= QuoteList::kSavedParts; ++part)
    for (const QString& code : savedSetting(settingName(QString::number(part))).split(u',', Qt::SkipEmptyParts))
      SubscribeCode(code);
}

QList<ListSetting> QuoteListView::savedCodes() const {
  QList<ListSetting> settings;
  const QStringList parts = list_.savedCodes();
  for (int i = 0; i < parts.size(); ++i) settings.append({settingName(QString::number(i + 1)), parts[i]});
  return settings;
}

void QuoteListView::saveListSettings() const {
  saveSettings(savedCodes() << ListSetting{settingName(QStringLiteral("COLWIDTH")), columnWidthsOf(*grid_)});
}

void QuoteListView::SubscribeCode(const QString& code) {
  list_.add(NormalizeFeedCode(code), feed_.state() != LineState::Connected);
  feed_.want(code);
}

void QuoteListView::takeTypedCode(const QString& code) {
  SubscribeCode(code);
  if (code_->text().trimmed() == code) code_->clear();  // a code from an order pad leaves the field alone
  typed_ << code;
  unknown_.clear();
  sayUnknown();
  silence_.startOnce(std::chrono::seconds(10), [this] {
    const QStringList typed = std::exchange(typed_, {});
    if (feed_.state() == LineState::Connected) unknown_ = typed;
    sayUnknown();
  });
}

// Names each code until its row has come after all.
void QuoteListView::sayUnknown() {
  unknown_.removeIf([this](const QString& code) { return list_.find(NormalizeFeedCode(code)); });
  unknown_.removeDuplicates();
  const QString codes = unknown_.join(u", ");
  error_->say(codes.isEmpty() ? codes : textOf(Text::NoQuotesHaveCome) + QStringLiteral(": ") + codes);
}

void QuoteListView::RemoveRow(const CMultiQuoteItem& item) { dropRow(list_.remove(item.code)); }
void QuoteListView::LendRow(const CMultiQuoteItem& item) { dropRow(list_.lend(item.code)); }

void QuoteListView::dropRow(std::unique_ptr<CMultiQuoteItem> gone) {
  typed_.removeIf([&](const QString& code) { return NormalizeFeedCode(code) == gone->code; });  // the feed knows it
  feed_.drop(gone->code);
  showRows();
  onRowCountChanged(list_.rowCount());
}

CMultiQuoteItem* QuoteListView::announce(const QString& code) {
  if (list_.giveRow(code)) onRowCountChanged(list_.rowCount());
  if (!unknown_.isEmpty()) sayUnknown();
  return change(code);
}

CMultiQuoteItem* QuoteListView::change(const QString& code) {
  CMultiQuoteItem* item = list_.find(code);
  if (!item) return nullptr;
  changed_ << code;
  pacer_.request();
  return item;
}

void QuoteListView::markRowsStale() {
  for (CMultiQuoteItem* item : list_.rows()) change(item->code)->newest.isStale = true;
}

// Saves the codes after each change, since a session may end without warning.
void QuoteListView::showRows() {
  grid_->setRecords(list_.rows());
  save_.startOnce(std::chrono::seconds(1), [this] { saveSettings(savedCodes()); });
}

void QuoteListView::showChanges() {
  if (grid_->model()->rowCount() != list_.rowCount()) showRows();
  const std::chrono::seconds now = trendNow();
  for (const QString& code : std::exchange(changed_, {}))
    if (CMultiQuoteItem* item = list_.find(code)) {
      item->showNewest(now);
      grid_->refresh(*item);
    }
}

void QuoteListView::expireTrends() {
  const std::chrono::seconds now = trendNow();
  for (CMultiQuoteItem* item : list_.rows())
    if (item->expire(now)) change(item->code);
}

void QuoteListView::OnModelChanged(const ModelChanges& changes) {
  if (changes.days) CheckDayChange();
}

void QuoteListView::CheckDayChange() {
  const QDate today = tradingDayOf(market_.zone);
  if (std::exchange(lastData_, today) == today) return;
  for (CMultiQuoteItem* item : list_.rows()) change(item->code)->forgetDay();
  feed_.askAgain();  // the new day's figures may have come before the server reported the day
}

void QuoteListView::onCellClicked(int row, int column) {
  const CMultiQuoteItem& item = *grid_->record(row);
  switch (column) {
    case quoteColumn::Action:
      return RemoveRow(item);
    case quoteColumn::Symbol:
      return onSymbolClicked(item);
    case quoteColumn::Bid:
      return orderOpeners().OpenOrderFromQuote(
          {.exchange = item.exchange, .symbol = item.symbol, .price = item.shown.bid, .side = SellSide});
    case quoteColumn::Ask:
      return orderOpeners().OpenOrderFromQuote(
          {.exchange = item.exchange, .symbol = item.symbol, .price = item.shown.ask, .side = BuySide});
  }
}

void QuoteListView::moveSelected(int step) {
  const CMultiQuoteItem* item = grid_->selectedRecord();
  if (!item) return;
  if (const CMultiQuoteItem* neighbour = grid_->record(grid_->rowOf(*item) + step)) {
    list_.exchangePlaces(*item, *neighbour);
    showRows();
  }
  grid_->choose(grid_->rowOf(*item));
  grid_->setFocus();
}
