// The columns that an early version kept on this computer would come back after the default layout has been loaded.
// These drop them, for the trading accounts of both zones.
#pragma once

class CAccountStorage;

void ResetGridProfiles(const CAccountStorage& accounts);         // of the order books
void ResetBalanceGridProfiles(const CAccountStorage& accounts);  // of the holdings
