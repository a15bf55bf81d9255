#include "practice/cash/CashDesk.h"

#include "core/Format.h"
#include "practice/PracticeMarket.h"
#include "practice/clients/Valuation.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int kFirstVoucherNo = 700001;

double unheldCash(const Account& account, const QString& currency) {
  const auto cash = account.cash.find(currency);
  return cash == account.cash.end() ? 0 : cash->second.ledger - cash->second.held;
}

}  // namespace

Voucher* CashDesk::find(const QString& number) {
  const auto found = std::ranges::find(vouchers_, number, &Voucher::number);
  return found == vouchers_.end() ? nullptr : &*found;
}

Account& CashDesk::accountOf(const Voucher& voucher) {
  return *market_.accounts.find(voucher.accountId, voucher.accountType);
}

const Voucher& CashDesk::enter(Voucher voucher) {
  voucher.number = QString::number(kFirstVoucherNo + vouchers_.size());
  voucher.entered = market_.calendar.now();
  market_.changed();
  return vouchers_.emplace_back(std::move(voucher));
}

bool CashDesk::cancel(Voucher& voucher) {
  if (voucher.status != Voucher::New || voucher.isOnlinePayment()) return false;
  voucher.status = Voucher::Cancelled;
  market_.changed();
  return true;
}

void CashDesk::approve(Voucher& voucher) {
  if (voucher.status != Voucher::New) return;
  Account& account = accountOf(voucher);
  voucher.status = Voucher::Approved;  // first: a new withdrawal would still claim the cash
  if (voucher.indicator == u"M") voucher.amount = -std::max(freeCash(account, voucher.currency), 0.0);
  // Orders may have used the money since the withdrawal was entered.
  if (voucher.amount == 0 || (voucher.isWithdrawal() && -voucher.amount > mostToWithdraw(account, voucher.currency))) {
    voucher.status = Voucher::Rejected;
    return market_.changed();
  }
  book(account, voucher.currency, voucher.amount,
       (voucher.isWithdrawal() ? u"Withdrawal "_s : u"Deposit "_s) + voucher.number);
}

void CashDesk::onSecond() {
  const QDateTime now = market_.calendar.now();
  for (Voucher& voucher : vouchers_) {
    if (voucher.status != Voucher::New || voucher.isOnlinePayment()) continue;
    if (voucher.entered.secsTo(now) >= approvalSeconds && voucher.date <= now.date()) approve(voucher);
  }
}

double CashDesk::claimed(const Account& account, const QString& currency) const {
  double sum = 0;
  for (const Voucher& voucher : vouchers_) {
    const bool isTheirs = voucher.accountId == account.id && voucher.accountType == account.type;
    if (isTheirs && voucher.status == Voucher::New && voucher.isWithdrawal() && voucher.currency == currency)
      sum -= voucher.amount;
  }
  return sum;
}

double CashDesk::freeCash(const Account& account, const QString& currency) const {
  return RoundToDecimals(unheldCash(account, currency) - claimed(account, currency), 2);
}

double CashDesk::mostToWithdraw(const Account& account, const QString& currency) const {
  const double loan = currency == account.baseCurrency() ? Valuation(account, market_.instruments).loanValue : 0;
  return RoundToDecimals(freeCash(account, currency) + loan, 2);
}

void CashDesk::book(Account& account, const QString& currency, double amount, const QString& description) {
  Cash& cash = account.cash[currency];
  cash.ledger += amount;
  (amount > 0 ? cash.cashIn : cash.cashOut) += std::abs(amount);
  const QDate today = market_.calendar.tradeDate(account.zone());
  market_.ledger.entries.push_back({.accountId = account.id,
                                    .accountType = account.type,
                                    .kind = LedgerEntry::CashVoucher,
                                    .currency = currency,
                                    .description = description,
                                    .amount = amount,
                                    .tradeDate = today,
                                    .settlementDate = today});
  market_.tellBalances(account, nullptr);
  market_.changed();
}

QJsonArray CashDesk::save() const {
  QJsonArray saved;
  for (const Voucher& v : vouchers_) {
    saved.append(QJsonArray{v.number, v.accountId, v.accountType, v.currency, v.amount, v.indicator, v.bankId, v.method,
                            v.comment, v.date.toString(Qt::ISODate), v.entered.toString(Qt::ISODate), int(v.status)});
  }
  return saved;
}

void CashDesk::load(const QJsonArray& saved) {
  vouchers_.clear();
  for (const QJsonValue& value : saved) {
    const QJsonArray v = value.toArray();
    vouchers_.push_back({v[0].toString(), v[1].toString(), v[2].toString(), v[3].toString(), v[4].toDouble(),
                         v[5].toString(), v[6].toString(), v[7].toString(), v[8].toString(),
                         QDate::fromString(v[9].toString(), Qt::ISODate),
                         QDateTime::fromString(v[10].toString(), Qt::ISODate), Voucher::Status(v[11].toInt())});
  }
}
