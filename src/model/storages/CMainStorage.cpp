#include "model/storages/CMainStorage.h"

#include <QDebug>

#include "model/ModelHost.h"
#include "model/requests/Requests.h"
#include "model/storages/StartupLists.h"

namespace {

CMainStorage* theStorage = nullptr;

// The kinds of data that this program wants pushes for, and all kinds that it registers or unregisters
constexpr int registeredPushes[] = {4, 12};
constexpr int allPushes[] = {4, 6, 7, 12};

}  // namespace

CMainStorage::CMainStorage() { theStorage = this; }

CMainStorage::~CMainStorage() {
  if (theStorage == this) theStorage = nullptr;
}

CMainStorage* CMainStorage::instance() { return theStorage; }

void CMainStorage::RequestAll(const QString& clientId) {
  AllLoaded = false;
  system.RequestAll();
  symbols.RequestAll();
  accounts.RequestAll(clientId);
}

void CMainStorage::RequestAccountData() {
  // Registers for pushes before it asks for the lists, so that no change between the two is lost.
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

void CMainStorage::requestRest(const CApiReplyData&) {
  accounts.RequestDetails();
  RequestAccountData();
  Ask(BuildNewVersionRequest(GetAppClass()));
}

void CMainStorage::Ask(const QString& request) {
  if (!awaited_.contains(request) && SendRequest(request)) awaited_.add(request);
}

void CMainStorage::onAnswered(const QStringList& unanswered) {
  if (!std::exchange(AllLoaded, true)) {
    // Lists without an answer count as changed, too: windows must not go on showing their former rows.
    changes.orderLists = changes.aiOrders = changes.balances = true;
    changes.alerts = changes.services = changes.accounts = true;
    tellChanges();
    ModelHost::current().onLoaded();
  }
  ModelHost::current().onAnswered(unanswered);
  // An empty list changes no record, but is known from now on. After a reply, ReplyRouter sends this change.
  changes.balances = true;
  if (!unanswered.isEmpty()) tellChanges();
}

void CMainStorage::Clear() {
  AllLoaded = false;
  awaited_.forget();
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
  symbols.RequestZone(zone);
  for (const CAccountType* type : accounts.GetTradingAccountTypes(zone)) {
    balances.RequestCashBalances(type->AccountID, type->AccountType);
    balances.RequestPortfolio(type->AccountID, type->AccountType);
    balances.RequestInstrumentBalances(type->AccountID, type->AccountType);
    orders.RequestZoneOrders(type->AccountID, type->AccountType, zone);
    Ask(BuildAccountServiceListRequest(type->AccountID, type->AccountType));
  }
}

void CMainStorage::tellChanges() {
  // `changes` is emptied first: a window may open a dialog, and the next message is filed while that is open.
  if (const ModelChanges told = std::exchange(changes, {})) ModelHost::current().onChanged(told);
}

void CMainStorage::RouteApiMessage(const CApiReplyData& reply) {
  // Each name stands in only one of these tables.
  COrderStorage::filings().handle(orders, reply) || CBalanceStorage::filings().handle(balances, reply) ||
      CAccountStorage::filings().handle(accounts, reply) || CSystemStorage::filings().handle(system, reply) ||
      CSymbolStorage::filings().handle(symbols, reply) || filings().handle(*this, reply);
  if (!reply.isPush && !reply.requestText) return;  // only pushes and answers to requests lead to further ones
  followUps().handle(*this, reply);
  awaited_.strike(reply);
}

const ReplyTable<CMainStorage>& CMainStorage::filings() {
  static const ReplyTable<CMainStorage> table = {
      {{"PUSH_MST_CHG"}, answer(&CMainStorage::onMasterChange)},
      {{"PUSH_MST_DEL"}, answer(&CMainStorage::onMasterDelete)},
  };
  return table;
}

// The requests that follow once a reply or push is filed.
const ReplyTable<CMainStorage>& CMainStorage::followUps() {
  using S = CMainStorage;
  static const ReplyTable<CMainStorage> table = {
      {{"ACCOUNTTYPE_LIST_TUPLE"}, whole(&S::requestRest)},
      {{"EXCHANGE_LISTALL"}, whole(&S::onExchanges)},
      {{"ORDERTYPE_LISTALL", "TIMEINFORCE_LISTALL", "FEES_LISTALL"}, whole(&S::askForAdditions)},
      {{"SERVICES_LISTBYACCOUNTID"}, whole(&S::onServices)},
      {{"ORDERS_LISTBYACCOUNTID"}, whole(&S::onOrders)},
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

void CMainStorage::onExchanges(const CApiReplyData& list) {
  orders.ListOrdersWithoutZone();
  askForAdditions(list);
}

// Requests the lists again that add fields to the records of this one: those that came before it are lost. `Ask` skips
// requests that are still awaited.
void CMainStorage::askForAdditions(const CApiReplyData& list) {
  if (isRefusal(list)) return;
  for (const QString& addition : additionsTo(list.API)) Ask(addition);
  if (list.API != u"FEES_LISTALL") return;
  for (const CAccountType& type : accounts.GetAccountTypes())
    Ask(BuildAccountExchangeFeesListRequest(type.AccountID, type.AccountType));
}

void CMainStorage::onServices(const CApiReplyData& list) {
  if (isRefusal(list)) return;
  Ask(BuildServicesPopupListRequest());
  for (const CAccountType& type : accounts.GetAccountTypes())
    Ask(BuildAccountServiceListRequest(type.AccountID, type.AccountType));
}

void CMainStorage::onOrders(const CApiReplyData& list) {
  for (const auto& order : rowsOf<COrders>(list)) findSymbolsOfOrder(*order);
  orders.OnListed(list);
}

void CMainStorage::findSymbolsOfOrder(const COrders& order) {
  // Indices trigger orders, but are no instruments.
  static const QStringList indices = {"HSI", "HSCEI", "HSTECH"};
  findSymbol(order.Symbol, order.Exchange);
  if (!indices.contains(order.TriggerSymbol)) findSymbol(order.TriggerSymbol, order.Exchange);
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
