#include "features/Features.h"

#include "account/Account.h"
#include "orders/Orders.h"
#include "prefs/Prefs.h"
#include "quotes/Quotes.h"
#include "session/Session.h"
#include "shell/app/CHalvexClientApp.h"
#include "trading/OrderOpeners.h"

void registerFeatures(CHalvexClientApp& app) {
  app.m_features.keep<OrderOpeners>(app);  // first: the others use it
  registerSession(app);
  registerOrders(app);
  registerAccount(app);
  registerQuotes(app);
  registerPrefs(app);
}
