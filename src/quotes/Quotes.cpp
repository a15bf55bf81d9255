#include "quotes/Quotes.h"

#include "quotes/MarketInformation.h"

void registerQuotes(CHalvexClientApp& app) { registerMarketInformation(app); }
