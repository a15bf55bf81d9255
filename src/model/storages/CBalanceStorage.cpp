#include "model/storages/CBalanceStorage.h"

#include "model/ModelHost.h"
#include "model/Zone.h"
#include "model/requests/Requests.h"
#include "model/storages/CMainStorage.h"
#include "platform/Clock.h"

namespace {

// False for accounts from before a change of accounts: the server may still report their balances.
template <class Record>
bool isOfChosenAccount(const Record& row) {
  return ModelHost::current().isChosen(row.AccountID, row.AccountType);
}

}  // namespace

CBalanceStorage::CBalanceStorage(CMainStorage& model) : model_(model) {}
CBalanceStorage::~CBalanceStorage() = default;

const ReplyTable<CBalanceStorage>& CBalanceStorage::filings() {
  using S = CBalanceStorage;
  static const ReplyTable<CBalanceStorage> table = {
      {{"INSTRUMENTBALANCE_LISTSEARCH", "INSTRUMENTBALANCE_LISTBYACCOUNTID"}, eachRow(&S::AddInstrumentBalance)},
      {{"PUSH_INS_BAL"}, answer(&S::AddInstrumentBalance)},
      {{"CASHBALANCE_LISTSEARCH"}, eachRow(&S::AddCashBalance)},
      {{"PUSH_CSH_BAL"}, answer(&S::AddCashBalance)},
      {{"CASH_PORTFOLIO", "PUSH_CSH_ALL"}, answer(&S::SetPortfolio)},
  };
  return table;
}

void CBalanceStorage::RequestCashBalances(const QString& accountId, const QString& accountType) {
  model_.Ask(BuildCashBalanceRequest(accountId, accountType, QString()));
}

void CBalanceStorage::RequestInstrumentBalances(const QString& accountId, const QString& accountType) {
  model_.Ask(BuildInstrumentBalanceRequest(accountId, accountType, QString(), QString()));
}

void CBalanceStorage::RequestPortfolio(const QString& accountId, const QString& accountType) {
  model_.Ask(BuildCashPortfolioRequest(accountId, accountType));
}

void CBalanceStorage::Clear() {
  model_.changes.balances = true;
  portfolios_.clear();
  cash_.clear();
  holdings_.clear();
}

void CBalanceStorage::ClearZone(const QString& zone) {
  const auto isExchangeOfZone = [&](const QString& code) {
    const CExchange* exchange = model_.system.GetExchange(code);
    return exchange && exchange->Zone == zone;
  };
  model_.changes.balances = true;
  for (CInstrumentBalance& holding : holdings_)
    if (isExchangeOfZone(holding.Exchange)) holdings_.unlink(holding);
  const QSet<QString> types = model_.system.GetZoneAccountTypes(zone);
  for (CPortfolio& portfolio : portfolios_)
    if (types.contains(portfolio.AccountType)) portfolios_.unlink(portfolio);
  for (CCashBalance& balance : cash_)
    if (types.contains(balance.AccountType)) cash_.unlink(balance);
}

const CPortfolio* CBalanceStorage::GetPortfolio(const QString& accountId, const QString& accountType) const {
  return portfolios_.find(accountId, accountType);
}

const CInstrumentBalance* CBalanceStorage::GetInstrumentBalance(const QString& accountId, const QString& accountType,
                                                                const QString& exchange, const QString& symbol) const {
  return holdings_.find(accountId, accountType, symbol, exchange);
}

int CBalanceStorage::CountCashBalances(const QString& accountId, const QString& accountType) const {
  int count = 0;
  for (const CCashBalance& cash : cash_) {
    const bool hasAny =
        cash.Ledger != 0 || cash.LdgT1 != 0 || cash.LdgT2 != 0 || cash.OnHand != 0 || cash.MTDInterest != 0;
    count += cash.AccountID == accountId && cash.AccountType == accountType && hasAny;
  }
  return count;
}

void CBalanceStorage::AddCashBalance(const RowOf<CCashBalance>& row, const CApiReplyData& from) {
  file(cash_, cash_.find(row->AccountID, row->AccountType, row->Currency), row, from);
}

void CBalanceStorage::AddInstrumentBalance(const RowOf<CInstrumentBalance>& row, const CApiReplyData& from) {
  file(holdings_, holdings_.find(row->AccountID, row->AccountType, row->Symbol, row->Exchange), row, from);
}

void CBalanceStorage::SetPortfolio(const RowOf<CPortfolio>& row, const CApiReplyData& from) {
  file(portfolios_, portfolios_.find(row->AccountID, row->AccountType), row, from);
}

void CBalanceStorage::file(auto& records, const auto* held, const auto& row, const CApiReplyData& from) {
  if (!held && !isOfChosenAccount(*row)) return;
  model_.changes.balances = true;
  // An answer that was requested before the last push may be older than it. Balances have no version number.
  if (held && !from.isPush && from.sentAt < pushedAt_.value(held)) return;
  const Record& filed = records.fill(row);
  if (from.isPush) pushedAt_[&filed] = platform::steadyNow();
}
