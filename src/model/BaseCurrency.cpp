#include "model/BaseCurrency.h"

#include "model/storages/CMainStorage.h"

bool isBaseCurrency(const QString& currency, const QString& accountType) {
  const CSystemAccountType* type = CMainStorage::instance()->system.GetSystemAccountType(accountType);
  return !type || type->BaseCurrency == currency;
}

double baseRate(const QString& currency, const QString& accountType) {
  if (isBaseCurrency(currency, accountType)) return 1;
  const CCurrency* foreign = CMainStorage::instance()->system.GetCurrency(currency);
  return foreign ? foreign->XRate : 0;
}
