// The account that a zone's window works with, by the two texts that every request and record names it with.
#pragma once

#include <QString>

#include <optional>

#include "model/Zone.h"

struct TradingAccount {
  QString id, type;

  // Nothing when the user has no account in the zone.
  static std::optional<TradingAccount> of(Zone zone);

  bool owns(const auto& record) const { return record.AccountID == id && record.AccountType == type; }
};
