// Drops the columns that an early version has kept on this computer, for the trading accounts of both zones. They would
// come back after the default layout has been loaded.
#pragma once

class CAccountStorage;

void ResetGridProfiles(const CAccountStorage& accounts);         // of the order books
void ResetBalanceGridProfiles(const CAccountStorage& accounts);  // of the holdings
