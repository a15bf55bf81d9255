#include "quotes/connect/CQuoteSSEView.h"

#include <QBoxLayout>

#include "controls/button/CColorButton.h"
#include "controls/text/CPriceStatic.h"
#include "controls/text/CScrollerCtrl.h"
#include "quotes/connect/CMultiQuoteController.h"
#include "quotes/panels/CodeEdit.h"
#include "quotes/panels/LineControls.h"
#include "quotes/panels/QuoteColours.h"
#include "quotes/panels/QuoteTable.h"
#include "quotes/panels/StockName.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"
#include "trading/OrderOpeners.h"

namespace {

constexpr int kSymbolLength = 6;

CPriceStatic* tilePrice(int width, int height) {
  auto* price = new CPriceStatic;
  QFont large;
  large.setPixelSize(18);
  large.setWeight(QFont::Medium);
  price->setFont(large);
  price->setAlignment(Qt::AlignCenter);
  price->setMinimumWidth(width);
  price->setFixedHeight(height);
  price->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);  // a longer price moves nothing else
  return price;
}

}  // namespace

CQuoteSSEView::CQuoteSSEView()
    : ticker_(new CScrollerCtrl),
      lamp_(new LineLamp(texts)),
      code_(new CodeEdit(texts, 62)),
      nominal_(tilePrice(94, look::kDialogField)),
      change_(new QuoteTable(1, {{76, Qt::AlignLeft}})),
      feed_(*this, CMultiQuoteController::feedSource) {
  captionIcon = look::Icon::Quote;
  code_->setMaxLength(kSymbolLength);
  code_->setFixedHeight(look::kDialogField);
  change_->setPlain();
  ticker_->setWrap(false);
  ticker_->setPeriods(30, 2500);
  for (QWidget* line : std::initializer_list<QWidget*>{ticker_, lamp_}) line->setFixedHeight(look::kSizes[0].icon);

  auto* stock = new QHBoxLayout;
  stock->setSpacing(0);
  stock->addWidget(code_);
  stock->addWidget(nominal_, 1);
  stock->addWidget(change_, 1);
  auto* sides = new QHBoxLayout;
  for (const BookSide side : {BookSide::Bid, BookSide::Ask}) sides->addLayout(buildSide(side), 1);
  auto* page = new QVBoxLayout(this);
  page->setContentsMargins(6, 6, 6, 6);
  page->setSpacing(4);
  page->addLayout(stock);
  page->addLayout(sides);
  page->addWidget(ticker_);
  page->addWidget(lamp_, 0, Qt::AlignLeft);

  connect(code_, &CodeEdit::entered, this, [this] {
    if (const QString typed = code_->text().trimmed(); !typed.isEmpty()) ChangeSymbol(connectSymbol(typed));
  });
  connect(ticker_, &CScrollerCtrl::scrolledOut, this, [this] {
    ++tickerTurn_;
    showTicker();
  });
  connect(&feed_, &FeedUser::stateChanged, this, [this] { stock_.setLine(feed_.state()); });
  feed_.on<StockRecord>([this](const StockRecord& record) { takeStock(record); });
  feed_.onQuote([this](SealedQuote quote) { stock_.take(std::move(quote)); });
}

QLayout* CQuoteSSEView::buildSide(BookSide side) {
  const bool isBid = side == BookSide::Bid;
  auto* button = texts.caption(new CColorButton, isBid ? Text::QuickSell : Text::QuickBuy);
  button->SetGradientColors(isBid ? look::kSell : look::kBuy);
  button->setFixedHeight(look::kDialogField);
  button->setAutoDefault(true);
  connect(button, &QPushButton::clicked, this, [this, side] { fillPad(side); });
  auto* column = new QVBoxLayout;
  column->addWidget(best_[size_t(side)] = tilePrice(116, 34));
  column->addWidget(button);
  return column;
}

void CQuoteSSEView::OnInitialUpdate() {
  AttachProcessor(false);
  CChildFrame& frame = *GetParentFrame();
  frame.fixSize();
  frame.whenClosed([this] { theApp().ReleaseSSEQuoteWindow(borrowed_); });
  feed_.join();
  showStock();
  code_->setFocus();
}

void CQuoteSSEView::OnLanguageChanged() {
  texts.apply();
  showStock();
}

void CQuoteSSEView::borrow(const QString& symbol) {
  ChangeSymbol(symbol);
  borrowed_ = symbol;
}

void CQuoteSSEView::ChangeSymbol(const QString& symbol) {
  code_->showCode(symbol);
  if (symbol == stock_.code()) return;
  borrowed_.clear();
  stock_.reset(symbol, connectExchange(symbol));
  feed_.wantOnly(symbol);
}

void CQuoteSSEView::takeStock(const StockRecord& stock) {
  stock_.setExchange(stock.market.trimmed() == u"ASZR" ? QStringLiteral("SZSE") : QStringLiteral("SSE"));
  stock_.take(stock);
  tickerTurn_ = 0;
}

void CQuoteSSEView::showStock() {
  showTitle();
  showPrices();
  showTicker();
  // The lamp is shown in place of the ticker while the feed is not connected.
  const bool isConnected = feed_.state() == LineState::Connected;
  lamp_->setState(feed_.state());
  lamp_->setVisible(!isConnected);
  ticker_->setVisible(isConnected);
}

void CQuoteSSEView::showTitle() {
  const std::optional<StockRecord>& stock = stock_.shown().stock;
  QString title = textOf(Text::SseSzseSingleQuoteTitle);
  if (stock) {
    const bool inEnglish = theApp().GetLanguage() == 0 && !stock->englishName.trimmed().isEmpty();
    title = markSuspended((inEnglish ? stock->englishName : stock->name2).trimmed(), stock->isSuspended);
  }
  if (title == windowTitle()) return;
  setWindowTitle(title);
  GetParentFrame()->updateCaption();
}

void CQuoteSSEView::showPrices() {
  const StockQuote& stock = stock_.shown();
  const bool isStale = stock_.isStale();
  const auto show = [&](CPriceStatic& label, const PriceTrend& price, const QColor& ink, const QColor& ground) {
    label.setText(stock.quote ? quotedPrice(fromThousandths(price.last)) : QString());
    label.SetColors(isStale ? look::kInkOff : ink, ground);
  };
  const double change = stock.change().value_or(0);
  const QColor ink = change > 0 ? quoted::kTileRise : change < 0 ? quoted::kTileFall : look::kInk;
  show(*nominal_, stock.nominal, ink, look::kWindow);
  show(*best_[size_t(BookSide::Bid)], stock.bid, look::kInk, quoted::kTileBid);
  show(*best_[size_t(BookSide::Ask)], stock.ask, look::kInk, quoted::kTileAsk);

  QuoteCell moved{.text = stock.change() ? quotedPrice(change) : QString(), .ink = ink, .isBold = true};
  if (change != 0) moved.icon = change > 0 ? look::Icon::Up : look::Icon::Down;
  change_->setStale(isStale);
  change_->setCell(0, 0, moved);
}

void CQuoteSSEView::showTicker() {
  if (stock_.isUnknown()) return ticker_->SetText(textOf(Text::NoQuotesHaveCome));
  const StockQuote& stock = stock_.shown();
  const std::pair<int, double> turns[] = {{Text::PreviousClose, stock.previousClose()},
                                          {Text::High, fromThousandths(stock.high.last)},
                                          {Text::Low, fromThousandths(stock.low.last)}};
  const auto& [labelId, price] = turns[size_t(tickerTurn_) % std::size(turns)];
  const bool isKnown = std::ranges::any_of(turns, [](const auto& turn) { return turn.second != 0; });
  ticker_->SetText(isKnown ? textOf(labelId) + QStringLiteral(": ") + quotedPrice(price) : QString());
}

void CQuoteSSEView::fillPad(BookSide side) {
  code_->setFocus();
  if (stock_.code().isEmpty()) return;
  orderOpeners().OpenOrderFromQuote({.exchange = stock_.exchange(),
                                     .symbol = stock_.code(),
                                     .price = stock_.shown().priceAtLevel(side, 0),
                                     .side = side == BookSide::Bid ? SellSide : BuySide});
}
