#include "account/view/MoneySum.h"

#include "core/Format.h"
#include "model/storages/CMainStorage.h"

void MoneySum::addInBaseCurrency(double amount, const QString& currency, const QString& accountType) {
  const CSystemStorage& system = CMainStorage::instance()->system;
  const CSystemAccountType* type = system.GetSystemAccountType(accountType);
  if (!type || type->BaseCurrency == currency)
    add(amount);
  else if (const CCurrency* foreign = system.GetCurrency(currency))
    add(RoundToDecimals(foreign->XRate * amount, 2));
}

double MoneySum::total() const {
  const double cents = RoundToDecimals(double(sum_), 2);
  return cents == 0 ? 0 : cents;  // without the sign of a negative zero
}
