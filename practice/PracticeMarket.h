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

  // Logs the user on in this session, and off in all others.
  void logOn(TradingSession& session, User& user);

  // Pushes the account's money, its holding of `traded` (null for none), and the holdings whose price has changed.
  void tellBalances(Account& account, const Instrument* traded);

  // Begins the next trading day in this zone, or in all: day orders end, and clients load the zone again.
  void endDay(const QString& zone = {});

  // The session of all exchanges. New orders are taken only while they are open.
  enum class Session { Closed, Open, PreClosed };
  Session session() const { return session_; }
  void setSession(Session session);

  // Writes an exchange's day: "TRADE" describes its days of trading, "ORDER" the day that orders are for.
  XmlElement exchangeStatus(XmlElement element, const QString& exchange, const char* description) const;

  QDate tradeDateOf(const QString& exchange) const;
  // True for an option that expired before today: it can't be traded any more.
  bool hasRunOut(const Instrument& instrument) const;

  // A value of `data/general-settings.tsv`.
  QString setting(const char* name) const;
  // Puts this market's own addresses for {web}, {feed} and {distributor}.
  QString withAddresses(QString text) const;

  // Saves the market's state a moment later, unless another market uses this folder.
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

  std::map<QString, QDate> days_;  // the day that the accounts and orders of each zone are at
  Session session_ = Session::Open;
  Ports ports_;
  QTimer saving_;
  QTimer seconds_;
};
