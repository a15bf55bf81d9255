// Money and holdings.
#include "practice/PracticeMarket.h"
#include "practice/clients/Valuation.h"
#include "practice/requests/Tables.h"
#include "practice/trading/TradingSession.h"

namespace {

QString portfolio(Request& request) {
  const Account* account = request.account();
  if (!account) return request.refused("50101");
  XmlElement answer = request.answer();
  describePortfolio(answer, *account, request.market.instruments);
  return answer.text();
}

QString listCash(Request& request) {
  const Account* account = request.account();
  if (!account) return request.refused("50101");
  const QString wanted = request.text("Currency");
  QStringList rows;
  for (const auto& [currency, cash] : account->cash) {
    if (!wanted.isEmpty() && wanted != currency) continue;
    XmlElement row("ROW");
    describeCash(row, *account, currency, cash);
    rows.append(row.text());
  }
  return request.rows(rows);
}

// Of one account type, or of all types of an account when the request names none.
QString listHoldings(Request& request) {
  const QString id = request.text("AccountID");
  if (!request.session.owns(id)) return request.refused("50101");
  const QString type = request.text("AccountType");
  const QString exchange = request.text("Exchange");
  const QString symbol = request.text("Symbol");
  QStringList rows;
  for (Account* account : request.session.accounts()) {
    if (account->id != id || (!type.isEmpty() && account->type != type)) continue;
    for (auto& [key, holding] : account->holdings) {
      const Instrument* instrument = request.market.instruments.find(key.exchange, key.symbol);
      if (!instrument || (!exchange.isEmpty() && exchange != key.exchange) ||
          (!symbol.isEmpty() && symbol != key.symbol)) {
        continue;
      }
      XmlElement row("ROW");
      describeHolding(row, *account, *instrument, holding);
      rows.append(row.text());
    }
  }
  return request.rows(rows);
}

constexpr RequestRow kBalanceRows[] = {
    {"CASH_PORTFOLIO", portfolio},
    {"CASHBALANCE_LISTSEARCH", listCash},
    {"INSTRUMENTBALANCE_LISTSEARCH", listHoldings},
    {"INSTRUMENTBALANCE_LISTBYACCOUNTID", listHoldings},
};

}  // namespace

std::span<const RequestRow> balanceRequests() { return kBalanceRows; }
