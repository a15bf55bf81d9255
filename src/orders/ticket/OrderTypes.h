// Order types by their codes: what they are called, and which of them a pad offers.
#pragma once

#include <QString>

#include <optional>
#include <vector>

#include "model/Zone.h"
#include "model/requests/OrderSide.h"

class COrderType;
class CSymbol;

// The name of an order type, as the user reads it. An unknown code is its own name.
QString orderTypeName(const QString& code);
// The text of an order type in a pad. For an unknown code, the global zone has the limit order, and Hong Kong 0.
int orderTypeText(const QString& code, Zone zone);

QString limitOrderType(Zone zone);
// False for an order that is filled at any price.
bool needsPrice(const QString& code, const QString& exchange);
inline bool isStopOrder(const QString& code) { return code == u"SLO" || code == u"SMO"; }
bool allowsAllOrNothing(const CSymbol* symbol, const QString& code);

struct OrderTypeAsker {
  Zone zone;
  std::optional<OrderSide> side;
  const CAccountType* account;
};
using OrderTypeFilter = bool (*)(const COrderType&, const OrderTypeAsker&);
bool hongKongTypes(const COrderType& type, const OrderTypeAsker&);
bool limitTypeOnly(const COrderType& type, const OrderTypeAsker& asker);
// Stop market orders only sell, and orders at the middle price are for chosen accounts.
bool globalShareTypes(const COrderType& type, const OrderTypeAsker& asker);

struct OfferedType {
  QString code;
  int name;  // its text
  bool takesPrice;
  bool operator==(const OfferedType&) const = default;
};
std::vector<OfferedType> offeredOrderTypes(const QString& exchange, OrderTypeFilter filter,
                                           const OrderTypeAsker& asker);
// Finds a type by its code, or else by its name; -1 when it is not offered.
int indexOfType(const std::vector<OfferedType>& types, const QString& code, Zone zone);
