// The windows that live on the market-data feed and the quote distributor.
#pragma once

class CHalvexClientApp;

void registerFeedWindows(CHalvexClientApp& app);
