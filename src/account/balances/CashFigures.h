// Which figures the windows about cash show, and in which order.
#pragma once

#include "account/view/TradingAccount.h"
#include "controls/grid/LabelValueGrid.h"
#include "model/records/BalanceRecords.h"

// The account in all.
std::vector<LabelValue<CPortfolio>> summaryFigures(Zone zone, const QString& accountType);

// Of each currency.
std::vector<LabelValue<CCashBalance>> currencyFigures(Zone zone);
// The currencies in which the account has, owes or earns something, in the order of their codes. Empty without an
// account.
std::vector<const CCashBalance*> currenciesOf(const std::optional<TradingAccount>& account);
