#include "account/cash/MoneyMoves.h"

#include <utility>

#include "shell/app/CHalvexClientApp.h"

bool MoneyMoves::hasMoved(const ModelChanges& changes, const CAccountType* account) {
  if (!changes.balances || !account) return false;
  const CPortfolio* all = theModel().balances.GetPortfolio(account->AccountID, account->AccountType);
  if (!all) {
    last_.reset();
    return false;
  }
  const std::array now{all->Ledger, all->OnHand, all->ClientBP};
  return std::exchange(last_, now) != now;
}
