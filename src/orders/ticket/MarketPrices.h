// The prices of the market in the server's answers to a pad.
#pragma once

#include <optional>

#include "model/Zone.h"
#include "model/requests/PadRequests.h"

class CBalanceForNewOrder;
class XmlNode;
struct CApiReplyData;

struct MarketPrices {
  double nominal, bid, ask, closing;

  static MarketPrices of(const XmlNode& answer);
  double latest() const { return nominal != 0 ? nominal : closing; }
};

// The key that has asked for this reply; nothing for any other reply.
std::optional<MarketPriceRequestContext> priceKeyOf(const CApiReplyData& reply);

// The price that a new instrument starts with. An option has none.
std::optional<double> startingPrice(const CBalanceForNewOrder& balance, Zone zone, bool seesUsQuotesLate);
