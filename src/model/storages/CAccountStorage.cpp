#include "model/storages/CAccountStorage.h"

#include "model/ModelHost.h"
#include "model/Zone.h"
#include "model/requests/Requests.h"
#include "model/storages/CMainStorage.h"

namespace {

constexpr auto renewalPeriod = std::chrono::hours(1);

bool isTriggered(const CAccountTriggerPrice& alert) { return alert.Status == u"1"; }
bool isGlobal(const CAccountTriggerPrice& alert) { return alert.Exchange == u"USEX"; }

// Tells the application of the user's US quotes, whichever window has requested the answer.
void tellUsQuoteService(CAccountStorage&, const CApiReplyData& reply) {
  const XmlNode& answer = reply.element;
  if (answer.is("ANSWER"))
    ModelHost::current().onUsQuoteRenewal(answer.attr("USQuoteDelay") == u"Y", answer.attr("USQuoteRenewal") == u"Y");
}

bool isLayoutSetting(const QString& name) { return name.contains(u"HV_POS") || name == u"HV_W_Wnd"; }

}  // namespace

CAccountStorage::CAccountStorage(CMainStorage& model) : model_(model) {}
CAccountStorage::~CAccountStorage() = default;

CAccount* CAccountStorage::GetAccount(const QString& accountId) { return Accounts.find(accountId); }
const CAccount* CAccountStorage::GetAccount(const QString& accountId) const { return Accounts.find(accountId); }
const CAccountQuote* CAccountStorage::GetAccountQuote() const { return AccountQuotes.find(ClientID); }
const CClientGreyMkt* CAccountStorage::GetClientGreyMarket(const QString& gmBrk) const {
  return ClientGreyMarkets.find(gmBrk);
}
const CAccountSettings* CAccountStorage::GetSetting(const QString& name) const { return AccountSettingsMap.find(name); }
void CAccountStorage::AddAccountTypeRow(const RowOf<CAccountType>& row) { AccountTypes.fill(row); }
void CAccountStorage::OnAccountAnswer(const RowOf<CAccount>& row) {
  Accounts.fill(row);
  model_.changes.accounts = true;
}
void CAccountStorage::OnAccountContacts(const RowOf<CAccountContact>& row) {
  AccountContacts.fill(CAccountContact(*row));
  model_.changes.accounts = true;
}
void CAccountStorage::OnAccountBanks(const RowOf<CAccountBank>& row) {
  AccountBanks.fill(row);
  model_.changes.accounts = true;
}
void CAccountStorage::OnAccountSettings(const RowOf<CAccountSettings>& row) { AccountSettingsMap.fill(row); }
void CAccountStorage::SetClientGreyMarket(const RowOf<CClientGreyMkt>& row) { ClientGreyMarkets.fill(row); }
void CAccountStorage::RemoveAccountExchangeFee(const QStringList& codes, const QString& feeId) {
  AccountExchangeFees.remove(codes, feeId);
}

const ReplyTable<CAccountStorage>& CAccountStorage::filings() {
  using S = CAccountStorage;
  static const ReplyTable<CAccountStorage> table = {
      {{"ACCOUNTTYPE_LIST_TUPLE"}, eachRow(&S::AddAccountTypeRow)},
      {{"PUSH_MSR_ACCOUNTTYPE"}, answer(&S::UpdateAccountType)},
      {{"ACCOUNT_LISTSINGLE"}, answer(&S::OnAccountAnswer)},
      {{"PUSH_MSR_ACCOUNT"}, answer(&S::UpdateAccount)},
      {{"ACCOUNTCONTACT_LISTBYACCOUNTTYPE"}, eachRow(&S::OnAccountContacts)},
      {{"ACCOUNTBANK_LISTBYACCOUNTID"}, eachRow(&S::OnAccountBanks)},
      {{"ACCOUNTQUOTE_LISTSINGLE"}, answer(&S::OnAccountQuote)},
      {{"ACCOUNTEXCHANGEFEES_LISTBYACCOUNTID"}, whole(&S::OnAccountExchangeFees)},
      {{"ACCOUNTSERVICE_LISTBYACCOUNTID"}, whole(&S::OnAccountServices)},
      {{"PUSH_ACCOUNTSERVICE_UPDATE"}, answer(&S::OnAccountServicePush)},
      {{"ACCOUNTTRIGGERPRICE_LISTBYACCOUNTID"}, whole(&S::OnTriggerPrices)},
      {{"PUSH_TRIGGER_PX_TRIGGERED", "PUSH_TRIGGER_PX_ACK", "ACCOUNTTRIGGERPRICE_INSERT",
        "ACCOUNTTRIGGERPRICE_ACKNOWLEDGED"},
       answer(&S::OnTriggerPricePush)},
      {{"ACCOUNTTRIGGERPRICE_DELETE"}, answer(&S::OnTriggerPriceDelete)},
      {{"CLIENT_GREY_MKT_LISTBYCLIENTCODE"}, eachRow(&S::SetClientGreyMarket)},
      {{"PUSH_CLNT_GREY_MKT_INSERT", "PUSH_CLNT_GREY_MKT_UPDATE"}, answer(&S::SetClientGreyMarket)},
      {{"PUSH_CLNT_GREY_MKT_DELETE"}, answer(&S::RemoveClientGreyMarket)},
      {{"CLIENTRTQ_LISTSINGLE", "PUSH_MSR_CLIENTRTQ"}, whole(&S::OnClientQuoteUsage)},
      {{"CLIENTRTQ_GET_RENEWAL"}, {tellUsQuoteService}},
      {{"USERRESTRICTEDEXCHANGE_LISTBYACCOUNT"}, eachRow(&S::OnRestrictedExchanges)},
      {{"ACCOUNTSETTINGS_LISTBYSETTINGNAME", "ACCOUNTSETTINGS_LISTSEARCH"}, eachRow(&S::OnAccountSettings)},
  };
  return table;
}

void CAccountStorage::RequestAll(const QString& clientId) {
  ClientID = clientId;
  QuoteUsage.clear();
  QString hkId, hkType, globalId, globalType;
  for (const CEAccount* account : ModelHost::current().GetEAccounts()) {
    (account->IsGlobal ? globalId : hkId) = account->AccountID;
    (account->IsGlobal ? globalType : hkType) = account->AccountType;
    if (!AccountIDs.contains(account->AccountID)) AccountIDs << account->AccountID;
  }
  model_.Ask(BuildAccountTypeListRequest(hkId, hkType, globalId, globalType));
  if (!globalId.isEmpty() && !globalType.isEmpty() && !RenewalTimer.isActive())
    RenewalTimer.start(renewalPeriod, [this] { RequestUsQuoteRenewal(); });
}

void CAccountStorage::RequestDetails() {
  model_.Ask(BuildServicesListRequest(ClientID));
  model_.Ask(BuildServicesPopupListRequest());
  for (const CAccountType& type : AccountTypes) {
    model_.Ask(BuildAccountListSingleRequest(type.AccountID));
    model_.Ask(BuildAccountContactListRequest(type.AccountID, type.AccountType));
    model_.Ask(BuildAccountQuoteListRequest(type.AccountID));
    model_.Ask(BuildAccountBankListRequest(type.AccountID));
    model_.Ask(BuildAccountExchangeFeesListRequest(type.AccountID, type.AccountType));
    model_.Ask(BuildAccountServiceListRequest(type.AccountID, type.AccountType));
    model_.Ask(BuildAccountTriggerPriceListRequest(type.AccountID, type.AccountType));
  }
  model_.Ask(BuildClientGreyMktListRequest(ClientID));
  model_.Ask(BuildClientRtqListRequest(ClientID));
  model_.Ask(BuildRestrictedExchangeListRequest(ClientID));
}

void CAccountStorage::Clear() {
  // Grey-market rights and fees stay until the next answers replace them.
  RenewalTimer.stop();
  AccountIDs.clear();
  Accounts.clear();
  AccountTypes.clear();
  AccountServices.clear();
  TriggerPrices.clear();
  AccountBanks.clear();
  AccountContacts.clear();
  AccountQuotes.clear();
  QuoteUsage.clear();
  RestrictedExchanges.clear();
  AccountSettingsMap.clear();
  LayoutSnapshot.clear();
  tellPriceAlerts();
}

CAccountType* CAccountStorage::GetAccountType(const QString& accountId, const QString& accountType) {
  return AccountTypes.find(accountId, accountType);
}

const CAccountType* CAccountStorage::GetAccountType(const QString& accountId, const QString& accountType) const {
  return AccountTypes.find(accountId, accountType);
}

const ClientQuoteUsage* CAccountStorage::GetQuoteUsage() const {
  return QuoteUsage.empty() ? nullptr : &*QuoteUsage.begin();
}

const CAccountService* CAccountStorage::GetAccountService(const QString& accountId, const QString& accountType,
                                                          const QString& serviceId) const {
  return AccountServices.find(accountId, accountType, serviceId);
}

const CAccountTriggerPrice* CAccountStorage::GetTriggerPrice(const QString& accountId, const QString& exchange,
                                                             const QString& symbol, int seqNo) const {
  return TriggerPrices.find(accountId, exchange, symbol, seqNo);
}

std::vector<const CAccountBank*> CAccountStorage::GetAccountBanks() const {
  std::vector<const CAccountBank*> banks;
  for (const CAccountBank& bank : AccountBanks) banks.push_back(&bank);
  return banks;
}

std::vector<const CAccountContact*> CAccountStorage::GetAccountContacts(const QString& accountType) const {
  std::vector<const CAccountContact*> contacts;
  for (const CAccountContact* contact : AccountContacts.records())
    if (contact->AccountType == accountType) contacts.push_back(contact);
  return contacts;
}

std::vector<const CUserRestrictedExchange*> CAccountStorage::GetRestrictedExchanges() const {
  const auto exchanges = RestrictedExchanges.records();
  return {exchanges.begin(), exchanges.end()};
}

std::vector<const CAccountType*> CAccountStorage::GetTradingAccountTypes(const QString& zone) const {
  const QSet<QString> admitted = model_.system.GetZoneAccountTypes(zone);
  std::vector<const CAccountType*> types;
  for (const CAccountType& type : AccountTypes) {
    const bool isOpen = type.AccountTypeStatus == u"1" || type.AccountTypeStatus == u"4";
    if (isOpen && admitted.contains(type.AccountType)) types.push_back(&type);
  }
  return types;
}

const CAccountType* CAccountStorage::GetTradingAccountType(const QString& zone) const {
  const auto types = GetTradingAccountTypes(zone);
  return types.empty() ? nullptr : types.front();
}

std::vector<const CFeeID*> CAccountStorage::GetAccountExchangeFees(const QString& accountId, const QString& accountType,
                                                                   const QString& exchange, const QString& currency,
                                                                   const QString& tradeType) const {
  return AccountExchangeFees.find({accountId, accountType, exchange, currency, tradeType});
}

CAccountSettings& CAccountStorage::SetSetting(const QString& name, const QString& value) {
  CAccountSettings setting;
  setting.AccountID = ClientID;
  setting.SettingName = name;
  setting.SettingValue = value;
  return AccountSettingsMap.fill(std::move(setting));
}

void CAccountStorage::SnapshotLayoutSettings() {
  for (const CAccountSettings& setting : AccountSettingsMap)
    if (isLayoutSetting(setting.SettingName)) LayoutSnapshot[setting.SettingName] = setting.SettingValue;
}

void CAccountStorage::RestoreLayoutSettings() {
  for (auto setting = LayoutSnapshot.cbegin(); setting != LayoutSnapshot.cend(); ++setting)
    SetSetting(setting.key(), setting.value());
}

void CAccountStorage::RequestUsQuoteRenewal() {
  const ClientQuoteUsage* usage = GetQuoteUsage();
  const CAccountType* globalType = GetTradingAccountType(Zone::Global);
  if (usage && !usage->ClientCode.isEmpty() && globalType)
    SendRequest(BuildClientRtqRenewalRequest(globalType->AccountID));
}

void CAccountStorage::UpdateAccountType(const RowOf<CAccountType>& row) {
  if (!AccountTypes.find(row->AccountID, row->AccountType)) return;
  AccountTypes.fill(row);
  model_.changes.accounts = true;
}

void CAccountStorage::UpdateAccount(const RowOf<CAccount>& row) {
  if (Accounts.find(row->AccountID)) OnAccountAnswer(row);
}

void CAccountStorage::OnAccountQuote(const RowOf<CAccountQuote>& row) {
  if (row->AccountID.isEmpty()) return;
  AccountQuotes.fill(row);
  model_.changes.services = true;
}

void CAccountStorage::OnRestrictedExchanges(const RowOf<CUserRestrictedExchange>& row) {
  RestrictedExchanges.fill(CUserRestrictedExchange(*row));
}

void CAccountStorage::OnClientQuoteUsage(const CApiReplyData& reply) {
  QuoteUsage.clear();
  if (!reply.element.is("ANSWER")) return;
  QuoteUsage.fill(ClientQuoteUsage::CreateFromXml(reply.element));
  RequestUsQuoteRenewal();
}

void CAccountStorage::RemoveClientGreyMarket(const XmlNode& push) {
  if (CClientGreyMkt* right = ClientGreyMarkets.find(push.attr("GMBrk"))) ClientGreyMarkets.unlink(*right);
}

void CAccountStorage::OnAccountServices(const CApiReplyData& reply) {
  if (!reply.element.is("ANSWERS")) return;
  model_.changes.services = true;
  bool isOffered = false;
  for (const auto& row : rowsOf<CAccountService>(reply)) {
    if (!model_.system.GetService(row->ServiceID)) continue;
    isOffered |= AccountServices.fill(row).IsOffered();
  }
  addOpenServices();
  if (isOffered) ModelHost::current().onServiceOffered();
}

// Adds the services that an account may apply for, but that the server has not listed for it.
void CAccountStorage::addOpenServices() {
  for (const CServices* service : model_.system.GetServices()) {
    if (!service->IsOpenToUser) continue;
    for (const CAccountType& type : AccountTypes) {
      const bool isOpen = (service->OpenForU && type.AccountType == u"U") ||
                          (service->OpenForM && type.AccountType == u"M") ||
                          (service->OpenForUGMG && type.AccountType == u"MG");
      if (!isOpen || GetAccountService(type.AccountID, type.AccountType, service->ServiceID)) continue;
      CAccountService unlisted;
      unlisted.AccountID = type.AccountID;
      unlisted.AccountType = type.AccountType;
      unlisted.ServiceID = service->ServiceID;
      AccountServices.fill(std::move(unlisted));
    }
  }
}

void CAccountStorage::OnAccountServicePush(const RowOf<CAccountService>& row) {
  if (!AccountServices.find(row->AccountID, row->AccountType, row->ServiceID)) return;
  model_.changes.services = true;
  if (AccountServices.fill(row).IsOffered()) ModelHost::current().onServiceOffered();
}

void CAccountStorage::OnTriggerPrices(const CApiReplyData& reply) {
  if (!reply.element.is("ANSWERS")) return;
  model_.changes.alerts = true;
  bool hasTriggered[2] = {}, isNews[2] = {};  // in Hong Kong, elsewhere
  for (const auto& row : rowsOf<CAccountTriggerPrice>(reply)) {
    if (TriggerPrices.find(row->AccountID, row->Exchange, row->Symbol, row->SeqNo)) continue;
    TriggerPrices.fill(row);
    hasTriggered[isGlobal(*row)] |= isTriggered(*row);
    isNews[isGlobal(*row)] |= hasJustTriggered(*row);
  }
  for (const bool global : {false, true}) {
    if (hasTriggered[global]) ModelHost::current().onPriceAlerts(global, true);
    if (isNews[global]) ModelHost::current().onPriceAlertTriggered(global);
  }
}

// True when the alert had not triggered yet at its last report. After a reconnect, the server reports all alerts again.
bool CAccountStorage::hasJustTriggered(const CAccountTriggerPrice& alert) {
  const QStringList key = {alert.AccountID, alert.Exchange, alert.Symbol, QString::number(alert.SeqNo)};
  const bool wasTriggered = triggeredAlerts_.remove(key);
  if (isTriggered(alert)) triggeredAlerts_ << key;
  return isTriggered(alert) && !wasTriggered;
}

void CAccountStorage::OnTriggerPricePush(const CApiReplyData& push) {
  model_.changes.alerts = true;
  CAccountTriggerPrice pushed = CAccountTriggerPrice::CreateFromXml(push.element);
  const bool global = isGlobal(pushed);
  hasJustTriggered(pushed);
  if (auto* held = TriggerPrices.find(pushed.AccountID, pushed.Exchange, pushed.Symbol, pushed.SeqNo))
    held->UpdateFromPush(push.API, push.element);
  else
    TriggerPrices.fill(std::move(pushed));

  if (push.API == u"PUSH_TRIGGER_PX_TRIGGERED") {
    ModelHost::current().onPriceAlerts(global, true);
    ModelHost::current().onPriceAlertTriggered(global);
    model_.options.PlayPriceAlertSound();
  } else if (push.API != u"ACCOUNTTRIGGERPRICE_INSERT") {
    tellPriceAlerts();
  }
}

void CAccountStorage::OnTriggerPriceDelete(const XmlNode& answer) {
  const auto deleted = CAccountTriggerPrice::CreateFromXml(answer);
  auto* held = TriggerPrices.find(deleted.AccountID, deleted.Exchange, deleted.Symbol, deleted.SeqNo);
  if (!held) return;
  TriggerPrices.unlink(*held);
  model_.changes.alerts = true;
  tellPriceAlerts();
}

void CAccountStorage::tellPriceAlerts() {
  bool hasTriggered[2] = {};
  for (const CAccountTriggerPrice& alert : TriggerPrices) hasTriggered[isGlobal(alert)] |= isTriggered(alert);
  for (const bool global : {false, true}) ModelHost::current().onPriceAlerts(global, hasTriggered[global]);
}

void CAccountStorage::OnAccountExchangeFees(const CApiReplyData& reply) {
  if (!reply.element.is("ANSWERS")) return;
  QSet<QStringList> renewed;
  for (const XmlNode& row : reply.element.children()) {
    if (!row.is("ROW")) continue;
    const QStringList owner = {row.attr("AccountID"), row.attr("AccountType")};
    // The answer holds the whole table of an account type.
    if (!renewed.contains(owner)) AccountExchangeFees.clear(owner);
    renewed << owner;
    AddAccountExchangeFee(owner + QStringList{row.attr("Exchange"), row.attr("Currency"), row.attr("TradeType")},
                          row.attr("FeeID"));
  }
}

void CAccountStorage::AddAccountExchangeFee(const QStringList& codes, const QString& feeId) {
  if (const CFeeID* fee = model_.system.GetFee(feeId)) AccountExchangeFees.add(codes, *fee);
}
