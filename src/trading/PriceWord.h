// The words of price keys: "BBESTASKSEND" buys at the best ask at once.
#pragma once

#include <optional>

#include "model/requests/OrderSide.h"
#include "model/requests/PadRequests.h"

// Each set holds the one before.
enum class PriceWords {
  // B, S or SH (sell what is held); BEST, 2ND … 5TH; BID or ASK; after a BEST of B and S also P1, P2 (above the bid)
  // or M1, M2 (below the ask); then SEND, if the order is to leave as soon as the price is known.
  Basic,
  WithTenTicks,  // P10 and M10, which may end in SLSEND: as a special limit order
  All,           // SBESTBIDM8SEND and SBESTASKP8SEND, eight ticks away from the other side
};
std::optional<MarketPriceRequestContext> parsePriceWord(const QString& word, PriceWords known = PriceWords::Basic);
inline OrderSide sideOf(const MarketPriceRequestContext& key) { return key.Side == u"B" ? BuySide : SellSide; }
