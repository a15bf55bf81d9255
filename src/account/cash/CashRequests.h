// What the cash voucher window asks of the server.
#pragma once

#include <QDate>
#include <QString>

#include "model/records/AccountRecords.h"

// A deposit or a withdrawal, as the user has confirmed it.
struct NewVoucher {
  QString voucherType;  // "CASHDEP" or "CASHWITH"
  QString currency;
  double amount = 0;  // below 0 for a withdrawal
  QString comment;    // as typed
  QString bankId, depositMethod;
  QDate depositDate, withdrawDate;
  QString withdrawIndicator = QStringLiteral("N");  // of a withdrawal: "M" all monies, "A" the amount
};

// Money on its way between two of the user's accounts. The server's quote adds the rate and what arrives.
struct CashTransfer {
  CNorlaAccount from, to;
  QString fromCurrency, toCurrency;
  double amount = 0;
  double rate = 0, finalAmount = 0;
};

QString BuildCashVoucherListRequest(const QString& accountId);
QString BuildCashVoucherCancelRequest(const QString& voucherNo);
QString BuildCashVoucherInsertRequest(const CAccountType& account, const NewVoucher& voucher);
QString BuildCashMaxWithdrawRequest(const QString& accountId, const QString& accountType, const QString& currency);

QString BuildTransferAccountListRequest(const QString& accountId);
QString BuildTransferQuoteRequest(const CashTransfer& transfer);
QString BuildTransferRequest(const QString& accountId, const CashTransfer& transfer);
