#include "orders/ticket/Exchanges.h"

#include "core/Format.h"
#include "model/storages/CMainStorage.h"

using namespace Qt::StringLiterals;

QStringList tradableExchanges(Zone zone) {
  QStringList codes;
  for (const CExchange& exchange : theModel().system.GetExchangeMap())
    if (exchange.Zone == zone && exchange.IsActive && exchange.AllowTrade &&
        (zone.isHongKong() || IsExchangeTradable(exchange.Exchange)))
      codes << exchange.Exchange;
  return codes;
}

bool IsExchangeTradable(const QString& exchange) {
  const CSystemStorage& system = theModel().system;
  bool hasType = false, hasTime = false;
  for (const COrderType& type : system.GetOrderTypeMap()) hasType |= type.Exchange == exchange && type.Active;
  for (const CTimeInForce& time : system.GetTimeInForceMap())
    hasTime |= time.Exchange == exchange && time.IsChannelAvailable;
  return hasType && hasTime;
}

double RoundPriceToExchangePrecision(double price, const QString& exchange) {
  for (const CExchangePxPrecision& row : theModel().system.GetPricePrecisions(exchange))
    if (row.FromPrice <= price && price < row.ToPrice) return TruncateToDecimals(price, row.PxPrecision);
  return price;
}

bool hasNoAlias(const CSymbol& symbol) {
  const QString source = symbol.SecurityType.isEmpty() ? u"CS"_s : symbol.SecurityType;
  return !theModel().symbols.HasSymbolAlias(symbol.Exchange, symbol.Symbol, source);
}
