// What the account information shows of the server's records.
#pragma once

#include <vector>

#include "model/records/AccountRecords.h"

// One of each kind: the first, unless a later one is marked as the default.
struct ContactDetails {
  explicit ContactDetails(const std::vector<const CAccountContact*>& contacts);

  QString person, mobile, business, fax, home, email, address;
};

// Characters 8 to 12 are hidden, always behind five asterisks.
QString maskedBankAccount(const QString& number);

QString BuildNorlaEasyTokenRequest(const QString& clientCode);
