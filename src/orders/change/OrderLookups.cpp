#include "orders/change/OrderLookups.h"

#include <algorithm>

#include "model/options/CurrentOptions.h"
#include "model/records/CombinedOrder.h"
#include "model/records/WholeOrder.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/LogonChain.h"
#include "shell/frame/CMainFrame.h"
#include "shell/requests/RequestWatch.h"

namespace {

const COrderType* typeOf(const COrders& order) {
  return theModel().system.GetOrderType(order.GetDisplayOrdType(), order.Exchange);
}

// A split order has the number of its first part: `Group` in the request tells which one is meant.
XmlNode changeOnItsWay(const COrders& order) {
  const XmlNode asked = theApp().mainFrame().requestWatch().underWayFor(order, "ORDERS_REQUEST_");
  return asked.has("Group") == order.IsGroupSummary ? asked : XmlNode();
}

bool isYetToShowChange(const COrders* order) {
  const XmlNode asked = changeOnItsWay(*order);
  if (!asked.is("ORDERS_REQUEST_MODIFY")) return bool(asked);
  return asked.attr("Price").toDouble() != order->Price || asked.attr("Qty").toDouble() != order->OrderQty;
}

}  // namespace

Zone zoneOf(const COrders& order) { return order.Zone == Zone::Global ? Zone::Global : Zone::HongKong; }

const CSymbol* symbolOf(const COrders& order) { return theModel().symbols.GetSymbol(order.Symbol, order.Exchange); }

QString symbolNameOf(const COrders& order) {
  const CSymbol* symbol = symbolOf(order);
  return symbol ? symbol->GetName() : QString();
}

int lotSizeOf(const COrders& order) {
  const CSymbol* symbol = symbolOf(order);
  return symbol ? std::max(0, symbol->LotSize) : 0;
}

bool isPriceChangeable(const COrders& order) { return order.CanModifyPrice(typeOf(order)); }

bool isPriceRequired(const COrders& order) {
  const COrderType* type = typeOf(order);
  return type && type->IsPriceRequired;
}

double valueToCome(const COrders& order, const char* name, double now) {
  const XmlNode asked = changeOnItsWay(order);
  const QString value = asked.is("ORDERS_REQUEST_MODIFY") ? asked.attr(name) : QString();
  return value.isEmpty() ? now : value.toDouble();
}

bool isAboutToChange(const COrders& order) {
  const CombinedOrder* group = theModel().orders.GetOrderGroup(order);
  return isYetToShowChange(&order) || isYetToShowChange(&wholeOf(order)) ||
         (group && std::ranges::any_of(group->Children, isYetToShowChange));
}

bool isBookIncompleteFor(const COrders& order) {
  const MissingData& missing = theApp().logon().missingData();
  return !missing.whyIncomplete("ORDERS_LISTBYACCOUNTID", order.AccountID, order.AccountType).isEmpty();
}

bool isQuantityIncreaseAllowed() {
  return currentOptions().allowIncQty && theApp().GetGeneralSetting(QStringLiteral("HV_AllowIncrementQty")) == u"Y";
}
