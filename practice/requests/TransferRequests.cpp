// Money between a client's own accounts, which `data/transfer-accounts.tsv` lists with the trading account behind each.
#include "core/Format.h"
#include "practice/PracticeMarket.h"
#include "practice/clients/Valuation.h"
#include "practice/reference/DataTable.h"
#include "practice/requests/Tables.h"
#include "practice/trading/TradingSession.h"

using namespace Qt::StringLiterals;

namespace {

constexpr char kTransferDone[] = "1", kTransferPending[] = "2", kTransferRejected[] = "4";

QString transferClient(const Request& request) {
  return request.session.accounts().empty() ? QString() : request.session.accounts().front()->clientCode;
}

double transferRate(const Request& request) {
  return RoundToDecimals(exchanged(1, request.text("FromCCY"), request.text("ToCCY")), 4);
}

QString listTransferAccounts(Request& request) {
  if (!request.session.owns(request.text("AccountID"))) return request.refused("50101");
  QStringList rows;
  for (const DataRow& row : DataTable::get("transfer-accounts").rows()) {
    if (row.text("ClientCode") != transferClient(request)) continue;
    XmlElement element("ROW");
    for (const char* column : {"ClientCode", "AccountNo", "AccountType", "RunnerCode", "IsSP"})
      element.attr(column, row.text(column));
    rows.append(element.text());
  }
  return request.rows(rows);
}

QString quoteTransfer(Request& request) {
  const QString client = transferClient(request);
  if (request.text("FromAccID") != client || request.text("ToAccID") != client) return request.refused("50101");
  if (request.market.session() == PracticeMarket::Session::Closed) return request.refused("50525");
  const double rate = transferRate(request);
  return request.answer()
      .attr("Rate", fixedText(rate, 4))
      .attr("FinalAmount", fixedText(request.number("Amt") * rate, 2))
      .text();
}

const DataRow* transferEnd(const Request& request, const char* number, const char* type) {
  const DataRow* row = DataTable::get("transfer-accounts").find("AccountNo", request.text(number));
  const bool isOwn =
      row && row->text("ClientCode") == transferClient(request) && row->text("AccountType") == request.text(type);
  return isOwn ? row : nullptr;
}

// Futures accounts have no trading account in this market: money that goes there is lost to it.
QString requestTransfer(Request& request) {
  const DataRow* source = transferEnd(request, "FromAccID", "FromAccType");
  const DataRow* target = transferEnd(request, "ToAccID", "ToAccType");
  if (!source || !target || !request.session.owns(request.text("AccountID"))) return request.refused("50101");
  PracticeMarket& market = request.market;
  Account* from = market.accounts.find(source->text("TradingID"), source->text("TradingType"));
  Account* to = market.accounts.find(target->text("TradingID"), target->text("TradingType"));

  const double amount = request.number("FromAmt"), rate = transferRate(request);
  const bool isAsQuoted =
      request.text("XRate") == fixedText(rate, 4) && request.text("ToAmt") == fixedText(amount * rate, 2);
  if (!from || !isAsQuoted || amount <= 0 || amount > market.cash.freeCash(*from, request.text("FromCCY")))
    return request.answer().attr("Result", kTransferRejected).text();

  market.cash.book(*from, request.text("FromCCY"), -amount, u"Transfer to "_s + target->text("AccountNo"));
  if (to)
    market.cash.book(*to, request.text("ToCCY"), request.number("ToAmt"),
                     u"Transfer from "_s + source->text("AccountNo"));
  return request.answer().attr("Result", to ? kTransferDone : kTransferPending).text();
}

constexpr RequestRow kTransferRows[] = {
    {"CTRF_ACCOUNT_LIST", listTransferAccounts},
    {"CTRF_QUOTE_XRATE", quoteTransfer},
    {"CTRF_REQUEST_TRANSFER", requestTransfer},
};

}  // namespace

std::span<const RequestRow> transferRequests() { return kTransferRows; }
