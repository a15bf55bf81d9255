// What an account is worth, at the market's present prices.
#pragma once

#include "practice/clients/Accounts.h"
#include "practice/reference/Instruments.h"

// An amount of one currency in another, at the rates of `data/currencies.tsv`.
double exchanged(double amount, const QString& from, const QString& to);

// All in the account's base currency.
struct Valuation {
  Valuation(const Account& account, Instruments& instruments);

  double opening = 0;
  double ledger = 0;
  double held = 0;
  double cashIn = 0;
  double cashOut = 0;
  double marketValue = 0;
  double loanValue = 0;    // what the holdings would be lent on
  double buyingPower = 0;  // cash and credit that no order has claimed
};

void describePortfolio(XmlElement& element, const Account& account, Instruments& instruments);
void describeCash(XmlElement& element, const Account& account, const QString& currency, const Cash& cash);
void describeHolding(XmlElement& element, const Account& account, const Instrument& instrument, Holding& holding);
