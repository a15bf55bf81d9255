// Prices, price alerts and market information.
#pragma once

class CHalvexClientApp;

void registerQuotes(CHalvexClientApp& app);
