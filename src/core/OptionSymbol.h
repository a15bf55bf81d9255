// The code under which a US option is traded, made of what it is an option on.
#pragma once

#include <QString>

// AAPL, 20250117, C, 150 → AAPL5A17015000. Every side but "C" is a put; the strike is a decimal number.
QString BuildOptionSymbolCode(const QString& underlying, const QString& expiry, const QString& callOrPut,
                              const QString& strike);
