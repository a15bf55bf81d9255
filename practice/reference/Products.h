// Products that an account may buy only after their quiz.
#pragma once

#include <QString>

struct Product {
  const char* instrumentType;
  int position;         // of its 'Y' in the account's restriction
  const char* refusal;  // the error code for accounts without the product
};

// Null for instruments that every account may buy.
inline const Product* findProduct(const QString& instrumentType) {
  static constexpr Product kProducts[] = {
      {"CBBC", 5, "ACTNOCBBC"},  {"WRNT", 6, "ACTNODW"},      {"ETF", 7, "ACTNOETF"},     {"LVRGED", 13, "ACTNOETF"},
      {"INWRNT", 15, "ACTNODW"}, {"CRYPTO", 18, "NOCRYPTO2"}, {"TBOND", 20, "ACTNOBOND"},
  };
  for (const Product& product : kProducts) {
    if (instrumentType == QLatin1StringView(product.instrumentType)) return &product;
  }
  return nullptr;
}
