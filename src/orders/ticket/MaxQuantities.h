// How much an account can buy and sell, as far as this program can work it out.
#pragma once

#include <functional>

class CAccountType;
class CInstrumentBalance;
class CPortfolio;
class CSymbol;

const CPortfolio* cashOf(const CAccountType* account);
// True when pads clear a figure that the model lacks: when all data are loaded, or without an account. While data are
// being loaded, pads keep their figures, which are answers that have come since.
bool forgetsUnknown(const CAccountType* account);

// Without an account or an instrument nothing is held.
const CInstrumentBalance* holdingOf(const CAccountType* account, const CSymbol* symbol);
double heldQuantity(const CAccountType* account, const CSymbol* symbol);
double sellableQuantity(const CAccountType* account, const CSymbol* symbol);

// In whole lots; the mainland takes the odd rest with them.
double largestSale(double holding, const CSymbol& symbol);

// The most whole lots that cost no more than `ratio` of the amount, and with their fees no more than all of it.
double largestPurchase(double amount, double ratio, double price, int lotSize,
                       const std::function<double(double quantity)>& feesOf);
// An amount of the account's money, in the currency of the instrument's price.
double moneyFor(const CSymbol& symbol, const CAccountType& account, double amount);
double purchaseFees(const CAccountType& account, const CSymbol& symbol, double price, double quantity);
