#include "account/cash/CashRequests.h"

#include "core/Format.h"
#include "core/XmlElement.h"

QString BuildCashVoucherListRequest(const QString& accountId) {
  return XmlElement("CASHVOUCHER_LISTBYACCOUNTID").attr("AccountID", accountId).text();
}

QString BuildCashVoucherCancelRequest(const QString& voucherNo) {
  return XmlElement("CASHVOUCHER_UPDATESTATUS").attr("VoucherNo", voucherNo).attr("Status", "1").text();
}

QString BuildCashVoucherInsertRequest(const CAccountType& account, const NewVoucher& voucher) {
  return XmlElement("CASHVOUCHER_INSERT")
      .attr("AccountID", account.AccountID)
      .attr("AccountType", account.AccountType)
      .attr("VoucherType", voucher.voucherType)
      .attr("Currency", voucher.currency)
      .attr("Amount", fixedText(voucher.amount, 2))
      .attr("Comment", voucher.comment)
      .attr("BankID", voucher.bankId)
      .attr("DepositMethod", voucher.depositMethod)
      .attr("ChequeDate", "")
      .attr("ChequeNo", "")
      .attr("BankAccountID", "")
      .attr("DepositDate", voucher.depositDate.toString(u"yyyyMMdd"))
      .attr("WithdrawDate", voucher.withdrawDate.toString(u"yyyyMMdd"))
      .attr("WithdrawIndicator", voucher.withdrawIndicator)
      .attr("VoucherDate", "")
      .attr("VerifyAcctBank", "Y")
      .attr("UseMWA", "Y")
      .text();
}

QString BuildCashMaxWithdrawRequest(const QString& accountId, const QString& accountType, const QString& currency) {
  return XmlElement("CASH_MAXWITHDRAW")
      .attr("AccountID", accountId)
      .attr("AccountType", accountType)
      .attr("Currency", currency)
      .attr("Channel", "1")
      .attr("UseMWA", "Y")
      .text();
}

QString BuildTransferAccountListRequest(const QString& accountId) {
  return XmlElement("CTRF_ACCOUNT_LIST").attr("AccountID", accountId).text();
}

// The quote knows the accounts by their client codes, the transfer by their numbers.
QString BuildTransferQuoteRequest(const CashTransfer& transfer) {
  return XmlElement("CTRF_QUOTE_XRATE")
      .attr("FromCCY", transfer.fromCurrency)
      .attr("ToCCY", transfer.toCurrency)
      .attr("Side", "F")
      .attr("Amt", fixedText(transfer.amount, 2))
      .attr("FromAccID", transfer.from.ClientCode)
      .attr("ToAccID", transfer.to.ClientCode)
      .text();
}

QString BuildTransferRequest(const QString& accountId, const CashTransfer& transfer) {
  return XmlElement("CTRF_REQUEST_TRANSFER")
      .attr("AccountID", accountId)
      .attr("FromAccID", transfer.from.AccountNo)
      .attr("FromAccType", transfer.from.AccountType)
      .attr("FromCCY", transfer.fromCurrency)
      .attr("FromAmt", fixedText(transfer.amount, 2))
      .attr("ToAccID", transfer.to.AccountNo)
      .attr("ToAccType", transfer.to.AccountType)
      .attr("ToCCY", transfer.toCurrency)
      .attr("ToAmt", fixedText(transfer.finalAmount, 2))
      .attr("XRate", fixedText(transfer.rate, 4))
      .attr("Channel", "2")
      .attr("Source", "8")
      .attr("SourceDevice", "32")
      .text();
}
