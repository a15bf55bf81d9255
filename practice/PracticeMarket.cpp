#include "practice/PracticeMarket.h"

#include <QElapsedTimer>
#include <QFile>
#include <QJsonDocument>
#include <QJsonObject>
#include <QRandomGenerator>

#include "platform/SafeFile.h"
#include "practice/clients/Past.h"
#include "practice/clients/Valuation.h"
#include "practice/reference/DataTable.h"
#include "practice/trading/TradingSession.h"
#include "practice/web/Pages.h"

using namespace Qt::StringLiterals;

namespace {

constexpr auto kSaveDelay = std::chrono::milliseconds(300);

// Free ports are searched below those that the system uses for outgoing connections, so that the market finds its own
// free again after a restart.
bool listenAt(QTcpServer& server, quint16 usual) {
  if (usual && server.listen(QHostAddress::LocalHost, usual)) return true;
  for (int attempt = 0; attempt < 50; ++attempt)
    if (server.listen(QHostAddress::LocalHost, quint16(QRandomGenerator::global()->bounded(20000, 32000)))) return true;
  return false;
}

QString zoneOf(const QString& exchange) {
  const DataRow* row = DataTable::get("exchanges").find("Exchange", exchange);
  return row ? row->text("Zone") : QString();
}

}  // namespace

PracticeMarket::PracticeMarket(const QString& path)
    : folder(path),
      folderLock(folder.lock()),
      instruments(calendar.tradeDate(), calendar.nextTradeDate()),
      prices(instruments, calendar),
      trading(*this),
      orders(*this),
      aiOrders(*this),
      alerts(*this),
      feed(*this),
      distributor(*this),
      busyClient(*this),
      replay(*this),
      control(*this) {
  prices.onChange([this](Instrument& instrument) {
    orders.onTrade(instrument);
    aiOrders.onTrade(instrument);
    alerts.onTrade(instrument);
    feed.onTrade(instrument);
    distributor.onTrade(instrument);
  });
  web.makePage = [this](const QUrl& address, const QString& language) { return webPage(*this, address, language); };
  seconds_.setInterval(1000);
  seconds_.callOnTimeout([this] { onSecond(); });
  saving_.setSingleShot(true);
  saving_.setInterval(kSaveDelay);
  saving_.callOnTimeout([this] { save(); });
  load();
}

PracticeMarket::~PracticeMarket() {
  if (saving_.isActive()) save();
}

bool PracticeMarket::start() {
  if (!folder.isPrepared()) {
    qWarning("There is no market in %s. Make one with --prepare.", qPrintable(folder.file("")));
    return false;
  }
  if (!folder.isHeldBy(folderLock)) return false;
  ports_ = folder.ports();
  trading.useTls(folder.tls(Certificate::Good));
  const struct {
    QTcpServer& server;
    quint16& port;
  } doors[] = {{trading, ports_.trading},
               {feed, ports_.feed},
               {distributor, ports_.distributor},
               {control, ports_.control},
               {web, ports_.web}};
  for (const auto& [server, port] : doors) {
    if (!listenAt(server, port)) {
      qWarning("No port can be opened: %s", qPrintable(server.errorString()));
      return false;
    }
    port = server.serverPort();
  }
  prices.start();
  seconds_.start();
  return folder.savePorts(ports_);
}

void PracticeMarket::logOn(TradingSession& session, User& user) {
  for (TradingSession* other : trading.sessions()) {
    if (other != &session && other->user() == &user) {
      other->push({TradingServer::push("PUSH_MON_KICKOUT").text()});
      other->setUser(nullptr);
    }
  }
  session.setUser(&user);
}

void PracticeMarket::tellBalances(Account& account, const Instrument* traded) {
  XmlElement portfolio = TradingServer::push("PUSH_CSH_ALL");
  describePortfolio(portfolio, account, instruments);
  trading.pushToAccount(account.id, portfolio);
  for (const auto& [currency, money] : account.cash) {
    XmlElement balance = TradingServer::push("PUSH_CSH_BAL");
    describeCash(balance, account, currency, money);
    trading.pushToAccount(account.id, balance);
  }
  // Also pushes the holdings whose price has changed, since the portfolio counts every holding at its present price.
  for (auto& [key, holding] : account.holdings) {
    const Instrument* instrument = instruments.find(key.exchange, key.symbol);
    if (!instrument || (instrument != traded && holding.toldPrice == instrument->quote.last)) continue;
    XmlElement push = TradingServer::push("PUSH_INS_BAL");
    describeHolding(push, account, *instrument, holding);
    trading.pushToAccount(account.id, push);
  }
}

void PracticeMarket::onSecond() {
  for (const auto& [zone, day] : days_)
    if (day != calendar.tradeDate(zone)) beginDay(zone);
  orders.onSecond();
  cash.onSecond();
}

void PracticeMarket::endDay(const QString& only) {
  for (const auto& [zone, day] : days_) {
    if (!only.isEmpty() && zone != only) continue;
    calendar.endDay(zone);
    beginDay(zone);
  }
}

void PracticeMarket::beginDay(const QString& zone) {
  days_[zone] = calendar.tradeDate(zone);
  prices.endDay(zone == u"ZoneB");
  settleOptions();
  for (Account& account : accounts.all())
    if (account.zone() == zone) account.startDay();
  orders.endDay(zone);
  ledger.forgetStepsBefore(Calendar::text(calendar.now().addDays(-7)));
  feed.beginDay();
  distributor.beginDay();
  trading.pushToAll(TradingServer::push("PUSH_DAYEND").attr("Zone", zone).text());
  changed();
}

// Pays the holders of expired options what exercising them brings.
void PracticeMarket::settleOptions() {
  for (Account& account : accounts.all()) {
    for (const auto& [key, holding] : account.holdings) {
      const Instrument* contract = instruments.find(key.exchange, key.symbol);
      if (!contract || !hasRunOut(*contract) || holding.ledger <= 0) continue;
      const Instrument::Option& option = contract->option;
      const Price last = instruments.find(key.exchange, option.underlying)->close;
      const Price gain = std::max<Price>(0, option.isCall ? last - option.strike : option.strike - last);
      ledger.trade(account, *contract, false, holding.ledger, gain, 0, option.maturity);
    }
  }
}

void PracticeMarket::setSession(Session session) {
  session_ = session;
  for (const DataRow& exchange : DataTable::get("exchanges").rows()) {
    for (const char* description : {"TRADE", "ORDER"}) {
      const XmlElement push = TradingServer::push("PUSH_EXG_STATUS");
      trading.pushToAll(exchangeStatus(push, exchange.text("Exchange"), description).text());
    }
  }
}

QDate PracticeMarket::tradeDateOf(const QString& exchange) const { return calendar.tradeDate(zoneOf(exchange)); }

bool PracticeMarket::hasRunOut(const Instrument& instrument) const {
  return instrument.isOption() && instrument.option.maturity < tradeDateOf(instrument.exchange);
}

XmlElement PracticeMarket::exchangeStatus(XmlElement element, const QString& exchange, const char* description) const {
  return element.attr("Exchange", exchange)
      .attr("Description", description)
      .attr("Status", int(session_))
      .attr("Date", Calendar::text(tradeDateOf(exchange)))
      .attr("Plus1", Calendar::text(calendar.nextTradeDate(zoneOf(exchange))));
}

QString PracticeMarket::setting(const char* name) const {
  const DataRow* row = DataTable::get("general-settings").find("SettingName", QLatin1StringView(name));
  return row ? withAddresses(row->text("SettingValue")) : QString();
}

QString PracticeMarket::withAddresses(QString text) const {
  const auto address = [](quint16 port) { return u"127.0.0.1:"_s + QString::number(port); };
  return text.replace(u"{web}"_s, u"http://"_s + address(ports_.web))
      .replace(u"{feed}"_s, address(ports_.feed))
      .replace(u"{distributor}"_s, address(ports_.distributor));
}

void PracticeMarket::changed() {
  if (folderLock && !saving_.isActive()) saving_.start();
}

void PracticeMarket::load() {
  for (const DataRow& zone : DataTable::get("zones").rows())
    days_[zone.text("Zone")] = calendar.tradeDate(zone.text("Zone"));
  QFile file(folder.file("state.json"));
  if (!file.open(QIODevice::ReadOnly)) return writeDownPast(ledger, accounts, instruments, calendar.tradeDate());
  const QJsonObject state = QJsonDocument::fromJson(file.readAll()).object();
  users.load(state["users"].toObject());
  accounts.load(state["accounts"].toObject());
  settings.load(state["settings"].toObject());
  ledger.load(state["ledger"].toObject());
  cash.load(state["vouchers"].toArray());
  orders.load(state["orders"].toArray());
  aiOrders.load(state["aiOrders"].toArray());
  alerts.load(state["alerts"].toArray());
  // A day that was ended by hand stays ended. A day that has passed since the last run ends now.
  for (auto& [zone, day] : days_) {
    const QDate saved = QDate::fromString(state["days"][zone].toString(), u"yyyyMMdd"_s);
    if (saved > day) calendar.goTo(zone, day = saved);
    if (saved < day) beginDay(zone);
  }
}

void PracticeMarket::save() {
  QElapsedTimer time;
  time.start();
  QJsonObject days;
  for (const auto& [zone, day] : days_) days[zone] = Calendar::text(day);
  const QJsonObject state{{"days", days},
                          {"users", users.save()},
                          {"accounts", accounts.save()},
                          {"settings", settings.save()},
                          {"ledger", ledger.save()},
                          {"orders", orders.save()},
                          {"aiOrders", aiOrders.save()},
                          {"alerts", alerts.save()},
                          {"vouchers", cash.save()}};
  const QString problem =
      platform::replaceFile(folder.file("state.json"), QJsonDocument(state).toJson(QJsonDocument::Compact));
  if (!problem.isEmpty()) qWarning("What clients did is not kept: %s", qPrintable(problem));
  // Saving takes a while with thousands of orders: it may use only a small part of the market's time.
  constexpr int kMostOfTheTime = 20;
  saving_.setInterval(std::max(kSaveDelay, std::chrono::milliseconds(time.elapsed() * kMostOfTheTime)));
}
