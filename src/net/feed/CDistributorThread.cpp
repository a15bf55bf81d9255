#include "net/feed/CDistributorThread.h"

#include <algorithm>

#include "core/AppMessages.h"
#include "core/Numbers.h"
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
QString stockCode(const QString& code) { return plainCode(code, "E"); }
bool isCounted(const QString& type) { return type == "E" || type == "I" || type == "F" || type == "T"; }

// The index, the turnovers and the index contracts: registered without any window, as soon as their market is ready.
constexpr struct OwnCode {
  const char* market;
  const char* code;
  const char* type;
  const char* exchange;
} OwnCodes[] = {{"MAIN", "0000100", "I", "OMDC"}, {"MAIN", "MAIN", "T", "OMDC"}, {"MAIN", "GEM", "T", "OMDC"},
                {"MAIN", "ETS", "T", "OMDC"},     {"MAIN", "NASD", "T", "OMDC"}, {"HSIF", "HSIF1", "F", "TAVRO"},
                {"HSIF", "HSIF2", "F", "TAVRO"}};

bool isOwn(const QString& code) {
  return std::any_of(std::begin(OwnCodes), std::end(OwnCodes), [&](const OwnCode& own) { return code == own.code; });
}

}  // namespace

CDistributorThread::CDistributorThread(const QString& host, quint16 port)
    : link_(targetId(), {.servers = {QStringLiteral("%1:%2").arg(host).arg(port)},
                         .framing = FeedFraming::EndMarked,
                         .logon = logon,
                         .heartbeat = std::chrono::seconds(35),
                         .heartbeatWhenIdleOnly = true,
                         .compress = true}) {}

bool CDistributorThread::QuitIfUnused(bool force) {
  if (!force) {
    if (!otherCodes_.isEmpty()) return false;
    for (const auto& [code, entry] : std::as_const(codes_).asKeyValueRange()) {
      if (entry.users > 0 && !isOwn(code)) return false;
    }
  }
  indexRegistered_ = false;
  link_.finish();
  return true;
}

void CDistributorThread::AddListener(platform::TargetId window) {
  if (window && std::find(listeners_.begin(), listeners_.end(), window) == listeners_.end())
    listeners_.push_back(window);
}

void CDistributorThread::RemoveListener(platform::TargetId window) { std::erase(listeners_, window); }

DistributorCodeEntry& CDistributorThread::AddCodeRef(const QString& code) {
  DistributorCodeEntry& entry = codes_[code];
  ++entry.users;
  return entry;
}

int CDistributorThread::ReleaseCodeRef(const QString& code) {
  const auto found = codes_.find(code);
  if (found == codes_.end()) return 0;
  if (--found->users > 0) return found->users;
  codes_.erase(found);
  return 0;
}

const DistributorCodeEntry* CDistributorThread::FindCodeEntry(const QString& code) const {
  const auto found = codes_.constFind(code);
  return found == codes_.cend() ? nullptr : &*found;
}

void CDistributorThread::send(XmlElement request, const QString& type, const QString& exchange) {
  link_.SendText(request.attr("Type", type).attr("Exg", exchange).text());
}

void CDistributorThread::PostRegister(const QString& code, const QString& type, const QString& exchange) {
  const QString plain = plainCode(code, type);
  if (isCounted(type)) {
    AddCodeRef(plain);
  } else {
    otherCodes_.insert(plain);
  }
  send(XmlElement("DFREGISTER").attr("Code", plain), type, exchange);
}

void CDistributorThread::PostUnregister(const QString& code, const QString& type, const QString& exchange) {
  const QString plain = plainCode(code, type);
  if (!isCounted(type)) {
    otherCodes_.remove(plain);
  } else if (ReleaseCodeRef(plain) > 0) {
    return;
  }
  send(XmlElement("DFUNREGISTER").attr("Code", plain), type, exchange);
}

void CDistributorThread::PostRegisterReplace(const QString& code, const QString& remove, const QString& type,
                                             const QString& exchange) {
  const QString plain = plainCode(code, type);
  const QString old = plainCode(remove, type);
  if (type == "E") return replaceStock(plain, old, exchange);
  otherCodes_.remove(old);
  otherCodes_.insert(plain);
  send(XmlElement("DFREGISTER_REPLACE").attr("Code", plain).attr("CodeRemove", old), type, exchange);
}

void CDistributorThread::replaceStock(const QString& code, const QString& remove, const QString& exchange) {
  const bool oldIsFree = ReleaseCodeRef(remove) == 0;
  const DistributorCodeEntry& entry = AddCodeRef(code);
  if (entry.users == 1) {
    XmlElement request(oldIsFree ? "DFREGISTER_REPLACE" : "DFREGISTER");
    request.attr("Code", code);
    if (oldIsFree) request.attr("CodeRemove", remove);
    return send(request, "E", exchange);
  }
  if (oldIsFree) send(XmlElement("DFUNREGISTER").attr("Code", remove), "E", exchange);
  if (!entry.quote.isEmpty()) notify(StockNews, code);
  if (!entry.detail.isEmpty()) notify(QuoteNews, code);
  Broadcast();
}

QByteArray CDistributorThread::GetCachedQuote(const QString& code) const {
  const DistributorCodeEntry* entry = FindCodeEntry(stockCode(code));
  return entry ? entry->quote : QByteArray();
}

QByteArray CDistributorThread::GetCachedDetail(const QString& code, quint64 newerThan) const {
  const DistributorCodeEntry* entry = FindCodeEntry(stockCode(code));
  const auto quote = entry ? readRecord<QuoteKey>(FeedRecord(entry->detail)) : std::nullopt;
  return quote && (newerThan == 0 || quote->sequence > newerThan) ? entry->detail : QByteArray();
}

double CDistributorThread::GetMarketTurnover() const {
  const auto [main, gem, ets, others] = turnover_;
  return (double(main) + double(ets) + double(others)) / 1000;
}

qintptr CDistributorThread::onMessage(platform::Message& message) {
  if (const auto* batch = message.payload.get<FeedBatch>()) {
    for (size_t i = 0; i < batch->size(); ++i) OnRecord((*batch)[i]);
    Broadcast();
    link_.takeNext();
  } else if (message.id == FeedLink::Quiet) {
    askForIndex();
  } else if (message.id != FeedLink::Connecting) {
    OnSocketStatus(message.id);
  }
  return 0;
}

// Tests a silent server: registers the index again, for which a working server sends the value once more. Only when a
// value has come before, since a server without the index sends nothing.
void CDistributorThread::askForIndex() {
  if (!indexRegistered_ || values_.index == 0) return;
  const auto& [market, code, type, exchange] = OwnCodes[0];
  link_.askAgain(XmlElement("DFREGISTER").attr("Code", code).attr("Type", type).attr("Exg", exchange).text());
}

void CDistributorThread::OnSocketStatus(int state) {
  indexRegistered_ = false;
  for (const platform::TargetId window : listeners_) platform::post(window, WM_APP_DISTRIBUTOR_STATE, state);
}

// Other records are skipped, odd lots among them: the mini quotes don't show them.
void CDistributorThread::OnRecord(FeedRecord record) {
  if (const auto stock = readRecord<StockRecord>(record)) {
    StoreLastRecord(stock->code, record, &DistributorCodeEntry::quote);
    notify(StockNews, stock->code);
  } else if (const auto quote = readRecord<QuoteKey>(record)) {
    const QString code = QString::number(quote->code);
    StoreLastRecord(code, record, &DistributorCodeEntry::detail);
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

void CDistributorThread::StoreLastRecord(const QString& code, FeedRecord record,
                                         QByteArray DistributorCodeEntry::*which) {
  const auto known = codes_.find(stockCode(code));
  if (known != codes_.end()) (*known).*which = record.bytes().toByteArray();
}

void CDistributorThread::onSession(const QString& market) {
  if (market == "MAIN") {
    // On this news each window registers its codes again, so their counts begin at 0.
    for (DistributorCodeEntry& entry : codes_) entry.users = 0;
    indexRegistered_ = true;
  }
  for (const OwnCode& own : OwnCodes) {
    if (market == own.market) PostRegister(own.code, own.type, own.exchange);
  }
  notify(SessionNews, market);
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

void CDistributorThread::Broadcast() {
  for (const Notice& notice : std::exchange(notices_, {})) {
    for (const platform::TargetId window : listeners_) {
      platform::post(window, WM_APP_DISTRIBUTOR_DATA, notice.type, 0, std::make_unique<QString>(notice.text));
    }
  }
}
