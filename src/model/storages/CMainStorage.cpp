#include "model/storages/CMainStorage.h"

#include <QDebug>

#include "model/ModelHost.h"
#include "model/requests/Requests.h"

namespace {

CMainStorage* theStorage = nullptr;

// Kinds of data that the server reports changes of
constexpr int registeredPushes[] = {4, 12};
constexpr int allPushes[] = {4, 6, 7, 12};

}  // namespace

CMainStorage::CMainStorage() { theStorage = this; }

CMainStorage::~CMainStorage() {
  if (theStorage == this) theStorage = nullptr;
}

CMainStorage* CMainStorage::instance() { return theStorage; }

void CMainStorage::RequestAll(const QString& clientId) {
  SystemLoaded = AccountsLoaded = OrdersLoaded = BalancesLoaded = SymbolsLoaded = AllLoaded = LayoutOpened = false;
  system.RequestAll();
  symbols.RequestAll();
  accounts.RequestAll(clientId);
}

void CMainStorage::RequestAccountData() {
  // Pushes first: what happened between a list and its registration would never be told.
  for (const QString& accountId : accounts.GetAccountIds())
    for (const int kind : allPushes) {
      const bool isWanted = std::ranges::find(registeredPushes, kind) != std::end(registeredPushes);
      SendRequest(isWanted ? BuildPushRegisterRequest(kind, accountId) : BuildPushUnregisterRequest(kind, accountId));
    }
  for (const CAccountType& type : accounts.GetAccountTypes()) {
    orders.RequestOrders(type.AccountID, type.AccountType);
    balances.RequestCashBalances(type.AccountID, type.AccountType);
    balances.RequestInstrumentBalances(type.AccountID, type.AccountType);
    balances.RequestPortfolio(type.AccountID, type.AccountType);
  }
}

void CMainStorage::finishLoad(const CApiReplyData&) {
  RequestAccountData();
  SendRequest(BuildNewVersionRequest(GetAppClass()));
}

void CMainStorage::CheckLoaded(const XmlNode&) {
  AllLoaded = SystemLoaded && AccountsLoaded && OrdersLoaded && BalancesLoaded && SymbolsLoaded;
  if (!AllLoaded)
    qWarning() << "The load has ended without all its answers: system" << SystemLoaded << "accounts" << AccountsLoaded
               << "orders" << OrdersLoaded << "balances" << BalancesLoaded << "instruments" << SymbolsLoaded;
  else if (!std::exchange(LayoutOpened, true))
    ModelHost::current().onLoaded();
}

void CMainStorage::Clear() {
  UnregisterPushes();
  system.Clear();
  symbols.Clear();
  accounts.Clear();
  orders.Clear();
  balances.Clear();
}

void CMainStorage::UnregisterPushes() {
  for (const QString& accountId : accounts.GetAccountIds())
    for (const int kind : allPushes) SendRequest(BuildPushUnregisterRequest(kind, accountId));
}

void CMainStorage::ReloadZone(const QString& zone) {
  system.RequestDays();
  for (const CAccountType* type : accounts.GetTradingAccountTypes(zone)) {
    balances.RequestCashBalances(type->AccountID, type->AccountType);
    balances.RequestPortfolio(type->AccountID, type->AccountType);
    balances.RequestInstrumentBalances(type->AccountID, type->AccountType);
    orders.RequestZoneOrders(type->AccountID, type->AccountType, zone);
    accounts.SendRequest(BuildAccountServiceListRequest(type->AccountID, type->AccountType));
  }
}

void CMainStorage::tellChanges() {
  // Taken out first: a window that hears of them may open a dialog, under which the next message is filed.
  if (const ModelChanges told = std::exchange(changes, {})) ModelHost::current().onChanged(told);
}

void CMainStorage::RouteApiMessage(const CApiReplyData& reply) {
  // Each name stands in one table only.
  COrderStorage::filings().handle(orders, reply) || CBalanceStorage::filings().handle(balances, reply) ||
      CAccountStorage::filings().handle(accounts, reply) || CSystemStorage::filings().handle(system, reply) ||
      CSymbolStorage::filings().handle(symbols, reply) || filings().handle(*this, reply);
}

const ReplyTable<CMainStorage>& CMainStorage::filings() {
  static const ReplyTable<CMainStorage> table = {
      {{"PUSH_MST_CHG"}, answer(&CMainStorage::onMasterChange)},
      {{"PUSH_MST_DEL"}, answer(&CMainStorage::onMasterDelete)},
  };
  return table;
}

void CMainStorage::OnApiReply(const CApiReplyData& reply) { followUps().handle(*this, reply); }

const ReplyTable<CMainStorage>& CMainStorage::followUps() {
  using S = CMainStorage;
  static const ReplyTable<CMainStorage> table = {
      {{"ACCOUNTTYPE_LIST_TUPLE"}, whole(&S::finishLoad)},
      {{"NEW_VERSION_GET_INFO"}, answer(&S::CheckLoaded)},
      {{"ORDERS_LISTBYACCOUNTID"}, eachRow(&S::findSymbolsOfOrder)},
      {{"AIORDERS_LISTBYACCOUNTID"}, eachRow(&S::findSymbolsOfAIOrder)},
      {{"PUSH_AIORDERS_INSERT"}, answer(&S::findSymbolsOfAIOrder)},
      {{"INSTRUMENTBALANCE_LISTSEARCH"}, eachRow(&S::findSymbolOfHolding)},
      {{"ACCOUNTTRIGGERPRICE_LISTBYACCOUNTID"}, eachRow(&S::findSymbolOfAlert)},
      {{"PUSH_ORD_NEW", "PUSH_ORD_NEW_CRD", "PUSH_ORD_HLD", "PUSH_ORD_NEW_STF", "PUSH_INS_BAL"},
       answer(&S::findSymbolOf)},
  };
  return table;
}

void CMainStorage::findSymbol(const QString& symbol, const QString& exchange) {
  if (!symbol.isEmpty() && !symbols.GetSymbol(symbol, exchange)) symbols.RequestSymbol(symbol, exchange);
}

void CMainStorage::findSymbolOf(const XmlNode& push) { findSymbol(push.attr("Symbol"), push.attr("Exchange")); }

void CMainStorage::findSymbolsOfOrder(const RowOf<COrders>& order) {
  // Indices trigger orders, but are no instruments.
  static const QStringList indices = {"HSI", "HSCEI", "HSTECH"};
  findSymbol(order->Symbol, order->Exchange);
  if (!indices.contains(order->TriggerSymbol)) findSymbol(order->TriggerSymbol, order->Exchange);
}

void CMainStorage::findSymbolsOfAIOrder(const RowOf<AIOrderRecord>& order) {
  findSymbol(order->Symbol, order->Exchange);
  findSymbol(order->ActionSymbol, order->ActionExchange);
}

void CMainStorage::findSymbolOfHolding(const RowOf<CInstrumentBalance>& holding) {
  findSymbol(holding->Symbol, holding->Exchange);
}

void CMainStorage::findSymbolOfAlert(const RowOf<CAccountTriggerPrice>& alert) {
  findSymbol(alert->Symbol, alert->Exchange);
}
