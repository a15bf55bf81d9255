// The quote windows that need no stream of prices: providers' pages, news, price alerts, the vendor's lists, the US
// subscription and the disclaimers.
#pragma once

class CHalvexClientApp;

void registerMarketInformation(CHalvexClientApp& app);
