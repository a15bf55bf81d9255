#include "account/Account.h"

void registerAccount(CHalvexClientApp&) {}
