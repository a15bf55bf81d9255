// What has happened to accounts, day by day: trades, payments, and every step of every order.
#pragma once

#include <QDate>
#include <QJsonObject>

#include <deque>

#include "practice/clients/Accounts.h"
#include "practice/reference/Instruments.h"

struct LedgerEntry {
  enum Kind { Trade = 1, CashVoucher = 2, SecuritiesVoucher = 3, Dividend = 4 };

  QString accountId;
  QString accountType;
  Kind kind = Trade;
  QString exchange;
  QString symbol;
  QString currency;
  QString description;
  bool isBuy = true;
  double quantity = 0;
  Price price = 0;
  double fees = 0;
  double amount = 0;  // that the account got, or paid when below 0
  QDate tradeDate;
  QDate settlementDate;

  bool isOf(const Account& account) const { return accountId == account.id && accountType == account.type; }
  bool isOf(const HoldingKey& holding) const { return exchange == holding.exchange && symbol == holding.symbol; }
};

// The cost of a holding as its client has set it, from the end of a day on.
struct ProfitOffset {
  QString accountId;
  QString accountType;
  HoldingKey holding;
  QDate date;
  Price price = 0;
};

struct OrderStep {
  QString accountId;
  QString accountType;
  QString exchange;
  QString symbol;
  bool isBuy = true;
  QString orderNo;
  int number = 0;
  QString action;
  Price price = 0;
  double quantity = 0;
  QString comment;
  QString time;
};

class Ledger {
 public:
  std::deque<LedgerEntry> entries;
  std::deque<OrderStep> steps;  // of the last days
  std::vector<ProfitOffset> offsets;

  // Takes the shares and the money of a trade, and writes it down.
  void trade(Account& account, const Instrument& instrument, bool isBuy, double quantity, Price price, double fees,
             QDate today);
  void forgetStepsBefore(const QString& time);

  QJsonObject save() const;
  void load(const QJsonObject& saved);
};
