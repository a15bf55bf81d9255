// Accounts are kept in the base currency of their type.
#pragma once

#include <QString>

// Of an account type that nobody knows, every currency is.
bool isBaseCurrency(const QString& currency, const QString& accountType);

// What one unit is worth in the base currency; 0 when nobody has said.
double baseRate(const QString& currency, const QString& accountType);
