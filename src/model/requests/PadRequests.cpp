#include "model/requests/PadRequests.h"

#include "core/Format.h"
#include "core/XmlElement.h"
#include "core/XmlNode.h"

QString BuildBalancesForNewOrdersRequest(const BalanceRequestParams& params) {
  return XmlElement("BALANCESFORNEWORDERS")
      .attr("AccountID", params.AccountID)
      .attr("AccountType", params.AccountType)
      .attr("Exchange", params.Exchange)
      .attr("Symbol", params.Symbol)
      .attr("Channel", params.Channel)
      .text();
}

QString BuildBuyingPowerAioRequest(const QString& accountId, const QString& accountType) {
  return XmlElement("BUYINGPOWERAIO")
      .attr("AccountID", accountId)
      .attr("AccountType", accountType)
      .attr("Channel", "1")
      .text();
}

QString BuildOrdersMaxQtyToBuyRequest(const MaxQuantityParams& params) {
  return XmlElement("ORDERS_MAXQTYTOBUY")
      .attr("AccountID", params.AccountID)
      .attr("AccountType", params.AccountType)
      .attr("Exchange", params.Exchange)
      .attr("Symbol", params.Symbol)
      .price("Price", params.price)
      .attr("Channel", "1")
      .attr("Ratio", fixedText(params.ratio, 2))
      .attr("TradingSessionID", params.TradingSessionID)
      .attr("OrderType", params.OrderType)
      .text();
}

QString BuildSymbolGetMarketPriceRequest(const QString& symbol, const QString& exchange, bool fillPrice,
                                         const MarketPriceRequestContext& key) {
  return XmlElement("SYMBOL_GET_MARKETPRICE")
      .attr("Symbol", symbol)
      .attr("Exchange", exchange)
      .attr("IsFillPrice", wireFlag(fillPrice))
      .attr("Side", key.Side)
      .attr("IsBid", wireFlag(key.IsBid))
      .attr("NoOfSpread", key.NoOfSpread)
      .attr("IsSellHold", wireFlag(key.IsSellHold))
      .attr("IsSend", wireFlag(key.IsSend))
      .text();
}

QString BuildMarketPriceQueryRequest(const QString& symbol, const QString& exchange) {
  return BuildSymbolGetMarketPriceRequest(symbol, exchange, false, {});
}

QString BuildServicesTransactionInsertRequest(const QString& serviceId, const QString& accountId,
                                              const QString& accountType, const QString& action,
                                              const QString& languageUsed) {
  return XmlElement("SERVICESTRANSACTION_INSERT")
      .attr("ServiceID", serviceId)
      .attr("AccountID", accountId)
      .attr("AccountType", accountType)
      .attr("Action", action)
      .attr("Remark", "")
      .attr("Approve", "Y")
      .attr("LanguageUsed", languageUsed)
      .text();
}

std::optional<MarketPriceRequestContext> ReadMarketPriceRequest(const QString& request) {
  const XmlNode asked = XmlNode::parse(request);
  const auto isSet = [&asked](const char* name) { return asked.attr(name) == u"Y"; };
  if (!isSet("IsFillPrice")) return {};
  return MarketPriceRequestContext{asked.attr("NoOfSpread").toInt(), asked.attr("Side"), isSet("IsBid"),
                                   isSet("IsSellHold"), isSet("IsSend")};
}
