// What the accounts did before the market was first started: the weeks of `data/past.tsv`. They lead up to the money
// and the holdings that the accounts begin with, and change neither.
#pragma once

#include "practice/clients/Ledger.h"

// A holding that the table does not explain is entered as brought in, at its average cost.
void writeDownPast(Ledger& ledger, Accounts& accounts, Instruments& instruments, QDate today);
