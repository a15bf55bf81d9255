#include "orders/ticket/FeeEstimate.h"

#include "model/storages/CMainStorage.h"

FeeEstimate::FeeEstimate(const OrderRequestRecord& order)
    : consideration(order.cashOrderQuantity > 0 ? order.cashOrderQuantity : order.price * order.quantity) {
  const CMainStorage& model = *CMainStorage::instance();
  const CGreyMktBroker* broker = order.isGrey() ? model.system.GetGreyMarketBroker(order.GMBrk) : nullptr;
  const bool isBuy = order.side != SellSide;
  fees = model.CalculateFees({.isBuy = isBuy,
                              .accountId = order.AccountID,
                              .accountType = order.AccountType,
                              .exchange = order.Exchange,
                              .symbol = order.Symbol,
                              .tradeType = broker ? broker->InternetTradeType : QStringLiteral("R"),
                              .price = order.price,
                              .quantity = order.quantity,
                              .amount = order.cashOrderQuantity});
  model.system.FillFeeNames(fees);
  netAmount = isBuy ? consideration + fees.TotalFees : consideration - fees.TotalFees;
}
