#include "orders/ticket/MaxQuantities.h"

#include "core/Format.h"
#include "model/BaseCurrency.h"
#include "model/InstrumentKey.h"
#include "model/LotMath.h"
#include "model/storages/CMainStorage.h"

const CPortfolio* cashOf(const CAccountType* account) {
  return account ? theModel().balances.GetPortfolio(account->AccountID, account->AccountType) : nullptr;
}

bool forgetsUnknown(const CAccountType* account) { return !account || theModel().AllLoaded; }

const CInstrumentBalance* holdingOf(const CAccountType* account, const CSymbol* symbol) {
  if (!account || !symbol) return nullptr;
  return theModel().balances.GetInstrumentBalance(account->AccountID, account->AccountType, symbol->Exchange,
                                                  symbol->Symbol);
}

double heldQuantity(const CAccountType* account, const CSymbol* symbol) {
  const CInstrumentBalance* holding = holdingOf(account, symbol);
  return holding ? std::max(0.0, holding->Ledger) : 0;
}

double sellableQuantity(const CAccountType* account, const CSymbol* symbol) {
  const CInstrumentBalance* holding = holdingOf(account, symbol);
  return holding ? std::max(0.0, holding->MaxSellLedger) : 0;
}

double largestSale(double holding, const CSymbol& symbol) {
  return downToWholeLots(holding, isMainland(symbol.Exchange) ? 1 : symbol.LotSize);
}

// Finds the number of lots by halving: for a cheap share, the fees are worth too many lots to try each.
double largestPurchase(double amount, double ratio, double price, int lotSize,
                       const std::function<double(double)>& feesOf) {
  if (price <= 0 || lotSize < 1) return 0;
  const auto isPaidFor = [&](qint64 lots) {
    const double quantity = double(lots) * lotSize;
    return RoundToDecimals(quantity * price + feesOf(quantity), 4) <= amount;
  };
  qint64 least = 0, most = qint64(downToWholeLots(amount * ratio / price, lotSize)) / lotSize;
  for (qint64 tried = most; least < most; tried = (least + most + 1) / 2) {
    if (isPaidFor(tried))
      least = tried;
    else
      most = tried - 1;
  }
  return double(least) * lotSize;
}

double moneyFor(const CSymbol& symbol, const CAccountType& account, double amount) {
  const double rate = baseRate(symbol.Currency, account.AccountType);
  return rate > 0 ? amount / rate : 0;
}

double purchaseFees(const CAccountType& account, const CSymbol& symbol, double price, double quantity) {
  const FeeEnquiry order{.accountId = account.AccountID,
                         .accountType = account.AccountType,
                         .exchange = symbol.Exchange,
                         .symbol = symbol.Symbol,
                         .tradeType = QStringLiteral("R"),
                         .price = price,
                         .quantity = quantity};
  return theModel().CalculateFees(order).TotalFees;
}
