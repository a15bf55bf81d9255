// The prices of the market in the server's answers to a pad.
#pragma once

#include <optional>

#include "model/Zone.h"
#include "model/requests/PadRequests.h"

class CBalanceForNewOrder;
class CSymbol;
class XmlNode;
struct CApiReplyData;

struct MarketPrices {
  double nominal, bid, ask, closing;

  static MarketPrices of(const XmlNode& answer);
  double latest() const { return nominal != 0 ? nominal : closing; }
  bool operator==(const MarketPrices&) const = default;
};

// What a price key has asked the server, until its answer is in the fields or the order.
struct PriceQuestion {
  MarketPriceRequestContext key;
  bool setsPrice = true, takesHolding = false;  // false for a locked field
  qintptr tag = 0;                              // of the question
  std::optional<MarketPrices> answer;
  bool isAnswered() const { return answer || !setsPrice; }

  bool operator==(const PriceQuestion&) const = default;
};

// Whether a price key has asked for this reply.
bool isForPriceKey(const CApiReplyData& reply);

// The price that the key means, once the market's are known. 0 while its side of the book is empty: a tick above
// nothing would give the shares away.
double priceOf(const MarketPriceRequestContext& key, const CSymbol& symbol, double bid, double ask);

// The price that a new instrument starts with. An option has none.
std::optional<double> startingPrice(const CBalanceForNewOrder& balance, Zone zone, bool seesUsQuotesLate);
