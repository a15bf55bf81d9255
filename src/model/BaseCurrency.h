// Accounts are kept in the base currency of their type.
#pragma once

#include <QString>

// True for every currency when the account type is unknown.
bool isBaseCurrency(const QString& currency, const QString& accountType);

// The value of one unit in the base currency; 0 when the currency is unknown.
double baseRate(const QString& currency, const QString& accountType);
