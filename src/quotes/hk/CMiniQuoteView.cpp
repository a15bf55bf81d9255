#include "quotes/hk/CMiniQuoteView.h"

#include <QBoxLayout>
#include <QToolTip>

#include "controls/button/CLinkButton.h"
#include "core/AppMessages.h"
#include "model/ModelChanges.h"
#include "model/records/CSymbol.h"
#include "platform/UsersTurn.h"
#include "platform/windows/Application.h"
#include "quotes/hk/CMiniQuoteManager.h"
#include "quotes/hk/MarketPanel.h"
#include "quotes/panels/AlertMenu.h"
#include "quotes/panels/BookPanels.h"
#include "quotes/panels/CodeEdit.h"
#include "quotes/panels/DayFigures.h"
#include "quotes/panels/LineControls.h"
#include "quotes/panels/StockName.h"
#include "quotes/panels/TradeTable.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/RoomKeeper.h"
#include "trading/OrderOpeners.h"

namespace {

constexpr int kDayFigureRows = 21;

std::vector<FigureRow> miniQuoteFigures(const StockQuote& stock) {
  using namespace figures;
  const FigureRow open{kOpen.labelId, kOpen.cell};  // without a price: no alert can be set on it here
  std::vector<FigureRow> rows{kHigh,
                              kLow,
                              kNominal,
                              kChange,
                              kChangePercent,
                              kPreviousClose,
                              open,
                              kShortTurnover,
                              kShortVolume,
                              kLotSize,
                              kSpread,
                              kCurrency,
                              kIndicativePrice,
                              kIndicativeVolume,
                              kVolatilityMark,
                              kClosingAuctionMark};
  std::ranges::copy(auctionRows(stock), std::back_inserter(rows));
  return rows;
}

}  // namespace

CMiniQuoteView::CMiniQuoteView()
    : manager_(theApp().m_features.get<CMiniQuoteManager>()),
      market_(new MarketPanel),
      code_(new CodeEdit(texts, 62)),
      link_(new CLinkButton({}, look::kZoneA.band)),
      name_(new StockName),
      lamp_(new LineLamp(texts)) {
  captionIcon = look::Icon::Quote;
  texts.title(this, Text::MiniQuoteTitle);
  texts.tip(link_, Text::FollowsOrderPads);
  link_->setIcon(look::icon(look::Icon::Link));
  link_->setFixedSize(24, look::kSizes[0].row + 2);
  code_->setFixedHeight(link_->height());

  auto* stock = new QHBoxLayout;
  stock->addWidget(code_);
  stock->addWidget(link_);
  stock->addWidget(name_, 1);
  stock->addWidget(lamp_);
  auto* page = new QVBoxLayout(this);
  page->setContentsMargins(6, 4, 6, 6);
  page->setSpacing(4);
  page->addWidget(market_);
  page->addLayout(stock);
  page->addWidget(new RoomKeeper(BuildLists()), 1);

  connect(code_, &CodeEdit::entered, this, [this] { SubscribeCode(code_->text()); });
  connect(link_, &QPushButton::clicked, this, [this] { manager_.SetLinkedView(*this); });
  connect(&line_, &DistributorUser::stockArrived, this, [this](const StockRecord& record) { stock_.take(record); });
  connect(&line_, &DistributorUser::quoteArrived, this, [this](const SealedQuote& record) { stock_.take(record); });
  connect(&line_, &DistributorUser::marketChanged, this, [this] { marketPacer_.request(); });
  connect(&line_, &DistributorUser::stateChanged, this, [this] {
    showMarket();
    stock_.setLine(line_.state());
  });
}

QWidget* CMiniQuoteView::BuildLists() {
  auto* part = new QWidget;
  auto* lists = new QHBoxLayout(part);
  lists->setContentsMargins({});
  lists->setSpacing(4);
  lists->addWidget(buildDayFigures());

  auto* sides = new QHBoxLayout;
  sides->setSpacing(2);
  for (const BookSide side : {BookSide::Bid, BookSide::Ask}) sides->addLayout(buildSide(side), 1);
  auto* middle = new QVBoxLayout;
  middle->addLayout(sides);
  using namespace trades;
  middle->addWidget(panels_.add(new TradeTable(15, {kTimeAndType, kShortQuantity, kPrice, kSide})), 1);
  lists->addLayout(middle);

  auto* queues = new QHBoxLayout;
  queues->setSpacing(2);
  for (const BookSide side : {BookSide::Bid, BookSide::Ask}) queues->addLayout(buildQueue(side), 1);
  lists->addLayout(queues, 1);
  return part;
}

QWidget* CMiniQuoteView::buildDayFigures() {
  auto* table = panels_.add(new SummaryTable(kDayFigureRows, miniQuoteFigures));
  connect(table, &QuoteTable::menuRequested, this, [this, table](int row, const QPoint& at) {
    if (const FigureRow& figure = table->figureAt(row); figure.price)
      offerPriceAlert(*this, at, stock_.code(), figure.price(stock_.shown()), figure.isBaseOfChange);
  });
  return table;
}

// A double click on the best price trades against it. One on a level of the depth places an order on the same side.
QLayout* CMiniQuoteView::buildSide(BookSide side) {
  const bool isBid = side == BookSide::Bid;
  const auto priceAt = [this, side](int level) { return stock_.shown().priceAtLevel(side, level); };
  auto* best = panels_.add(new BestPrice(side));
  auto* depth = panels_.add(new DepthTable(side, 10));
  for (const QuoteTable* table : std::initializer_list<QuoteTable*>{best, depth})
    connect(table, &QuoteTable::clicked, this, [this] {
      pressedAt_ = platform::pressedAt();
      code_->enterIfChanged();
    });
  connect(best, &QuoteTable::doubleClicked, this, [=, this] { fillPad(isBid ? SellSide : BuySide, priceAt(0)); });
  connect(depth, &QuoteTable::doubleClicked, this,
          [=, this](int row) { fillPad(isBid ? BuySide : SellSide, priceAt(row)); });
  connect(depth, &QuoteTable::menuRequested, this,
          [=, this](int row, const QPoint& at) { offerPriceAlert(*this, at, stock_.code(), priceAt(row), false); });
  return bookColumn(texts, isBid ? Text::BidCapitals : Text::AskCapitals, {best, depth});
}

QLayout* CMiniQuoteView::buildQueue(BookSide side) {
  return bookColumn(texts, side == BookSide::Bid ? Text::BidQueue : Text::AskQueue,
                    {panels_.add(new QueueTable(side, 20, 2))});
}

void CMiniQuoteView::OnInitialUpdate() {
  AttachProcessor(false);
  manager_.add(*this);
  GetParentFrame()->whenClosed([this] {
    line_.leave();
    manager_.CloseSlot(*this);
  });
  joinLine();
  code_->setFocus();
}

void CMiniQuoteView::joinLine() {
  line_.join();
  showMarket();
  showStock();
}

void CMiniQuoteView::leaveLine() {
  line_.leave();
  stock_.setLine(LineState::CutOff);
}

bool CMiniQuoteView::isLinked() const { return link_->isChecked(); }
void CMiniQuoteView::setLinked(bool isLinked) { link_->setChecked(isLinked); }

qintptr CMiniQuoteView::onMessage(platform::Message& message) {
  if (message.id != WM_APP_MINIQUOTE_SHOW_CODE) return CProcessorView::onMessage(message);
  if (!isLinked()) return 0;
  const QString before = stock_.code();
  SubscribeCode(QString::number(message.wParam));
  if (stock_.code() != before) followedAt_ = platform::steadyNow();
  return 0;
}

void CMiniQuoteView::OnLanguageChanged() {
  texts.apply();
  showMarket();
  showStock();
}

void CMiniQuoteView::OnModelChanged(const ModelChanges& changes) {
  if (changes.options) manager_.followAddress();
}

QStringList CMiniQuoteView::GetLayoutFields() const {
  return stock_.code().isEmpty() ? QStringList() : QStringList(stock_.code());
}

void CMiniQuoteView::RestoreLayoutFields(const QStringList& fields) { SubscribeCode(fields.value(0)); }

void CMiniQuoteView::SubscribeCode(const QString& typed) {
  const QString code = normalHongKongCode(typed);
  if (code.isEmpty()) return;
  code_->showCode(code);
  if (code == stock_.code()) return;
  stock_.reset(code, QStringLiteral("HKG"));
  line_.wantOnly(code);
}

void CMiniQuoteView::showStock() {
  panels_.display(stock_.shown(), stock_.isStale());
  name_->setName(nameLine(), stock_.shown().isSuspended());
}

QString CMiniQuoteView::nameLine() const {
  if (!line_.distributor()) return textOf(Text::InputServerAndPort);
  const std::optional<StockRecord>& stock = stock_.shown().stock;
  if (stock_.isUnknown()) {  // the trading server may still know it, as one of the grey market
    const CSymbol* symbol = stock_.shown().symbol;
    return symbol ? symbol->SymbolShortName : textOf(Text::NoQuotesHaveCome);
  }
  if (!stock) return {};
  const int language = theApp().GetLanguage();
  const QString chinese = language == 1 ? stock->name1 : language == 2 ? stock->name2 : QString();
  return stock->shortName.trimmed() + u' ' + chinese.trimmed();
}

void CMiniQuoteView::showMarket() {
  const CDistributorThread* distributor = line_.distributor();
  lamp_->setState(line_.state());
  lamp_->setVisible(distributor && line_.state() != LineState::Connected);
  // After a reconnect, the figures are old until the index is registered again.
  market_->setStale(line_.state() == LineState::CutOff || !distributor || !distributor->IsIndexRegistered());
  market_->ShowIndexPanel(distributor ? distributor->GetIndexValues() : CDistributorThread::IndexValues(),
                          distributor ? distributor->GetMarketTurnover() : 0);
}

void CMiniQuoteView::fillPad(OrderSide side, double price) {
  if (stock_.code().isEmpty()) return;
  isTooEarly_ = pressedAt_ < followedAt_ + platform::kTimeToSee;
  if (isTooEarly_) return;  // the click was for the former stock
  orderOpeners().OpenOrderFromQuote(
      {.exchange = stock_.exchange(),
       .symbol = stock_.code(),
       .price = price,
       .side = side,
       .isChoiceCertain = !stock_.isStale()});  // a price from before a broken link may be far from the market
}

// Shows the tip after the release, which would close one that was shown with the press.
void CMiniQuoteView::mouseReleaseEvent(QMouseEvent* event) {
  if (!std::exchange(isTooEarly_, false)) return CProcessorView::mouseReleaseEvent(event);
  QToolTip::showText(event->globalPosition().toPoint(), look::plainTip(textOf(Text::RowsHaveMoved)), this);
}
