#include "quotes/Quotes.h"

void registerQuotes(CHalvexClientApp&) {}
