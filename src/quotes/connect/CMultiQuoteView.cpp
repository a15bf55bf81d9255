#include "quotes/connect/CMultiQuoteView.h"

#include "core/AppMessages.h"
#include "net/feed/CMDFConnector.h"
#include "quotes/connect/CMultiQuoteController.h"
#include "quotes/feed/StockQuote.h"
#include "quotes/lists/QuoteColumns.h"
#include "quotes/panels/CodeEdit.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"

CMultiQuoteView::CMultiQuoteView()
    : QuoteListView({.zone = Zone::HongKong,
                     .titleId = Text::SseSzseMultiQuoteTitle,
                     .icon = look::Icon::Quote,
                     .feedSource = CMultiQuoteController::feedSource,
                     .settingStem = QStringLiteral("HV_MULTIQUOTE"),
                     .longestCode = 6,
                     .columns = quoteColumn::ofMainland()}),
      controller_(theApp().m_features.get<CMultiQuoteController>()) {
  feed().on<StockRecord>([this](const StockRecord& stock) { takeStock(stock); });
  feed().onQuote([this](const SealedQuote& sealed) {
    if (const auto quote = sealed.open()) takeQuote(*quote);
  });
}

void CMultiQuoteView::OnInitialUpdate() {
  AttachProcessor(false);
  QuoteListView::OnInitialUpdate();
}

qintptr CMultiQuoteView::onMessage(platform::Message& message) {
  if (message.id != WM_APP_QUOTE_ADD_CODE) return QuoteListView::onMessage(message);
  AddSymbol(QString::number(message.wParam));
  return 0;
}

void CMultiQuoteView::AddSymbol(const QString& text) {
  if (!controller_.hasRoom()) return;
  takeTypedCode(text);
}

void CMultiQuoteView::onCodeTyped(const QString& text) {
  if (!text.isEmpty() && controller_.askForRoom()) AddSymbol(text);
}

void CMultiQuoteView::onSymbolClicked(const CMultiQuoteItem& item) {
  const QString symbol = item.symbol;
  LendRow(item);
  // Without room for a tile, the stock returns to the list: a saved list may be longer than the limit.
  if (!controller_.hasRoom() || !controller_.OpenQuoteSSE(symbol)) SubscribeCode(symbol);
}

void CMultiQuoteView::onRowCountChanged(int rows) { controller_.setListedRows(rows); }

void CMultiQuoteView::takeStock(const StockRecord& stock) {
  CMultiQuoteItem* item = announce(NormalizeFeedCode(stock.code));
  if (!item) return;
  item->symbol = connectSymbol(item->code);
  item->exchange = stock.market == u"ASHR" ? QStringLiteral("SSE") : QStringLiteral("SZSE");
  item->englishName = stock.englishName.trimmed();
  item->traditionalName = item->simplifiedName = stock.name2.trimmed();
  item->isSuspended = stock.isSuspended;
  item->newest.previousClose = stock.previousClose;
}

void CMultiQuoteView::takeQuote(const QuoteRecord& quote) {
  CMultiQuoteItem* item = change(QString::number(quote.code));
  if (!item) return;
  QuoteFigures& figures = item->newest;
  figures.isStale = false;
  figures.nominal = fromThousandths(quote.nominal);
  figures.bid = fromThousandths(quote.bid);
  figures.ask = fromThousandths(quote.ask);
  figures.bidQueue = quote.bids.front().quantity;
  figures.askQueue = quote.asks.front().quantity;
  figures.open = fromThousandths(quote.open);
  figures.high = fromThousandths(quote.high);
  figures.low = fromThousandths(quote.low);
  figures.volume = quote.volume;
  figures.turnover = double(quote.turnover) / 1000;
  if (figures.previousClose == 0 || figures.nominal == 0) return;
  figures.change = figures.nominal - figures.previousClose;
  figures.changePercent = figures.change / figures.previousClose * 100;
}
