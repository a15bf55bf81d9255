#include "quotes/greymarket/CCorvanMartQuoteView.h"

#include <QBoxLayout>
#include <QComboBox>
#include <QLabel>
#include <QRegularExpression>
#include <QStandardItemModel>

#include "controls/button/TextLink.h"
#include "model/GreyMarket.h"
#include "model/records/RecordText.h"
#include "net/records/MarketRecords.h"
#include "quotes/disclaimers/Disclaimers.h"
#include "quotes/greymarket/MartOrderBox.h"
#include "quotes/panels/AlertMenu.h"
#include "quotes/panels/BookPanels.h"
#include "quotes/panels/DayFigures.h"
#include "quotes/panels/LineControls.h"
#include "quotes/panels/StockName.h"
#include "quotes/panels/TradeTable.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"
#include "trading/OrderCounter.h"

namespace {

std::vector<FigureRow> martFigures(const StockQuote&) {
  using namespace figures;
  return {kHigh, kLow, kNominal, kChange, kChangePercent, kListingPrice, kOpen, kTurnover, kVolume, kLotSize};
}

const QString& inUsersLanguage(const QString& english, const QString& traditional, const QString& simplified) {
  const int language = theApp().GetLanguage();
  return language == 1 ? traditional : language == 2 ? simplified : english;
}

// Finds codes that are typed without leading zeros.
struct GreyStocks : QStandardItemModel {
  using QStandardItemModel::QStandardItemModel;
  QModelIndexList match(const QModelIndex& start, int role, const QVariant& text, int hits,
                        Qt::MatchFlags how) const override {
    if (!how.testFlag(Qt::MatchStartsWith)) return QStandardItemModel::match(start, role, text, hits, how);
    const QString typed = QStringLiteral("^0*") + QRegularExpression::escape(text.toString());
    return QStandardItemModel::match(start, role, typed, hits, Qt::MatchRegularExpression | Qt::MatchWrap);
  }
};

QComboBox* martChoice(FormTexts& texts, int tipId, int width) {
  auto* list = new QComboBox;
  list->setFixedSize(width, look::kDialogField);
  list->setFocusPolicy(Qt::StrongFocus);
  texts.tip(list, tipId);
  return list;
}

}  // namespace

CCorvanMartQuoteView::CCorvanMartQuoteView()
    : stocks_(martChoice(texts, Text::Symbol, 72)),
      brokers_(martChoice(texts, Text::GreyMarketBroker, 110)),
      name_(new StockName),
      box_(new MartOrderBox(texts, [this] { return stock_.shown().symbol; })),
      provider_(new QLabel),
      disclaimer_(new TextLink),
      counter_(theApp().m_features.get<OrderCounters>().open(*this, box_->mainFields() << stocks_)) {
  captionIcon = look::Icon::Quote;
  stocks_->setModel(new GreyStocks(stocks_));
  texts.title(this, Text::GreyMarketTradingMartMenu);
  auto* page = new QVBoxLayout(this);
  page->setContentsMargins(6, 6, 6, 4);
  page->setSpacing(4);
  page->addLayout(buildHead());
  auto* panels = new QHBoxLayout;
  page->addLayout(panels, 1);
  panels->addLayout(buildSummary());
  for (const BookSide side : {BookSide::Bid, BookSide::Ask}) panels->addLayout(buildSide(side), 1);
  page->addLayout(buildFoot());

  connect(box_, &MartOrderBox::submitted, this, &CCorvanMartQuoteView::SubmitOrder);
  counter_->onSendingChanged = [this] {
    for (const OrderSide side : {BuySide, SellSide}) box_->showSending(side, counter_->isSending(side));
  };
  counter_->onAccepted = [this] { box_->clear(); };
  counter_->onRefused = [this](OrderCounter::Field field) {
    using enum OrderCounter::Field;
    field == Symbol ? box_->clear() : field == Price ? box_->refusePrice() : box_->refuseQuantity();
  };
  readRecords();
}

CCorvanMartQuoteView::~CCorvanMartQuoteView() = default;

QLayout* CCorvanMartQuoteView::buildHead() {
  for (QComboBox* list : {stocks_, brokers_})
    connect(list, &QComboBox::activated, this, &CCorvanMartQuoteView::LoadSymbol);
  auto* row = new QHBoxLayout;
  row->addWidget(stocks_);
  row->addWidget(name_, 1);
  row->addWidget(brokers_);
  return row;
}

QLayout* CCorvanMartQuoteView::buildSummary() {
  auto* summary = panels_.add(new SummaryTable(10, martFigures));
  const auto priceAt = [this, summary](int row) {
    const FigureRow& figure = summary->figureAt(row);
    return figure.price ? figure.price(stock_.shown()) : 0;
  };
  connect(summary, &QuoteTable::clicked, this, [=, this](int row) {
    if (summary->figureAt(row).labelId != figures::kLotSize.labelId) return SetPrice(priceAt(row));
    if (stock_.shown().symbol) box_->setQuantity(stock_.shown().lotSize());
  });
  connect(summary, &QuoteTable::menuRequested, this, [=, this](int row, const QPoint& at) {
    offerPriceAlert(*this, at, stock_.code(), priceAt(row), summary->figureAt(row).isBaseOfChange);
  });
  auto* latest = panels_.add(new TradeTable(4, {trades::kTime, trades::kQuantity, trades::kPrice}));
  latest->setBands(look::kZoneA.band, look::kWindow);

  auto* column = new QVBoxLayout;
  column->addWidget(summary, 1);
  column->addLayout(bookColumn(texts, Text::TradeRecord, {latest}));
  column->addWidget(box_);
  return column;
}

QLayout* CCorvanMartQuoteView::buildSide(BookSide side) {
  const bool isBid = side == BookSide::Bid;
  const auto priceAt = [this, side](int level) { return stock_.shown().priceAtLevel(side, level); };
  auto* best = panels_.add(new BestPrice(side));
  auto* depth = panels_.add(new DepthTable(side, 5));
  connect(best, &QuoteTable::clicked, this, [=, this] { SetPrice(priceAt(0)); });
  connect(depth, &QuoteTable::clicked, this, [=, this](int row) { SetPrice(priceAt(row)); });
  connect(depth, &QuoteTable::menuRequested, this,
          [=, this](int row, const QPoint& at) { offerPriceAlert(*this, at, stock_.code(), priceAt(row), false); });

  auto* column = new QVBoxLayout;
  column->addLayout(bookColumn(texts, isBid ? Text::BidCapitals : Text::AskCapitals, {best, depth}));
  column->addLayout(bookColumn(texts, isBid ? Text::BidQueue : Text::AskQueue,
                               {panels_.add(new QueueTable(side, 14, 3, Text::NorlaMenu))}),
                    1);
  return column;
}

QLayout* CCorvanMartQuoteView::buildFoot() {
  provider_->setTextFormat(Qt::PlainText);
  provider_->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);
  connect(disclaimer_, &QAbstractButton::clicked, this, &CCorvanMartQuoteView::showDisclaimer);
  auto* row = new QHBoxLayout;
  row->setSpacing(8);
  row->addWidget(texts.caption(disclaimer_, Text::Disclaimer));
  row->addWidget(provider_, 1);
  row->addLayout(feedControls(texts, feed_));
  return row;
}

void CCorvanMartQuoteView::readRecords() {
  feed_.on<StockRecord>([this](const StockRecord& stock) { takeStock(stock); });
  feed_.onQuote([this](SealedQuote quote) { stock_.take(std::move(quote)); });
  // Asks again when the market begins: these sources ignore earlier subscriptions.
  feed_.on<MarketStatusRecord>([this](const MarketStatusRecord& status) {
    if (status.market == u"MAIN" && status.isReady) feed_.askAgain();
  });
  connect(&feed_, &FeedUser::stateChanged, this, [this] { stock_.setLine(feed_.state()); });
}

void CCorvanMartQuoteView::OnInitialUpdate() {
  AttachProcessor(true);
  GetParentFrame()->fixSize();
  fillChoices();
  feed_.join();
}

void CCorvanMartQuoteView::OnApiPush(const CApiReplyData& push) {
  const bool isOfStocks =
      push.API == u"PUSH_MST_CHG" && push.element.attr("TBL") == u"Symbol" && push.element.attr("K1") == u"HKG";
  // With a delay, since the instrument itself is still to be loaded.
  if (isOfStocks || push.API.startsWith(u"PUSH_CLNT_GREY_MKT_"))
    refill_.startOnce(std::chrono::milliseconds(200), [this] { fillChoices(); });
}

void CCorvanMartQuoteView::OnModelChanged(const ModelChanges& changes) {
  if (changes.days) fillChoices();  // stocks that are listed by now have left the grey market
}

void CCorvanMartQuoteView::OnLanguageChanged() {
  texts.apply();
  fillChoices();
}

// Keeps the chosen stock and broker, so that a half typed order never changes to another one.
void CCorvanMartQuoteView::fillChoices() {
  if (stocks_->count() > 0) chosenCode_ = stocks_->currentText();
  if (brokers_->count() > 0) chosenBroker_ = brokers_->currentData().toString();
  stocks_->clear();
  stocks_->addItems(greyStocksOfToday());
  stocks_->setCurrentIndex(std::max(0, stocks_->findText(chosenCode_)));
  brokers_->clear();
  for (const CGreyMktBroker* one : greyBrokersOfUser())
    brokers_->addItem(one->GetName(theApp().GetLanguage()), one->GMBrk);
  brokers_->setCurrentIndex(std::max(0, brokers_->findData(chosenBroker_)));
  if (brokers_->currentData().toString() != chosenBroker_) box_->clear();
  LoadSymbol();
}

QString CCorvanMartQuoteView::GetSelectedCode() const { return normalHongKongCode(stocks_->currentText()); }

const CGreyMktBroker* CCorvanMartQuoteView::selectedBroker() const {
  return theModel().system.GetGreyMarketBroker(brokers_->currentData().toString());
}

QString CCorvanMartQuoteView::GetSelectedSource() const {
  return selectedBroker() ? selectedBroker()->MDFSource : QString();
}

void CCorvanMartQuoteView::LoadSymbol() {
  const QString code = GetSelectedCode(), source = GetSelectedSource();
  if (code != stock_.code() || source != feed_.source()) {
    feed_.setSource(source);
    feed_.wantOnly(source.isEmpty() ? QString() : code);
    stock_.reset(code, QStringLiteral("HKG"));
    box_->clear();
  }
  showStock();
  showProvider();
}

// The source DRAV has unreliable names and lot sizes: the trading server's are used instead.
void CCorvanMartQuoteView::takeStock(StockRecord stock) {
  if (feed_.source() == u"DRAV") {
    stock.shortName.clear();
    stock.name1.clear();
    stock.lotSize = 0;
  }
  stock_.take(stock);
}

void CCorvanMartQuoteView::showStock() {
  panels_.display(stock_.shown(), stock_.isStale());
  name_->setName(nameLine(), stock_.shown().isSuspended());
}

QString CCorvanMartQuoteView::nameLine() const {
  if (stocks_->count() == 0 && theModel().AllLoaded) return textOf(Text::NoGreyStocksToday);
  const StockQuote& shown = stock_.shown();
  const bool isNamedByFeed = shown.stock && !shown.stock->shortName.isEmpty();
  if (!isNamedByFeed && !shown.symbol) return {};
  const QString english = (isNamedByFeed ? shown.stock->shortName : shown.symbol->SymbolShortName).trimmed();
  const QString local =
      isNamedByFeed ? localText(theApp().GetLanguage(), english, shown.stock->name1, shown.stock->name2).trimmed()
                    : shown.symbol->GetName().trimmed();
  return local == english ? english : english + u' ' + local;
}

void CCorvanMartQuoteView::showProvider() {
  const CGreyMktBroker* broker = selectedBroker();
  provider_->setText(broker ? inUsersLanguage(broker->Provider, broker->Provider1, broker->Provider2) : QString());
  disclaimer_->setVisible(broker);
}

void CCorvanMartQuoteView::showDisclaimer() const {
  const CGreyMktBroker* broker = selectedBroker();
  if (!broker) return;
  CCorvanMartDisclaimerDlg dialog;
  dialog.SetText(inUsersLanguage(broker->Disclaimer, broker->Disclaimer1, broker->Disclaimer2));
  dialog.exec();
}

void CCorvanMartQuoteView::SetPrice(double price) {
  if (stock_.shown().symbol && price > 0) box_->SetPrice(price);
}

void CCorvanMartQuoteView::SubmitOrder(OrderSide side) {
  if (brokers_->count() == 0) return;
  counter_->place({.kind = CounterOrder::Kind::GreyMarket,
                   .code = stock_.code(),
                   .side = side,
                   .price = box_->price(),
                   .quantity = box_->quantity(),
                   .greyBroker = brokers_->currentData().toString()});
}
