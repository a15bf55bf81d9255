// The questions that lead to an option contract. Each names one more of its terms than the one before.
#pragma once

#include <QString>

struct OptionTerms {
  QString exchange, underlying;
  QString maturity;  // "20270115"
  QString putOrCall;
  QString strike;  // "150.00"
};

QString BuildSymbolOptionsListSearch(const OptionTerms& terms);  // `underlying` is the beginning of one
QString BuildSymbolOptionsListByMaturityDate(const OptionTerms& terms);
QString BuildSymbolOptionsListByPutOrCall(const OptionTerms& terms);
QString BuildSymbolOptionsListByStrikePrice(const OptionTerms& terms);
QString BuildSymbolOptionsListSingle(const OptionTerms& terms);
