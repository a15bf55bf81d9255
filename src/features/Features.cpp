#include "features/Features.h"

#include "account/Account.h"
#include "orders/Orders.h"
#include "prefs/Prefs.h"
#include "quotes/Quotes.h"
#include "session/Session.h"

void registerFeatures(CHalvexClientApp& app) {
  registerSession(app);
  registerOrders(app);
  registerAccount(app);
  registerQuotes(app);
  registerPrefs(app);
}
