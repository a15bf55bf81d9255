// Products whose risks the client must have understood before he buys them.
#pragma once

#include <QString>

class CAccountType;
class CSymbol;

struct ProductRisk {
  const char* productType;
  int consentFlag;  // its place among the account type's status flags
  int productName;
  int dialogTitle;
  int disclosureTitle;
  int disclosureText;
  int disclosureText2;  // follows the first one directly; 0 for none
};

// Null when the product asks for no consent, or the account has given it.
const ProductRisk* missingConsent(const CSymbol& symbol, const CAccountType& account);
