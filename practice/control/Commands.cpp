#include "practice/control/Commands.h"

#include <QDir>
#include <QFile>
#include <QStringList>

#include <algorithm>

#include "practice/PracticeMarket.h"
#include "practice/trading/TradingSession.h"
#include "practice/web/UpdateShelf.h"

using namespace Qt::StringLiterals;

namespace {

// The words behind the command's name. `rest` has all of them from one on, as they were written.
struct Arguments {
  QString line;
  QStringList words;
  QString text(int i) const { return words.value(i); }
  int number(int i) const { return words.value(i).toInt(); }
  double decimal(int i) const { return words.value(i).toDouble(); }
  QString rest(int from) const { return line.section(u' ', from + 1, -1, QString::SectionSkipEmpty); }
  bool isOn(int i) const { return words.value(i) == u"on"; }
};

const QString kDone;

QString movePrice(PracticeMarket& market, const Arguments& with) {
  Instrument* instrument = market.instruments.find(with.text(0), with.text(1));
  if (!instrument) return u"There is no %1 on %2."_s.arg(with.text(1), with.text(0));
  const Price price = toPrice(with.decimal(2));
  if (!instrument->ticks->isValid(price)) return u"%1 is no price of %2."_s.arg(with.text(2), with.text(1));
  market.prices.move(*instrument, price);
  return kDone;
}

QString putUpOddLot(PracticeMarket& market, const Arguments& with) {
  const Instrument* instrument = market.instruments.find(u"HKG"_s, with.text(0));
  if (!instrument) return u"There is no %1 on HKG."_s.arg(with.text(0));
  if (with.text(1) != u"bid" && with.text(1) != u"offer") return u"An odd lot is a bid or an offer."_s;
  market.feed.oddLots().add(*instrument, {.isBuy = with.text(1) == u"bid",
                                          .price = toPrice(with.decimal(2)),
                                          .quantity = with.number(3),
                                          .broker = market.prices.anyBroker().toInt()});
  return kDone;
}

QString freeze(PracticeMarket& market, const Arguments& with) {
  market.prices.freeze(with.isOn(0));
  return kDone;
}

QString setPace(PracticeMarket& market, const Arguments& with) {
  if (with.decimal(0) <= 0) return u"The pace is a number above 0."_s;
  market.prices.setPace(with.decimal(0));
  return kDone;
}

QString endDay(PracticeMarket& market, const Arguments& with) {
  market.endDay(with.text(0));
  return kDone;
}

FeedServer* findFeed(PracticeMarket& market, const QString& link) {
  return link == u"feed" ? &market.feed : link == u"distributor" ? &market.distributor : nullptr;
}

QString cut(PracticeMarket& market, const Arguments& with) {
  if (FeedServer* feed = findFeed(market, with.text(0))) {
    feed->cutAll();
    return kDone;
  }
  if (with.text(0) != u"trading") return u"There is no link %1."_s.arg(with.text(0));
  for (TradingSession* session : market.trading.sessions()) session->cut();
  return kDone;
}

QString cutAfter(PracticeMarket& market, const Arguments& with) {
  bool isNumber = false;
  const qint64 bytes = with.text(0).toUInt(&isNumber);
  if (!isNumber) return u"%1 is no number of bytes."_s.arg(with.text(0));
  if (FeedServer* feed = findFeed(market, with.text(1))) {
    feed->cutAfterSent = bytes;
  } else if (with.text(1) == u"sent") {
    market.faults.cutAfterSent = bytes;
  } else if (with.text(1) == u"received") {
    market.faults.cutAfterReceived = bytes;
  } else {
    return u"Bytes are \"sent\" or \"received\" by the trading server, or those of the \"feed\" or the \"distributor\"."_s;
  }
  return kDone;
}

QString setSession(PracticeMarket& market, const Arguments& with) {
  using enum PracticeMarket::Session;
  for (const auto& [name, session] :
       {std::pair("open"_L1, Open), {"pre-closed"_L1, PreClosed}, {"closed"_L1, Closed}}) {
    if (with.text(0) != name) continue;
    market.setSession(session);
    return kDone;
  }
  return u"Exchanges are open, pre-closed or closed."_s;
}

QString setUsSession(PracticeMarket& market, const Arguments& with) {
  using enum Calendar::UsSession;
  for (const auto& [name, session] : {std::pair("pre"_L1, Pre), {"regular"_L1, Regular}, {"post"_L1, Post}}) {
    if (with.text(0) != name) continue;
    market.calendar.usSession = session;
    return kDone;
  }
  return u"The sessions are pre, regular and post."_s;
}

QString spoilAnswer(PracticeMarket& market, const Arguments& with) {
  const QString how = with.text(1);
  Faults::Answer answer{.request = with.text(0)};
  if (how == u"drop") {
    answer.isDropped = true;
  } else if (how == u"delay") {
    answer.delayMs = with.number(2);
  } else if (how == u"instead") {
    answer.instead = with.rest(2);
  } else {
    return u"An answer can be dropped (drop), delayed (delay MS) or replaced (instead XML)."_s;
  }
  market.faults.answers.push_back(answer);
  return kDone;
}

QString refuseLogons(PracticeMarket& market, const Arguments& with) {
  market.faults.refuseLogon = with.isOn(0);
  return kDone;
}

QString answerPins(PracticeMarket& market, const Arguments& with) {
  market.faults.pinResult = with.text(0) == u"off" ? QString() : with.text(0);
  return kDone;
}

QString showCertificate(PracticeMarket& market, const Arguments& with) {
  constexpr struct {
    const char* name;
    Certificate certificate;
  } kCertificates[] = {{"good", Certificate::Good},
                       {"expired", Certificate::Expired},
                       {"self-signed", Certificate::SelfSigned},
                       {"other-domain", Certificate::OtherDomain},
                       {"domain-in-the-middle", Certificate::DomainInTheMiddle}};
  for (const auto& [name, certificate] : kCertificates) {
    if (with.text(0) != QLatin1StringView(name)) continue;
    market.trading.useTls(market.folder.tls(certificate));
    return kDone;
  }
  return u"Certificates are good, expired, self-signed, other-domain and domain-in-the-middle."_s;
}

QString push(PracticeMarket& market, const Arguments& with) {
  const bool isForAll = with.text(0) == u"all";
  const QString element = with.rest(1);
  if (!XmlNode::parse(element)) return u"That is no XML element."_s;
  isForAll ? market.trading.pushToAll(element) : market.trading.pushToAccount(with.text(0), element);
  return kDone;
}

QString publish(PracticeMarket& market, const Arguments& with) {
  QFile program(with.text(1));
  if (!program.open(QFile::ReadOnly)) return u"%1 can't be read: %2"_s.arg(with.text(1), program.errorString());
  QFile plugin(QFileInfo(program).dir().filePath(kPluginOfPackage));
  publishUpdate(market, {.version = with.text(0),
                         .program = program.readAll(),
                         .plugin = plugin.open(QFile::ReadOnly) ? plugin.readAll() : QByteArray()});
  return kDone;
}

QString trade(PracticeMarket& market, const Arguments& with) {
  Account* account = market.accounts.find(with.text(0), with.text(1));
  if (!account) return u"There is no account %1 of type %2."_s.arg(with.text(0), with.text(1));
  if (with.decimal(3) <= 0) return u"How many a second is a number above 0."_s;
  market.busyClient.start(*account, with.number(2), with.decimal(3));
  return kDone;
}

QString replay(PracticeMarket& market, const Arguments& with) {
  if (with.decimal(0) <= 0) return u"The speed is a number above 0."_s;
  market.replay.start(with.decimal(0), std::max(1, with.number(1)));
  return market.replay.isRunning() ? kDone : u"No client has had a push yet."_s;
}

QString tellState(PracticeMarket& market, const Arguments&);
QString tellCommands(PracticeMarket&, const Arguments&);

constexpr struct Command {
  const char* name;
  int fewestWords;
  QString (*run)(PracticeMarket&, const Arguments&);
  const char* arguments;
  const char* what;
} kCommands[] = {
    {"help", 0, tellCommands, "", "this list"},
    {"status", 0, tellState, "", "who is there, and what is going on"},
    {"price", 3, movePrice, "EXCHANGE SYMBOL PRICE", "a trade at this price"},
    {"odd-lot", 4, putUpOddLot, "SYMBOL bid|offer PRICE QUANTITY", "a broker's order for less than a lot"},
    {"freeze", 1, freeze, "on|off", "prices move only by command"},
    {"pace", 1, setPace, "TIMES", "how much faster than usual prices move"},
    {"session", 1, setSession, "open|pre-closed|closed", "of all exchanges"},
    {"us-session", 1, setUsSession, "pre|regular|post", "of the United States"},
    {"end-day", 0, endDay, "[ZONE]", "the next trading day begins, in ZoneA, ZoneB or both"},
    {"cut", 1, cut, "trading|feed|distributor", "breaks the links there are"},
    {"cut-after", 2, cutAfter, "BYTES sent|received|feed|distributor", "breaks a link at that byte"},
    {"answer", 2, spoilAnswer, "REQUEST drop|delay MS|instead XML", "the next answer to this request"},
    {"refuse-logon", 1, refuseLogons, "on|off", "before any PIN is asked for"},
    {"pin-result", 1, answerPins, "RESULT|off", "whatever the PIN"},
    {"certificate", 1, showCertificate, "KIND", "of the trading server, for links from now on"},
    {"push", 2, push, "ACCOUNT|all XML", "as if it came from the market"},
    {"publish", 2, publish, "VERSION PROGRAM",
     "a new version of the client, signed: this file, and the plug-in beside it"},
    {"trade", 4, trade, "ACCOUNT TYPE ACTIONS PER-SECOND", "orders, changes and cancels of a busy client"},
    {"replay", 1, replay, "SPEED [ROUNDS]", "all pushes that clients have had, once more"},
};

QString usageOf(const Command& command) { return u"%1 %2"_s.arg(command.name, command.arguments); }

QString tellCommands(PracticeMarket&, const Arguments&) {
  QString all;
  for (const Command& command : kCommands) {
    all += u'\n' + usageOf(command).leftJustified(48) + QLatin1StringView(command.what);
  }
  return u"ok"_s + all;
}

QString tellState(PracticeMarket& market, const Arguments&) {
  return u"ok\ntrading links %1\nfeed links %2\ndistributor links %3\norders %4\nbusy client %5\nreplay rounds left %6"_s
      .arg(market.trading.sessions().size())
      .arg(market.feed.clients())
      .arg(market.distributor.clients())
      .arg(market.orders.all().size())
      .arg(market.busyClient.isRunning() ? u"trading"_s : u"idle"_s)
      .arg(market.replay.roundsLeft());
}

}  // namespace

QString runCommand(PracticeMarket& market, const QString& line) {
  Arguments with{line.trimmed(), line.trimmed().split(u' ', Qt::SkipEmptyParts)};
  const QString name = with.words.isEmpty() ? QString() : with.words.takeFirst();
  const auto command = std::find_if(std::begin(kCommands), std::end(kCommands),
                                    [&](const Command& one) { return name == QLatin1StringView(one.name); });
  if (command == std::end(kCommands)) return u"There is no command \"%1\"; \"help\" tells them."_s.arg(name);
  if (with.words.size() < command->fewestWords) {
    return u"It is: "_s + usageOf(*command);
  }
  const QString answer = command->run(market, with);
  return answer.isEmpty() ? u"ok"_s : answer;
}
