#include "orders/ticket/MarketPrices.h"

#include "core/Numbers.h"
#include "model/options/CurrentOptions.h"
#include "model/storages/CMainStorage.h"
#include "orders/ticket/Exchanges.h"

MarketPrices MarketPrices::of(const XmlNode& answer) {
  const auto number = [&](const char* name) { return leadingDouble(answer.attr(name)); };
  return {number("Nominal"), number("Bid"), number("Ask"), number("ClosingPrice")};
}

bool isForPriceKey(const CApiReplyData& reply) {
  return reply.API == u"SYMBOL_GET_MARKETPRICE" && reply.requestText && ReadMarketPriceRequest(*reply.requestText);
}

double priceOf(const MarketPriceRequestContext& key, const CSymbol& symbol, double bid, double ask) {
  if ((key.IsBid ? bid : ask) <= 0) return 0;
  const int ticks = key.NoOfSpread;
  // Away from the other side of the book: bids go down, asks up.
  if (key.IsBid) return ticks >= 0 ? symbol.TickDown(bid, ticks) : symbol.TickUp(bid, -ticks);
  return ticks >= 0 ? symbol.TickUp(ask, ticks) : symbol.TickDown(ask, -ticks);
}

std::optional<double> startingPrice(const CBalanceForNewOrder& balance, Zone zone, bool seesUsQuotesLate) {
  const QString& choice = currentOptions().priceSelect;
  double price = choice == u"BestBid" ? balance.CurBid : choice == u"BestAsk" ? balance.CurAsk : balance.CurNom;
  if (balance.Exchange == u"USEX" && balance.SecurityType != u"WAR")
    price = seesUsQuotesLate ? balance.DlyNom : balance.RTNom;
  if (price == 0) price = balance.ClosingPrice;
  if (zone.isHongKong()) return price;
  if (balance.SecurityType == u"OPT") return {};
  return RoundPriceToExchangePrecision(price, balance.Exchange);
}
