#include "features/Features.h"

#include "session/Session.h"

void registerFeatures(CHalvexClientApp& app) {
  registerSession(app);
}
