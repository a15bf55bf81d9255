#include "practice/feed/QuoteRecords.h"

#include <algorithm>

#include "net/feed/CMDFConnector.h"
#include "net/records/OddLotRecords.h"
#include "net/records/StockRecords.h"
#include "net/records/UsQuoteRecords.h"

using namespace Qt::StringLiterals;

namespace {

constexpr size_t kQueueCells = 40;

// The feeds of Hong Kong and China count in thousandths; US prices are as fine as our own.
quint32 thousandths(Price price) { return quint32(price / (PriceUnit / 1000)); }

// The brokers at the best price, then those at the next prices, each group behind its distance in spreads.
std::vector<QuoteRecord::Queued> queueOf(const std::array<Quote::Level, Quote::Depth>& levels) {
  std::vector<QuoteRecord::Queued> queue;
  for (size_t away = 0; away < levels.size() && queue.size() < kQueueCells; ++away) {
    if (away > 0) queue.push_back({quint16(away), 'S'});
    for (const int broker : levels[away].brokers) queue.push_back({quint16(broker), 'B'});
  }
  queue.resize(std::min(queue.size(), kQueueCells));
  return queue;
}

void copyLevels(const std::array<Quote::Level, Quote::Depth>& from, std::array<QuoteRecord::Level, 10>& to) {
  std::transform(from.begin(), from.end(), to.begin(), [](const Quote::Level& level) {
    return QuoteRecord::Level{.orders = level.orders, .quantity = level.quantity};
  });
}

}  // namespace

QStringList feedSources(const Instrument& instrument) {
  if (instrument.isGrey) return {u"CORVAN"_s, u"NORLA"_s, u"DRAV"_s};
  if (instrument.isMainland()) return {u"OMDCC"_s};
  return {instrument.exchange == u"USEX" ? u"NLS"_s : u"OMDC"_s};
}

QString feedCode(const Instrument& instrument) { return NormalizeFeedCode(instrument.symbol); }

const Instrument* findByFeedCode(Instruments& instruments, const QString& source, const QString& code) {
  const auto find = [&](const char* exchange, int digits) {
    const Instrument* found = instruments.find(QLatin1StringView(exchange), code.rightJustified(digits, u'0'));
    return found && feedSources(*found).contains(source) ? found : nullptr;
  };
  if (source == u"NLS") return find("USEX", 0);
  if (source != u"OMDCC") return find("HKG", 5);
  const Instrument* shanghai = find("SSE", 6);
  return shanghai ? shanghai : find("SZSE", 6);
}

QByteArray stockRecord(const Instrument& instrument, char source) {
  if (instrument.exchange == u"USEX") return writeRecord(UsSymbolRecord{instrument.symbol}, source);
  const char* market = instrument.exchange == u"SSE" ? "ASHR" : instrument.exchange == u"SZSE" ? "ASZR" : "MAIN";
  return writeRecord(StockRecord{.code = feedCode(instrument),
                                 .market = QLatin1StringView(market),
                                 .shortName = instrument.shortName,
                                 .englishName = instrument.name,
                                 .name1 = instrument.name1,
                                 .name2 = instrument.name2,
                                 .currency = instrument.currency,
                                 .lotSize = instrument.lotSize,
                                 .spreadTable = instrument.spreadCode.toDouble(),
                                 .previousClose = toDouble(instrument.close),
                                 .isSuspended = instrument.isSuspended,
                                 .hasVolatilityControl = instrument.hasVolatilityControl,
                                 .hasClosingAuction = instrument.hasClosingAuction},
                     source);
}

QByteArray quoteRecord(const Instrument& instrument, char source, quint64 sequence) {
  const Quote& quote = instrument.quote;
  QuoteRecord record{.sequence = sequence,
                     .code = feedCode(instrument).toInt(),
                     .nominal = thousandths(quote.last),
                     .bid = thousandths(quote.bid),
                     .ask = thousandths(quote.ask),
                     .volume = quote.volume,
                     .turnover = qint64(quote.turnover * (instrument.isMainland() ? 1000 : 1)),
                     .high = thousandths(quote.high),
                     .low = thousandths(quote.low),
                     .open = thousandths(quote.open),
                     .bidQueue = queueOf(quote.bids),
                     .askQueue = queueOf(quote.asks)};
  copyLevels(quote.bids, record.bids);
  copyLevels(quote.asks, record.asks);
  for (const Quote::Trade& trade : quote.trades) {
    record.trades.push_back({.minute = quint16(trade.minute),
                             .quantity = quint32(trade.quantity),
                             .price = thousandths(trade.price),
                             .side = trade.side});
  }
  return writeRecord(record, source);
}

QByteArray usQuoteRecord(const Instrument& instrument, const Quote& quote, bool isDelayed) {
  const double change = toDouble(quote.last - instrument.close);
  const UsQuoteRecord::Phase phase{
      .bid = quint32(quote.bid),
      .bidQueue = quint32(quote.bids[0].quantity),
      .ask = quint32(quote.ask),
      .askQueue = quint32(quote.asks[0].quantity),
      .nominal = quint32(quote.last),
      .averagePrice = quote.volume > 0 ? std::llround(quote.turnover / double(quote.volume) * 1e8) : 0,
      .change = qint32(toPrice(change)),
      .changePercent = qint32(toPrice(change / toDouble(instrument.close) * 100))};
  return writeRecord(UsQuoteRecord{.phase = 2,
                                   .timeliness = isDelayed ? 'D' : 'R',
                                   .symbol = instrument.symbol,
                                   .regular = phase,
                                   .open = quint32(quote.open),
                                   .high = quint32(quote.high),
                                   .low = quint32(quote.low),
                                   .previousClose = quint32(instrument.close),
                                   .close = quint32(quote.last),
                                   .volume = quote.volume},
                     GetFeedSourceCode(u"NLS"_s));
}

QByteArray boardPricesRecord(const Instrument& instrument, char source) {
  const Quote& quote = instrument.quote;
  return writeRecord(BoardPricesRecord{.code = feedCode(instrument).toInt(),
                                       .nominal = thousandths(quote.last),
                                       .bid = thousandths(quote.bid),
                                       .ask = thousandths(quote.ask)},
                     source);
}
