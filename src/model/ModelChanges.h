// What the model knows anew since it has last told: gathered by the storages while a reply or push is filed, and told
// to every open window once it has been.
#pragma once

#include <vector>

class COrders;
class CSymbol;

struct ModelChanges {
  // Pushed: their terms, status, fills or conditions. A combined one stands for its parts.
  std::vector<COrders*> orders;
  std::vector<const CSymbol*> instruments;  // known now, or with other terms
  // Any number of records: loaded, pushed or cleared
  bool orderLists = false;  // orders, fills and conditions, but for those pushed
  bool aiOrders = false;
  bool balances = false;  // cash, holdings and portfolios
  bool alerts = false;    // on prices
  bool services = false;  // of the accounts
  bool accounts = false;  // their own terms
  bool options = false;
  bool days = false;  // which day it is in a market (model/MarketTime.h)

  explicit operator bool() const {
    return !orders.empty() || !instruments.empty() || orderLists || aiOrders || balances || alerts || services ||
           accounts || options || days;
  }
};
