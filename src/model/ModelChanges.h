// What has changed in the model. The storages collect it while a reply or push is filed; afterwards it is sent to every
// open window.
#pragma once

#include <vector>

class COrders;
class CSymbol;

struct ModelChanges {
  // Orders with pushed terms, status, fills or conditions. A part of a combined order is listed as the combined order.
  std::vector<COrders*> orders;
  std::vector<const CSymbol*> instruments;  // new, or with changed terms
  // True when any records of the kind were loaded, pushed or cleared
  bool orderLists = false;  // orders, fills and conditions, except those in `orders`
  bool aiOrders = false;
  bool balances = false;  // cash, holdings and portfolios
  bool alerts = false;    // price alerts
  bool services = false;  // of the accounts
  bool accounts = false;  // types and rights of the accounts
  bool options = false;
  bool days = false;  // the trading day of a market (model/MarketTime.h)

  explicit operator bool() const {
    return !orders.empty() || !instruments.empty() || orderLists || aiOrders || balances || alerts || services ||
           accounts || options || days;
  }
};
