// The totals above the lists.
#pragma once

#include <QString>

class MoneySum {
 public:
  void add(double amount) { sum_ += amount; }
  // An amount in another currency than the account type's is converted, and rounded to cents. One in a currency that
  // has no rate adds nothing.
  void addInBaseCurrency(double amount, const QString& currency, const QString& accountType);
  // To the cent: amounts that cancel each other give 0, never a trace of a loss.
  double total() const;

 private:
  long double sum_ = 0;
};
