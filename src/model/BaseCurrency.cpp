#include "model/BaseCurrency.h"

#include "model/storages/CMainStorage.h"

namespace {

// The value of one unit in Hong Kong dollars, in which the server gives all rates. 0 without a rate.
double hongKongRate(const QString& currency) {
  if (currency == u"HKD") return 1;
  const CCurrency* rates = theModel().system.GetCurrency(currency);
  return rates ? rates->XRate : 0;
}

}  // namespace

bool isBaseCurrency(const QString& currency, const QString& accountType) {
  const CSystemAccountType* type = theModel().system.GetSystemAccountType(accountType);
  return !type || type->BaseCurrency == currency;
}

double baseRate(const QString& currency, const QString& accountType) {
  if (isBaseCurrency(currency, accountType)) return 1;
  const double base = hongKongRate(theModel().system.GetSystemAccountType(accountType)->BaseCurrency);
  return base > 0 ? hongKongRate(currency) / base : 0;
}
