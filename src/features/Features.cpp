#include "features/Features.h"

#include "orders/Orders.h"
#include "session/Session.h"

void registerFeatures(CHalvexClientApp& app) {
  registerSession(app);
  registerOrders(app);
}
