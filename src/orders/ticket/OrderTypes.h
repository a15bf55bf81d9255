// Order types by their codes: what they are called, and which of them a pad offers.
#pragma once

#include <QString>

#include <optional>
#include <vector>

#include "model/Zone.h"
#include "model/requests/OrderSide.h"

class COrderType;
class CSymbol;

// In the user's words; an unknown code is its own name.
QString orderTypeName(const QString& code);
// Its text in a pad. The global zone takes every code that it doesn't know for a limit order; Hong Kong has 0 then.
int orderTypeText(const QString& code, Zone zone);

QString limitOrderType(Zone zone);
// False: it takes the price that it gets.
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
};
std::vector<OfferedType> offeredOrderTypes(const QString& exchange, OrderTypeFilter filter,
                                           const OrderTypeAsker& asker);
// By its code, or else by what the code means; -1 when it is not there.
int indexOfType(const std::vector<OfferedType>& types, const QString& code, Zone zone);
