#include "account/view/MoneySum.h"

#include "core/Format.h"
#include "model/storages/CMainStorage.h"

bool isBaseCurrency(const QString& currency, const QString& accountType) {
  const CSystemAccountType* type = CMainStorage::instance()->system.GetSystemAccountType(accountType);
  return !type || type->BaseCurrency == currency;
}

void MoneySum::addInBaseCurrency(double amount, const QString& currency, const QString& accountType) {
  if (isBaseCurrency(currency, accountType))
    add(amount);
  else if (const CCurrency* foreign = CMainStorage::instance()->system.GetCurrency(currency))
    add(RoundToDecimals(foreign->XRate * amount, 2));
}

double MoneySum::total() const {
  const double cents = RoundToDecimals(double(sum_), 2);
  return cents == 0 ? 0 : cents;  // without the sign of a negative zero
}
