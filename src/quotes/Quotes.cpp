#include "quotes/Quotes.h"

#include "quotes/FeedWindows.h"
#include "quotes/MarketInformation.h"

void registerQuotes(CHalvexClientApp& app) {
  registerFeedWindows(app);
  registerMarketInformation(app);
}
