// A provider's page names a price that the user has clicked by setting its title:
//
//   AAStocks   T#700;388.2;B  or  700,B,388.2
//   MegaHub    700,B,388.2
//   ETNet      QUORVIN,700,0,388.2,,100      0 buys, 1 sells; the quantity is never taken
#pragma once

#include <optional>

#include "model/requests/OrderSide.h"
#include "quotes/browser/QuoteProvider.h"

struct TitleToken {
  QString symbol;  // letters, digits and points only
  OrderSide side = BuySide;
  double price = 0;
  friend bool operator==(const TitleToken&, const TitleToken&) = default;
};

// Nothing for any other title.
std::optional<TitleToken> readTitleToken(QuoteProvider::Kind provider, const QString& title);
