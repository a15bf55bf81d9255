// The back office's desk for money that comes in, goes out, or moves between a client's accounts.
//
// A voucher is new for a minute, so that it can be cancelled, and is booked then: a withdrawal not before its day, an
// online payment only when it has been paid on its page. Transfers are booked at once.
#pragma once

#include <QDateTime>
#include <QJsonArray>

#include <deque>

#include "practice/clients/Accounts.h"

class PracticeMarket;

struct Voucher {
  enum Status { New = 0, Cancelled = 1, Approved = 2, Rejected = 3 };

  QString number;
  QString accountId, accountType;
  QString currency;
  double amount = 0;  // below 0: a withdrawal
  QString indicator;  // "N" a deposit, "A" a withdrawal of the amount, "M" one of all that is there on its day
  QString bankId, method, comment;
  QDate date;  // on which it was paid in, or is to be paid out
  QDateTime entered;
  Status status = New;

  bool isWithdrawal() const { return indicator != u"N"; }
  bool isOnlinePayment() const { return method == u"6"; }
};

class CashDesk {
 public:
  explicit CashDesk(PracticeMarket& market) : market_(market) {}

  const std::deque<Voucher>& vouchers() const { return vouchers_; }
  Voucher* find(const QString& number);  // null when there is none
  const Voucher& enter(Voucher voucher);
  bool cancel(Voucher& voucher);  // false when it is too late
  void approve(Voucher& voucher);
  void onSecond();

  // Cash that no order and no waiting withdrawal has claimed. `mostToWithdraw` adds what the holdings are lent on.
  double freeCash(const Account& account, const QString& currency) const;
  double mostToWithdraw(const Account& account, const QString& currency) const;

  // Adds the amount to the account, or takes it when it is below 0; writes it into the ledger, and pushes it.
  void book(Account& account, const QString& currency, double amount, const QString& description);

  QJsonArray save() const;
  void load(const QJsonArray& saved);

  int approvalSeconds = 60;

 private:
  double claimed(const Account& account, const QString& currency) const;
  Account& accountOf(const Voucher& voucher);

  PracticeMarket& market_;
  std::deque<Voucher> vouchers_;
};
