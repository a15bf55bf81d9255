// Registers this computer for a user of the practice market: then only the PIN is left to type.
#pragma once

#include <QString>

#include "core/SsoStore.h"

class PracticeMarket;

// `Deployment::current()` must be the market's own: the client finds the registration by it. False, with the cause in
// the log, when there is no such user or the client's settings can't be written.
bool registerThisComputer(PracticeMarket& market, const QString& logonId, SsoStore clients = SsoStore());
