// What a trade costs, by the fees of the account's class in `data/fees.tsv`.
#pragma once

#include <vector>

#include "practice/clients/Accounts.h"
#include "practice/reference/Instruments.h"

struct Fee {
  QString id;
  double amount = 0;
};

std::vector<Fee> feesOf(const Account& account, const Instrument& instrument, bool isBuy, double quantity,
                        double consideration);
double totalOf(const std::vector<Fee>& fees);
