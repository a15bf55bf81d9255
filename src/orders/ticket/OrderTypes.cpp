#include "orders/ticket/OrderTypes.h"

#include "model/InstrumentKey.h"
#include "model/ModelHost.h"
#include "model/storages/CMainStorage.h"
#include "resources/Text.h"

using namespace Qt::StringLiterals;

namespace {

constexpr struct {
  const char* code;
  int name;
  bool inHongKong, inGlobal;
} kOrderTypes[] = {{"AO", Text::TypeAO, true, false},   {"LL", Text::TypeEL, true, false},
                   {"EL", Text::TypeEL, true, false},   {"NL", Text::TypeNL, true, false},
                   {"SL", Text::TypeSL, true, false},   {"MO", Text::TypeMO, true, true},
                   {"PL", Text::TypePL, false, true},   {"SLO", Text::TypeSLO, false, true},
                   {"SMO", Text::TypeSMO, false, true}, {"MIDPX", Text::TypeMidPrice, false, true}};

bool mayTradeAtMiddlePrice(const CAccountType* account) {
  const QString prefixes = theModel().system.GetSystemSettingValue(u"HV_EnableMidPxAccPrefix"_s);
  for (const QString& listed : prefixes.split(u',')) {
    const QString prefix = listed.trimmed();
    if (prefix.isEmpty() || !account) break;
    if (account->AccountID.startsWith(prefix)) return true;
  }
  return false;
}

}  // namespace

QString orderTypeName(const QString& code) {
  for (const auto& type : kOrderTypes)
    if (code == QLatin1String(type.code)) return textOf(type.name);
  return code;
}

int orderTypeText(const QString& code, Zone zone) {
  for (const auto& type : kOrderTypes)
    if (code == QLatin1String(type.code) && zone.pick(type.inHongKong, type.inGlobal)) return type.name;
  return zone.pick<int>(0, Text::TypePL);
}

QString limitOrderType(Zone zone) { return zone.pick(u"EL"_s, u"PL"_s); }

bool needsPrice(const QString& code, const QString& exchange) {
  if (code == u"AO" || code == u"MO") return false;
  const COrderType* type = theModel().system.GetOrderType(code, exchange);
  return !type || type->IsPriceRequired;
}

bool allowsAllOrNothing(const CSymbol* symbol, const QString& code) {
  return code != u"AO" && !(symbol && (isMainland(symbol->Exchange) || symbol->SecurityType == u"OPT"));
}

bool hongKongTypes(const COrderType& type, const OrderTypeAsker&) {
  return orderTypeText(type.OrdType, Zone::HongKong) != 0;
}

bool limitTypeOnly(const COrderType& type, const OrderTypeAsker& asker) {
  return asker.zone.isGlobal() ? type.OrdType == u"PL" : type.OrdType == u"LL" || type.OrdType == u"EL";
}

bool globalShareTypes(const COrderType& type, const OrderTypeAsker& asker) {
  if (type.OrdType == u"SMO") return asker.side == SellSide;
  return type.OrdType != u"MIDPX" || mayTradeAtMiddlePrice(asker.account);
}

std::vector<OfferedType> offeredOrderTypes(const QString& exchange, OrderTypeFilter filter,
                                           const OrderTypeAsker& asker) {
  std::vector<OfferedType> types;
  for (const COrderType& type : theModel().system.GetOrderTypeMap()) {
    if (type.Exchange != exchange || !type.Active || !filter(type, asker)) continue;
    // Hong Kong's limit order has two codes, and is listed once.
    if (asker.zone.isHongKong() && indexOfType(types, type.OrdType, asker.zone) >= 0) continue;
    types.push_back({type.OrdType, orderTypeText(type.OrdType, asker.zone), type.IsPriceRequired});
  }
  return types;
}

int indexOfType(const std::vector<OfferedType>& types, const QString& code, Zone zone) {
  auto found = std::ranges::find(types, code, &OfferedType::code);
  if (found == types.end()) found = std::ranges::find(types, orderTypeText(code, zone), &OfferedType::name);
  return found == types.end() ? -1 : int(found - types.begin());
}
