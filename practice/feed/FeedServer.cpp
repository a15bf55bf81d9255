#include "practice/feed/FeedServer.h"

#include <QRandomGenerator>

#include <algorithm>

#include "net/feed/CMDFConnector.h"
#include "net/records/MarketRecords.h"
#include "net/records/OddLotRecords.h"
#include "practice/PracticeMarket.h"
#include "practice/feed/QuoteRecords.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int kFiguresMs = 1000;
constexpr int kLateMs = 15'000;  // in place of the fifteen minutes of a real market
const QString kIndexCode = u"0000100"_s;

const FeedTopic kIndex{u"OMDC"_s, u"I"_s, kIndexCode};
const FeedTopic kTurnovers[] = {{u"OMDC"_s, u"T"_s, u"MAIN"_s},
                                {u"OMDC"_s, u"T"_s, u"GEM"_s},
                                {u"OMDC"_s, u"T"_s, u"ETS"_s},
                                {u"OMDC"_s, u"T"_s, u"NASD"_s}};
const FeedTopic kContracts[] = {{u"TAVRO"_s, u"F"_s, u"HSIF1"_s}, {u"TAVRO"_s, u"F"_s, u"HSIF2"_s}};

FeedTopic oddLotsOf(const Instrument& instrument) { return {u"OMDC"_s, u"O"_s, feedCode(instrument)}; }

QByteArray oddLotRecord(const Instrument& instrument, const OddLotOrder& order) {
  return writeRecord(OddLotOrderRecord{.code = feedCode(instrument).toInt(),
                                       .orderId = order.id,
                                       .price = quint32(order.price / (PriceUnit / 1000)),
                                       .quantity = quint32(order.quantity),
                                       .broker = quint16(order.broker),
                                       .side = quint16(order.isBuy ? 0 : 1)},
                     'A');
}

}  // namespace

FeedServer::FeedServer(PracticeMarket& market)
    : market_(market),
      events_{.onLogon = [this](FeedClient& client, const QStringList& sources) { greet(client, sources); },
              .onSubscribe = [this](FeedClient& client, const FeedTopic& topic) { sendState(client, topic); },
              .onGone =
                  [this](FeedClient& client) {
                    std::erase_if(clients_, [&](const auto& one) { return one.get() == &client; });
                  }},
      oddLots_(
          [this](const Instrument& instrument, const OddLotOrder& order) {
            tell(oddLotsOf(instrument), [&] { return oddLotRecord(instrument, order); });
          },
          [this](const Instrument& instrument, const OddLotOrder& order) {
            tell(oddLotsOf(instrument), [&] {
              return writeRecord(
                  OddLotGoneRecord{
                      .code = feedCode(instrument).toInt(), .orderId = order.id, .side = quint16(order.isBuy ? 0 : 1)},
                  'A');
            });
          }),
      // The time: higher than any number that a client has seen in an earlier run.
      sequence_(quint64(QDateTime::currentMSecsSinceEpoch())) {
  figures_.callOnTimeout([this] { tellFigures(); });
  figures_.start(kFiguresMs);
  late_.callOnTimeout([this] { tellLateQuotes(); });
  late_.start(kLateMs);
}

FeedServer::~FeedServer() {
  // Destroyed at once, not later: data that a client still sends must not reach a destroyed market.
  for (auto& client : clients_) std::default_delete<FeedClient>()(client.release());
}

void FeedServer::incomingConnection(qintptr handle) {
  auto socket = std::make_unique<QTcpSocket>();
  if (!socket->setSocketDescriptor(handle)) return;
  clients_.emplace_back(new FeedClient(std::move(socket), events_, cutAfterSent));
}

void FeedServer::greet(FeedClient& client, const QStringList& sources) {
  for (const QString& source : sources) {
    const char code = GetFeedSourceCode(source);
    if (code == '0') continue;
    client.send(writeRecord(MarketStatusRecord{.market = code == 'E' ? u"HSIF"_s : u"MAIN"_s, .isReady = true}, code));
  }
}

void FeedServer::sendState(FeedClient& client, const FeedTopic& topic) {
  const char source = GetFeedSourceCode(topic.source);
  if (QStringList{u"I"_s, u"T"_s, u"F"_s}.contains(topic.kind)) {
    const QByteArray record = figure(topic);
    if (!record.isEmpty()) client.send(record);
    return;
  }
  const Instrument* instrument = findByFeedCode(market_.instruments, topic.source, topic.code);
  if (!instrument) return;
  if (topic.kind == u"O") {
    for (const OddLotOrder& order : oddLots_.of(*instrument)) client.send(oddLotRecord(*instrument, order));
  } else if (topic.kind == u"B") {
    client.send(boardPricesRecord(*instrument, source));
  } else {
    client.send(stockRecord(*instrument, source));
    if (source == 'N') {
      const Quote& late = lateQuotes_.try_emplace(instrument, instrument->quote).first->second;
      client.send(usQuoteRecord(*instrument, late, true));
      client.send(usQuoteRecord(*instrument, instrument->quote, false));
    } else {
      client.send(quoteRecord(*instrument, source, ++sequence_));
    }
  }
}

template <class Make>
void FeedServer::tell(const FeedTopic& topic, Make make) {
  QByteArray record;
  for (const auto& client : clients_) {
    if (!client->wants(topic)) continue;
    if (record.isEmpty()) record = make();
    client->send(record);
  }
}

void FeedServer::onTrade(const Instrument& instrument) {
  if (clients_.empty()) return;
  const QString code = feedCode(instrument);
  for (const QString& source : feedSources(instrument)) {
    const char sourceCode = GetFeedSourceCode(source);
    tell({source, u"E"_s, code}, [&] {
      return sourceCode == 'N' ? usQuoteRecord(instrument, instrument.quote, false)
                               : quoteRecord(instrument, sourceCode, ++sequence_);
    });
    tell({source, u"B"_s, code}, [&] { return boardPricesRecord(instrument, sourceCode); });
  }
}

void FeedServer::tellLateQuotes() {
  for (auto& [instrument, quote] : lateQuotes_) {
    tell({u"NLS"_s, u"E"_s, instrument->symbol}, [&] { return usQuoteRecord(*instrument, quote, true); });
    quote = instrument->quote;
  }
}

qint64 FeedServer::turnoverOf(const QString& market) const {
  double turnover = 0;
  for (const Instrument& instrument : market_.instruments.all()) {
    if (instrument.exchange != u"HKG" || instrument.isGrey) continue;
    const bool isGem = instrument.symbol.startsWith(u"08");
    if (market == (isGem ? u"GEM" : u"MAIN")) turnover += instrument.quote.turnover;
  }
  return qint64(turnover * 1000);
}

// Empty when there is no such figure.
QByteArray FeedServer::figure(const FeedTopic& topic) const {
  const MarketIndex& index = market_.prices.indices().front();
  if (topic == kIndex) {
    return writeRecord(IndexRecord{.index = kIndexCode,
                                   .value = qint64(index.value * 10000),
                                   .change = qint64((index.value - index.close) * 10000)},
                       'A');
  }
  if (topic.kind == u"T") {
    return writeRecord(TurnoverRecord{.market = topic.code, .turnover = turnoverOf(topic.code)}, 'A');
  }
  const auto contract = std::find(std::begin(kContracts), std::end(kContracts), topic);
  if (contract == std::end(kContracts)) return {};
  // Contracts cost a little less than the index, the later one even less.
  const int number = int(contract - std::begin(kContracts)) + 1;
  return writeRecord(IndexContractRecord{.contract = number,
                                         .price = qint32(index.value) - 12 * number,
                                         .previousPrice = qint32(index.close) - 12 * number},
                     'E');
}

void FeedServer::tellFigures() {
  const auto tellOne = [this](const FeedTopic& topic) { tell(topic, [&] { return figure(topic); }); };
  tellOne(kIndex);
  std::for_each(std::begin(kTurnovers), std::end(kTurnovers), tellOne);
  std::for_each(std::begin(kContracts), std::end(kContracts), tellOne);
}

void FeedServer::beginDay() {
  lateQuotes_.clear();
  for (const char what : {'1', '6'}) sendToAll(writeRecord(ResetRecord{.what = what}, 'A'));
  // Clients subscribe again when the market is ready.
  sendToAll(writeRecord(MarketStatusRecord{.market = u"MAIN"_s, .isReady = true}, 'A'));
  sendToAll(writeRecord(MarketStatusRecord{.market = u"HSIF"_s, .isReady = true}, 'E'));
  // Clients that stay subscribed get the new closing prices.
  for (const auto& client : clients_)
    for (const FeedTopic& topic : client->topics())
      if (topic.kind == u"E" || topic.kind == u"B") sendState(*client, topic);
}

void FeedServer::sendToAll(const QByteArray& record) {
  for (const auto& client : clients_) client->send(record);
}

void FeedServer::changeKeys() {
  QByteArray random(2 * FeedCipher::KeyLength, '\0');
  QRandomGenerator::system()->generate(random.begin(), random.end());
  random[0] = char(random[0] | 1);  // a key that begins with 0 would mean "no key"
  for (const auto& client : clients_) {
    client->changeKey(random.first(FeedCipher::KeyLength), random.last(FeedCipher::KeyLength));
  }
}

void FeedServer::cutAll() {
  for (const auto& client : clients_) client->cut();
}
