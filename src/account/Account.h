// What the client owns and has earned, and the ways of money in, out and between accounts.
#pragma once

class CHalvexClientApp;

void registerAccount(CHalvexClientApp& app);
