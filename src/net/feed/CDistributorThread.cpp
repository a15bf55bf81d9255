#include "net/feed/CDistributorThread.h"

#include <algorithm>

#include "core/AppMessages.h"
#include "core/Numbers.h"
#include "core/XmlElement.h"
#include "net/records/MarketRecords.h"
#include "net/records/StockRecords.h"

namespace {

FeedLogon logon() {
  return {XmlElement("DFLOGON").attr("Type", "0").attr("AdvanceMode", "Y").attr("OMDC", "Y").attr("TAVRO", "Y").text()};
}

// Stocks are known by their number: 00700 and 700 are one.
QString plainCode(const QString& code, const QString& type) {
  return type == "E" || type == "O" ? QString::number(leadingInt(code)) : code;
}
QString stockKey(const QString& code) { return u'E' + plainCode(code, "E"); }

QString request(XmlElement element, const QString& type, const QString& exchange) {
  return element.attr("Type", type).attr("Exg", exchange).text();
}

}  // namespace

CDistributorThread::CDistributorThread(const QString& host, quint16 port)
    : link_(targetId(), {.servers = {QStringLiteral("%1:%2").arg(host).arg(port)},
                         .framing = FeedFraming::EndMarked,
                         .logon = logon,
                         .heartbeat = std::chrono::seconds(35),
                         .heartbeatWhenIdleOnly = true,
                         .compress = true}) {}

bool CDistributorThread::IsUnused() const {
  return std::all_of(codes_.begin(), codes_.end(), [](const Code& code) { return code.own || code.users == 0; });
}

void CDistributorThread::AddListener(platform::TargetId window) {
  if (window && std::find(listeners_.begin(), listeners_.end(), window) == listeners_.end())
    listeners_.push_back(window);
}

void CDistributorThread::RemoveListener(platform::TargetId window) { std::erase(listeners_, window); }

CDistributorThread::Code& CDistributorThread::addUser(const QString& key) {
  Code& code = codes_[key];
  ++code.users;
  return code;
}

int CDistributorThread::releaseUser(const QString& key) {
  const auto found = codes_.find(key);
  if (found == codes_.end()) return 0;
  if (--found->users > 0) return found->users;
  codes_.erase(found);
  return 0;
}

void CDistributorThread::PostRegister(const QString& code, const QString& type, const QString& exchange) {
  const QString plain = plainCode(code, type);
  addUser(type + plain);
  link_.send(request(XmlElement("DFREGISTER").attr("Code", plain), type, exchange));
}

void CDistributorThread::PostUnregister(const QString& code, const QString& type, const QString& exchange) {
  const QString plain = plainCode(code, type);
  if (releaseUser(type + plain) > 0) return;
  link_.send(request(XmlElement("DFUNREGISTER").attr("Code", plain), type, exchange));
}

void CDistributorThread::PostRegisterReplace(const QString& code, const QString& remove, const QString& type,
                                             const QString& exchange) {
  const QString plain = plainCode(code, type);
  const QString old = plainCode(remove, type);
  const bool oldIsFree = releaseUser(type + old) == 0;
  const bool known = codes_.value(type + plain).users > 0;
  const Code& entry = addUser(type + plain);
  if (known) {
    if (oldIsFree) link_.send(request(XmlElement("DFUNREGISTER").attr("Code", old), type, exchange));
    announceCached(plain, entry);
  } else if (oldIsFree) {
    link_.send(request(XmlElement("DFREGISTER_REPLACE").attr("Code", plain).attr("CodeRemove", old), type, exchange));
  } else {
    link_.send(request(XmlElement("DFREGISTER").attr("Code", plain), type, exchange));
  }
}

void CDistributorThread::announceCached(const QString& code, const Code& known) {
  if (!known.quote.isEmpty()) notify(StockNews, code);
  if (!known.detail.isEmpty()) notify(QuoteNews, code);
  postNotices();
}

QByteArray CDistributorThread::GetCachedQuote(const QString& code) const { return codes_.value(stockKey(code)).quote; }

QByteArray CDistributorThread::GetCachedDetail(const QString& code, quint64 newerThan) const {
  const QByteArray record = codes_.value(stockKey(code)).detail;
  const auto quote = readRecord<QuoteKey>(RecordView(record));
  return quote && (newerThan == 0 || quote->sequence > newerThan) ? record : QByteArray();
}

double CDistributorThread::GetMarketTurnover() const {
  const auto [main, gem, ets, others] = turnover_;
  return double(main + ets + others) / 1000;
}

qintptr CDistributorThread::onMessage(platform::Message& message) {
  if (message.id != FeedLink::Records) {
    onState(message.id);
    return 0;
  }
  const auto& batch = *message.payload.get<FeedBatch>();
  for (size_t i = 0; i < batch.size(); ++i) onRecord(batch[i]);
  postNotices();
  link_.takeNext();
  return 0;
}

void CDistributorThread::onState(int state) {
  indexRegistered_ = false;
  for (const platform::TargetId window : listeners_) platform::post(window, WM_APP_DISTRIBUTOR_STATE, state);
}

// Whatever else comes is nobody's business, odd lots among it.
void CDistributorThread::onRecord(RecordView record) {
  if (const auto stock = readRecord<StockRecord>(record)) {
    store(&Code::quote, stock->code, record);
    notify(StockNews, stock->code);
  } else if (const auto quote = readRecord<QuoteKey>(record)) {
    const QString code = QString::number(quote->code);
    store(&Code::detail, code, record);
    notify(QuoteNews, code);
  } else if (const auto status = readRecord<MarketStatusRecord>(record)) {
    onSession(status->market);
  } else if (const auto index = readRecord<IndexRecord>(record)) {
    values_.index = double(index->value) / 10000;
    values_.indexChange = double(index->change) / 10000;
    notify(IndexNews, index->index);
  } else if (const auto turnover = readRecord<TurnoverRecord>(record)) {
    onTurnover(*turnover);
  } else if (const auto contract = readRecord<IndexContractRecord>(record)) {
    onContract(*contract);
  } else if (const auto reset = readRecord<ResetRecord>(record)) {
    onReset(reset->what);
  }
}

void CDistributorThread::store(QByteArray Code::*latest, const QString& code, RecordView record) {
  const auto known = codes_.find(stockKey(code));
  if (known != codes_.end()) (*known).*latest = record.bytes().toByteArray();
}

void CDistributorThread::onSession(const QString& market) {
  if (market == "MAIN") {
    // Who shows a code registers it again when told of this, so all of them are counted from zero.
    for (Code& code : codes_) code.users = 0;
    indexRegistered_ = true;
    registerOwn("0000100", "I", "OMDC");
    for (const char* code : {"MAIN", "GEM", "ETS", "NASD"}) registerOwn(code, "T", "OMDC");
  } else if (market == "HSIF") {
    for (const char* code : {"HSIF1", "HSIF2"}) registerOwn(code, "F", "TAVRO");
  }
  notify(SessionNews, market);
}

void CDistributorThread::registerOwn(const QString& code, const char* type, const char* exchange) {
  PostRegister(code, type, exchange);
  codes_[type + code].own = true;
}

void CDistributorThread::onTurnover(const TurnoverRecord& record) {
  const QString& market = record.market;
  const size_t slot = market.startsWith("MAIN") ? 0 : market.startsWith("GEM") ? 1 : market.startsWith("ETS") ? 2 : 3;
  turnover_[slot] = record.turnover;
  notify(TurnoverNews);
}

void CDistributorThread::onContract(const IndexContractRecord& record) {
  const double price = record.price;
  const double change = record.previousPrice > 0 ? price - record.previousPrice : 0;
  if (record.contract == 1) {
    values_.thisMonth = price;
    values_.thisMonthChange = change;
    notify(ContractNews, "HSIF1");
  } else if (record.contract == 2) {
    values_.nextMonth = price;
    values_.nextMonthChange = change;
    notify(ContractNews, "HSIF2");
  } else {
    notify(ContractNews);
  }
}

void CDistributorThread::onReset(char what) {
  if (what == '1') {
    values_.index = values_.indexChange = 0;
    turnover_ = {};
    indexRegistered_ = false;
  } else if (what == '6') {
    values_.thisMonth = values_.thisMonthChange = values_.nextMonth = values_.nextMonthChange = 0;
  }
}

void CDistributorThread::notify(News type, const QString& text) {
  Notice notice{type, text};
  if (std::find(notices_.begin(), notices_.end(), notice) == notices_.end()) notices_.push_back(std::move(notice));
}

void CDistributorThread::postNotices() {
  for (const Notice& notice : std::exchange(notices_, {})) {
    for (const platform::TargetId window : listeners_) {
      platform::post(window, WM_APP_DISTRIBUTOR_DATA, notice.type, 0, std::make_unique<QString>(notice.text));
    }
  }
}
