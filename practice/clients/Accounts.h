// The trading accounts of `data/accounts.tsv`, with their money and holdings.
//
// A client has one or more accounts in each zone. An account is identified by its number and its type: one number may
// stand for a Hong Kong account of type "M" and a global one of type "MG".
#pragma once

#include <QJsonObject>
#include <QString>

#include <map>
#include <vector>

#include "practice/reference/Price.h"

class DataRow;

struct Cash {
  double opening = 0;  // at the start of the day
  double ledger = 0;
  double held = 0;  // for buy orders that still work
  double cashIn = 0;
  double cashOut = 0;
};

struct HoldingKey {
  QString exchange;
  QString symbol;
  friend auto operator<=>(const HoldingKey& a, const HoldingKey& b) {
    if (const int order = a.exchange.compare(b.exchange)) return order <=> 0;
    return a.symbol.compare(b.symbol) <=> 0;
  }
  friend bool operator==(const HoldingKey&, const HoldingKey&) = default;
};

struct Holding {
  double opening = 0;
  double ledger = 0;
  double held = 0;  // for sell orders that still work
  double averageCost = 0;
  double profit = 0;    // made by selling
  Price toldPrice = 0;  // the price that its client was last sent
};

// An account's part in a service of `data/services.tsv`.
struct Subscription {
  QString status = QStringLiteral("0");  // "0" none, "1" applied, "3" active, "5" leaving
  QString remark;
  bool hasNews = false;  // that the client has not read
  QString appliedAt;     // fourteen digits
};

// Streaming quotes of the US markets: without them, prices come late.
struct QuotePlan {
  bool isActive = false;
  bool isRenewalDue = false;
  int freeMonths = 1;
  int earnedMonths = 0;
  QString expiry;  // eight digits
};

struct Account {
  explicit Account(const DataRow& row);

  QString clientCode;
  QString id;
  QString type;
  bool isGlobal = false;
  bool isMargin = false;
  QString name;
  QString nature;
  QString businessNature;
  QString handlingAe;
  QString status;
  QString classId;
  QString bcan;
  QString restriction;  // a 'Y' for each product that may be traded, by position
  QString statusFlag;
  QString language = QStringLiteral("en-US");
  QString confirmationChannel = QStringLiteral("NNYNY");  // mails about orders and logons
  QString notifyType = QStringLiteral("YNNN");            // about fills
  double creditLimit = 0;

  std::map<QString, Subscription> services;  // by ServiceID
  QuotePlan quotes;
  std::map<QString, Cash> cash;  // by currency
  std::map<HoldingKey, Holding> holdings;

  QString zone() const { return isGlobal ? QStringLiteral("ZoneB") : QStringLiteral("ZoneA"); }
  // Makes the present cash and holdings those that the day begins with.
  void startDay();
  QString baseCurrency() const { return isGlobal ? QStringLiteral("USD") : QStringLiteral("HKD"); }
};

class Accounts {
 public:
  Accounts();

  std::vector<Account>& all() { return accounts_; }
  // Null when there is no such account.
  Account* find(const QString& id, const QString& type);
  // Those of one client, in the table's order.
  std::vector<Account*> ofClient(const QString& clientCode);

  QJsonObject save() const;
  void load(const QJsonObject& saved);

 private:
  std::vector<Account> accounts_;
};
