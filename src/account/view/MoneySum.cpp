#include "account/view/MoneySum.h"

#include "core/Format.h"
#include "model/BaseCurrency.h"

void MoneySum::addInBaseCurrency(double amount, const QString& currency, const QString& accountType) {
  const double rate = baseRate(currency, accountType);
  add(rate == 1 ? amount : RoundToDecimals(rate * amount, 2));
}

double MoneySum::total() const {
  const double cents = RoundToDecimals(double(sum_), 2);
  return cents == 0 ? 0 : cents;  // without the sign of a negative zero
}
