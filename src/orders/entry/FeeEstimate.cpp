#include "orders/entry/FeeEstimate.h"

#include "shell/app/CHalvexClientApp.h"

FeeEstimate::FeeEstimate(const CAccountType& account, OrderSide side, const QString& exchange, const QString& symbol,
                         double price, double quantity)
    : consideration(price * quantity),
      fees(theApp().m_mainStorage.CalculateFees({.isBuy = side == BuySide,
                                                 .accountId = account.AccountID,
                                                 .accountType = account.AccountType,
                                                 .exchange = exchange,
                                                 .symbol = symbol,
                                                 .tradeType = QStringLiteral("R"),
                                                 .price = price,
                                                 .quantity = quantity})) {
  theApp().m_mainStorage.system.FillFeeNames(fees);
  netAmount = side == BuySide ? consideration + fees.TotalFees : consideration - fees.TotalFees;
}
