#include "orders/change/OrderLookups.h"

#include "shell/app/CHalvexClientApp.h"
#include "shell/app/LogonChain.h"

namespace {

const COrderType* typeOf(const COrders& order) {
  return theApp().m_mainStorage.system.GetOrderType(order.GetDisplayOrdType(), order.Exchange);
}

}  // namespace

Zone zoneOf(const COrders& order) { return order.Zone == Zone::Global ? Zone::Global : Zone::HongKong; }

const CSymbol* symbolOf(const COrders& order) {
  return theApp().m_mainStorage.symbols.GetSymbol(order.Symbol, order.Exchange);
}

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

bool isBookIncompleteFor(const COrders& order) {
  const MissingData& missing = theApp().logon().missingData();
  return !missing.whyIncomplete("ORDERS_LISTBYACCOUNTID", order.AccountID, order.AccountType).isEmpty();
}

bool isQuantityIncreaseAllowed() {
  return theApp().m_mainStorage.options.current().allowIncQty &&
         theApp().GetGeneralSetting(QStringLiteral("HV_AllowIncrementQty")) == u"Y";
}
