#include "orders/ticket/FeeEstimate.h"

#include "core/Format.h"
#include "model/ModelHost.h"
#include "model/storages/CMainStorage.h"
#include "resources/Text.h"

FeeEstimate::FeeEstimate(const OrderRequestRecord& order)
    : consideration(order.cashOrderQuantity > 0 ? order.cashOrderQuantity : order.price * order.quantity) {
  const CMainStorage& model = theModel();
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

QString FeeEstimate::totalText() const { return textOfSum({}, fees.TotalFees); }
QString FeeEstimate::netText(const QString& currency) const { return textOfSum(currency, netAmount); }

// Every market has fees. Where there are none, their lists have not come.
QString FeeEstimate::textOfSum(const QString& currency, double sum) const {
  return fees.items.front().FeeID.isEmpty() ? textOf(Text::NotAvailable) : currency + FormatAmount(sum);
}
