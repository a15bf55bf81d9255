#include "account/view/TradingAccount.h"

#include "model/records/AccountRecords.h"

std::optional<TradingAccount> TradingAccount::of(Zone zone) {
  const CAccountType* account = zone.tradingAccount();
  if (!account) return std::nullopt;
  return TradingAccount{account->AccountID, account->AccountType};
}
