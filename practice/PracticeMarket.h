// The practice market: a trading server, a market-data feed, a quote distributor and web pages in one program, which
// all see the same prices, clients and orders.
//
// It lives on one thread and takes no locks. Tests run it on a thread of its own: see MarketThread.h.
#pragma once

#include <QHash>
#include <QString>
#include <QTimer>

#include "core/Version.h"
#include "practice/alerts/PriceAlerts.h"
#include "practice/cash/CashDesk.h"
#include "practice/clients/Accounts.h"
#include "practice/clients/Ledger.h"
#include "practice/clients/OneTimeKeys.h"
#include "practice/clients/SettingsBook.h"
#include "practice/clients/Users.h"
#include "practice/control/BusyClient.h"
#include "practice/control/ControlServer.h"
#include "practice/control/Faults.h"
#include "practice/control/Replay.h"
#include "practice/control/TrafficLog.h"
#include "practice/feed/FeedServer.h"
#include "practice/orders/AIOrders.h"
#include "practice/orders/OrderDesk.h"
#include "practice/prices/PriceMaker.h"
#include "practice/reference/Calendar.h"
#include "practice/reference/Instruments.h"
#include "practice/setup/MarketFolder.h"
#include "practice/trading/TradingServer.h"
#include "practice/web/WebDoor.h"

class PracticeMarket {
 public:
  // The folder was made by `MarketFolder::prepare`.
  explicit PracticeMarket(const QString& folder);
  ~PracticeMarket();

  // Opens every door, and writes the ports that were free into the folder's files. False, with the cause in the log,
  // when one can't be opened or the market of this folder runs already.
  bool start();

  const Ports& ports() const { return ports_; }

  // Ends what this user does elsewhere.
  void logOn(TradingSession& session, User& user);

  // Pushes an account's money, its holding of the instrument that was traded, if any, and those whose value has
  // changed.
  void tellBalances(Account& account, const Instrument* traded);

  // The next trading day begins, in this zone or in all: day orders have ended, and clients load the zone again.
  void endDay(const QString& zone = {});

  // Of all exchanges. New orders are taken only while they are open.
  enum class Session { Closed, Open, PreClosed };
  Session session() const { return session_; }
  void setSession(Session session);

  // An exchange's day, as the client reads it: "TRADE" has the days of trading, "ORDER" the one that orders are for.
  XmlElement exchangeStatus(XmlElement element, const QString& exchange, const char* description) const;

  QDate tradeDateOf(const QString& exchange) const;
  // An option that ran out before today: nobody trades it any more.
  bool hasRunOut(const Instrument& instrument) const;

  // Of `data/general-settings.tsv`.
  QString setting(const char* name) const;
  // Puts this market's own addresses for {web}, {feed} and {distributor}.
  QString withAddresses(QString text) const;

  // Keeps what has changed, a moment later, unless another market keeps this folder.
  void changed();

  MarketFolder folder;
  const platform::FileLock folderLock;
  Calendar calendar;
  Instruments instruments;
  PriceMaker prices;
  // "version;1;address;installer;1", as the client's update check reads it.
  QString newVersionInfo = GetAppVersionText() + QStringLiteral(";0;;;0");
  OneTimeKeys oneTimeKeys;
  Users users;
  Accounts accounts;
  SettingsBook settings;
  Ledger ledger;
  CashDesk cash{*this};
  QHash<QString, QString> selfServiceTokens;  // that have not been used yet, each with its client's name
  Faults faults;
  TrafficLog traffic;
  TradingServer trading;
  WebDoor web;
  OrderDesk orders;
  AIOrders aiOrders;
  PriceAlerts alerts;
  FeedServer feed;
  FeedServer distributor;
  BusyClient busyClient;
  Replay replay;
  ControlServer control;

  // Clients show the coming holidays in a dialog as soon as they have logged on.
  bool tellsOfHolidays = true;
  // Notices and advertisements that they have not seen open by themselves a moment later.
  bool hasUnseenNews = true;

 private:
  void beginDay(const QString& zone);
  void settleOptions();
  void onSecond();
  void load();
  void save();

  std::map<QString, QDate> days_;  // that the accounts and orders of each zone stand at
  Session session_ = Session::Open;
  Ports ports_;
  QTimer saving_;
  QTimer seconds_;
};
