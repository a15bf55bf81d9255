// Deposits and withdrawals.
#include "core/Format.h"
#include "practice/PracticeMarket.h"
#include "practice/reference/DataTable.h"
#include "practice/requests/Tables.h"
#include "practice/trading/TradingSession.h"

using namespace Qt::StringLiterals;

namespace {

XmlElement describeVoucher(XmlElement element, const Voucher& voucher) {
  return element.attr("VoucherNo", voucher.number)
      .attr("VoucherDate", Calendar::text(voucher.isWithdrawal() ? voucher.date : voucher.entered.date()))
      .attr("AccountID", voucher.accountId)
      .attr("AccountType", voucher.accountType)
      .attr("Currency", voucher.currency)
      .attr("VoucherType", voucher.isWithdrawal() ? "CASHWITH" : "CASHDEP")
      .attr("Amount", fixedText(voucher.amount, 2))
      .attr("BankID", voucher.bankId)
      .attr("Comment", voucher.comment)
      .attr("DepositMethod", voucher.method)
      .attr("Channel", "1")
      .attr("Status", int(voucher.status))
      .attr("StatusFlag", u"NN"_s + voucher.indicator)
      .attr("InputDateTime", Calendar::text(voucher.entered))
      .attr("DepositDate", voucher.isWithdrawal() ? QString() : Calendar::text(voucher.date));
}

// The newest first.
QString listVouchers(Request& request) {
  if (!request.session.owns(request.text("AccountID"))) return request.refused("50101");
  QStringList rows;
  for (const Voucher& voucher : request.market.cash.vouchers())
    if (voucher.accountId == request.text("AccountID"))
      rows.prepend(describeVoucher(XmlElement("ROW"), voucher).text());
  return request.rows(rows);
}

QString cancelVoucher(Request& request) {
  Voucher* voucher = request.market.cash.find(request.text("VoucherNo"));
  if (!voucher || !request.session.account(voucher->accountId, voucher->accountType)) return request.refused("50101");
  if (request.text("Status") == u"1") request.market.cash.cancel(*voucher);
  return describeVoucher(request.answer(), *voucher).text();
}

bool zoneAllows(const Account& account, const QString& currency, const char* what) {
  return std::ranges::any_of(DataTable::get("zone-currencies").rows(), [&](const DataRow& row) {
    return row.text("Zone") == account.zone() && row.text("Currency") == currency && row.text(what) == u"Y";
  });
}

bool hasBankFor(const Account& account, const QString& currency) {
  return currency == u"HKD" || std::ranges::any_of(DataTable::get("account-banks").rows(), [&](const DataRow& row) {
           return row.text("AccountID") == account.id && row.text("Currency") == currency;
         });
}

// Returns the error's number, or null when the deposit is accepted.
const char* whyNoDeposit(const Account& account, const Voucher& voucher, QDate today) {
  const bool isKnownWay = DataTable::get("deposit-methods").find("DepositMethod", voucher.method) &&
                          DataTable::get("banks").find("BankID", voucher.bankId);
  if (!zoneAllows(account, voucher.currency, "AllowDeposit") || !isKnownWay || voucher.amount <= 0) return "CALLCS";
  if (!voucher.date.isValid() || voucher.date > today) return "50410";
  return nullptr;
}

const char* whyNoWithdrawal(const CashDesk& desk, const Account& account, const Voucher& voucher, QDate today) {
  if (!zoneAllows(account, voucher.currency, "AllowWithdraw")) return "50557";
  if (!hasBankFor(account, voucher.currency)) return "50105";
  if (!voucher.date.isValid() || voucher.date < today) return "50410";
  if (voucher.indicator == u"M") return desk.freeCash(account, voucher.currency) > 0 ? nullptr : "50408";
  if (voucher.amount >= 0) return "50558";
  return desk.mostToWithdraw(account, voucher.currency) > 0 ? nullptr : "50408";
}

QString insertVoucher(Request& request) {
  const Account* account = request.account();
  if (!account) return request.refused("50101");
  CashDesk& desk = request.market.cash;
  const QDate today = request.market.calendar.tradeDate(account->zone());
  const bool isWithdrawal = request.text("VoucherType") == u"CASHWITH";
  Voucher voucher{.accountId = account->id,
                  .accountType = account->type,
                  .currency = request.text("Currency"),
                  .amount = request.number("Amount"),
                  .indicator = request.text("WithdrawIndicator"),
                  .bankId = request.text("BankID"),
                  .method = request.text("DepositMethod"),
                  .comment = request.text("Comment"),
                  .date = QDate::fromString(request.text(isWithdrawal ? "WithdrawDate" : "DepositDate"), u"yyyyMMdd")};
  if (voucher.isWithdrawal() != isWithdrawal) return request.refused("CALLCS");
  if (voucher.isOnlinePayment()) voucher.date = today;
  const char* error =
      isWithdrawal ? whyNoWithdrawal(desk, *account, voucher, today) : whyNoDeposit(*account, voucher, today);
  if (error) return request.refused(error);
  if (const double most = desk.mostToWithdraw(*account, voucher.currency); isWithdrawal && -voucher.amount > most)
    return request.refused("50408", u"Withdrawal exceeds %1 %2"_s.arg(voucher.currency, FormatAmount(most)));
  if (voucher.indicator == u"M") voucher.amount = -desk.freeCash(*account, voucher.currency);
  const Voucher& entered = desk.enter(voucher);
  return describeVoucher(request.answer(), entered).attr("ReferenceNo", entered.number).text();
}

QString maxWithdrawal(Request& request) {
  const Account* account = request.account();
  if (!account) return request.refused("50101");
  const QString currency = request.text("Currency");
  const QString cash = fixedText(request.market.cash.freeCash(*account, currency), 2);
  return request.answer()
      .attr("Currency", currency)
      .attr("MaxWitdraw", cash)
      .attr("MWA", fixedText(request.market.cash.mostToWithdraw(*account, currency), 2))
      .attr("AWA", cash)
      .text();
}

constexpr RequestRow kVoucherRows[] = {
    {"CASHVOUCHER_LISTBYACCOUNTID", listVouchers},
    {"CASHVOUCHER_UPDATESTATUS", cancelVoucher},
    {"CASHVOUCHER_INSERT", insertVoucher},
    {"CASH_MAXWITHDRAW", maxWithdrawal},
};

}  // namespace

std::span<const RequestRow> voucherRequests() { return kVoucherRows; }
