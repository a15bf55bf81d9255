// What an order pad asks the server for beside placing the order.
#pragma once

#include <QString>

#include <optional>

struct BalanceRequestParams {
  QString AccountID;
  QString AccountType;
  QString Exchange;
  QString Symbol;
  QString Channel = QStringLiteral("1");
};

struct MaxQuantityParams {
  QString AccountID;
  QString AccountType;
  QString Exchange;
  QString Symbol;
  QString TradingSessionID = QStringLiteral("N");
  QString OrderType;  // empty for a priced order
  double price = 0;
  double ratio = 1;  // the share of the largest quantity that the user wants
};

// What a key for a market price has asked for. The pad reads it back with the answer.
struct MarketPriceRequestContext {
  int NoOfSpread = 0;  // ticks away from the best price
  QString Side;        // "B" or "S"
  bool IsBid = false;  // from the best bid, else from the best ask
  bool IsSellHold = false;
  bool IsSend = false;  // send the order as soon as the price is known
  QString Note;         // "SL": as a special limit order. The request does not carry it
  bool operator==(const MarketPriceRequestContext&) const = default;
};

QString BuildBalancesForNewOrdersRequest(const BalanceRequestParams& params);
QString BuildBuyingPowerAioRequest(const QString& accountId, const QString& accountType);
QString BuildOrdersMaxQtyToBuyRequest(const MaxQuantityParams& params);
QString BuildSymbolGetMarketPriceRequest(const QString& symbol, const QString& exchange, bool fillPrice,
                                         const MarketPriceRequestContext& key);
// Asks for the market price without the context of a key.
QString BuildMarketPriceQueryRequest(const QString& symbol, const QString& exchange);
QString BuildServicesTransactionInsertRequest(const QString& serviceId, const QString& accountId,
                                              const QString& accountType, const QString& action,
                                              const QString& languageUsed);
// Reads the context back from the request of an answer. Empty when the request had none.
std::optional<MarketPriceRequestContext> ReadMarketPriceRequest(const QString& request);
