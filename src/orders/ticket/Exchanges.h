// Where a zone's pads trade, and what its exchanges ask of an instrument and a price.
#pragma once

#include <QStringList>

#include "model/Zone.h"

class CSymbol;

QStringList tradableExchanges(Zone zone);
// True when this program may use one of the exchange's order types, and one of its times in force.
bool IsExchangeTradable(const QString& exchange);

// Cuts the price, never rounds it up. Leaves it as it is if the exchange names no precision.
double RoundPriceToExchangePrecision(double price, const QString& exchange);
// An instrument that has an alias is not traded under its own code.
bool hasNoAlias(const CSymbol& symbol);
