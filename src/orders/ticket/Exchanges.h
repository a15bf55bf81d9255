// Where a zone's pads trade, and what its exchanges ask of an instrument and a price.
#pragma once

#include <QStringList>

#include "model/Zone.h"

class CSymbol;

QStringList tradableExchanges(Zone zone);
// This program may use one of its order types, and one of its times in force.
bool IsExchangeTradable(const QString& exchange);

// Cut, never rounded up. A price for which the exchange names no precision stays as it is.
double RoundPriceToExchangePrecision(double price, const QString& exchange);
// An instrument that has an alias is not traded under its own code.
bool hasNoAlias(const CSymbol& symbol);
