// What the pages of the cash voucher window offer and accept, without a window.
#pragma once

#include <QStringList>
#include <QUrl>

#include <vector>

#include "model/Zone.h"
#include "model/records/AccountRecords.h"
#include "model/records/ReferenceRecords.h"

class CSystemStorage;

inline bool isBlankAmount(double amount) { return amount < 0.0000001; }

// The server's "16:30" in the user's words: "04:30 PM". What is no time stays as it is.
QString cutOffText(const QString& hoursAndMinutes, int language);

// In the server's order. `isAllowed` is AllowDeposit or AllowWithdraw.
QStringList zoneCurrencies(const CSystemStorage& system, Zone zone, bool CZoneCurrency::*isAllowed);

// Deposits
std::vector<const CDepositMethod*> depositMethodsFor(const CSystemStorage& system, const QString& currency);
std::vector<const CBank*> depositBanksFor(const CSystemStorage& system, const QString& currency);
const QString& descriptionOf(const CDepositMethod& method, int language);

// Online payments
inline const QString kOnlinePaymentMethod = QStringLiteral("6"), kOnlinePaymentComment = QStringLiteral("PPSOnline");
inline bool isOnlinePaymentAmount(double amount) { return amount >= 1'000 && amount <= 100'000; }
// Where the voucher of this answer is paid. Empty when it does not wait for a payment.
QUrl paymentPage(const QString& base, const XmlNode& answer, const QString& accountId, int language);

// Withdrawals
struct Withdrawable {
  double cash = 0;
  double onMargin = 0;  // with the loan that the holdings allow
};
Withdrawable readWithdrawable(const XmlNode& answer, bool isMarginAccount, Zone zone);

// Transfers
inline constexpr double kSmallestTransfer = 10;
enum class TransferSide { Source, Target };
// By type, then by number, and each once.
std::vector<CNorlaAccount> transferAccounts(const std::vector<CNorlaAccount>& all, TransferSide side);
QStringList transferCurrencies(const CNorlaAccount& account);
QString usualTransferCurrency(const CNorlaAccount& account);
