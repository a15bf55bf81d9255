// What the market does meanwhile, from a moving price to the end of the session.
#pragma once

#include <QString>

class Dice;
class MarketThread;

// Does one thing to the account's client, and says which.
QString makeMischief(Dice& dice, MarketThread& market, const QString& account);
