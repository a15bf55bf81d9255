// What belongs to the client who is logged on: accounts and their types, banks and contacts, services, price alerts,
// quote subscriptions, fees of their own, and their settings.
#pragma once

#include "model/records/AccountRecords.h"
#include "model/routing/ReplyTable.h"
#include "model/schema/RecordList.h"
#include "model/schema/RecordMap.h"
#include "model/storages/FeeLists.h"
#include "net/CApiProcessor.h"
#include "platform/Clock.h"

class CMainStorage;

class CAccountStorage : public CApiProcessor {
 public:
  using AccountTypeMap = RecordMap<CAccountType, &CAccountType::AccountID, &CAccountType::AccountType>;
  using AccountServiceMap = RecordMap<CAccountService, &CAccountService::AccountID, &CAccountService::AccountType,
                                      &CAccountService::ServiceID>;
  using TriggerPriceMap =
      RecordMap<CAccountTriggerPrice, &CAccountTriggerPrice::AccountID, &CAccountTriggerPrice::Exchange,
                &CAccountTriggerPrice::Symbol, &CAccountTriggerPrice::SeqNo>;

  explicit CAccountStorage(CMainStorage& model);
  ~CAccountStorage() override;

  void RequestAll(const QString& clientId);
  // Once the account types are known
  void RequestDetails();
  void Clear();
  static const ReplyTable<CAccountStorage>& filings();

  // Null when there is none.
  CAccount* GetAccount(const QString& accountId);
  const CAccount* GetAccount(const QString& accountId) const;
  CAccountType* GetAccountType(const QString& accountId, const QString& accountType);
  const CAccountType* GetAccountType(const QString& accountId, const QString& accountType) const;
  const CAccountQuote* GetAccountQuote() const;
  const ClientQuoteUsage* GetQuoteUsage() const;
  const CAccountService* GetAccountService(const QString& accountId, const QString& accountType,
                                           const QString& serviceId) const;
  const CClientGreyMkt* GetClientGreyMarket(const QString& gmBrk) const;
  const CAccountTriggerPrice* GetTriggerPrice(const QString& accountId, const QString& exchange, const QString& symbol,
                                              int seqNo) const;

  const QStringList& GetAccountIds() const { return AccountIDs; }
  const AccountTypeMap& GetAccountTypes() const { return AccountTypes; }
  const AccountServiceMap& GetAccountServices() const { return AccountServices; }
  const TriggerPriceMap& GetTriggerPrices() const { return TriggerPrices; }
  std::vector<const CAccountBank*> GetAccountBanks() const;
  std::vector<const CAccountContact*> GetAccountContacts(const QString& accountType) const;
  std::vector<const CUserRestrictedExchange*> GetRestrictedExchanges() const;
  // The accounts that may trade in the zone, and the first of them, which the zone's windows work with.
  std::vector<const CAccountType*> GetTradingAccountTypes(const QString& zone) const;
  const CAccountType* GetTradingAccountType(const QString& zone) const;
  // The account's own fees, in the order of their ListSeq.
  std::vector<const CFeeID*> GetAccountExchangeFees(const QString& accountId, const QString& accountType,
                                                    const QString& exchange, const QString& currency,
                                                    const QString& tradeType) const;

  // The user's settings. A change is sent by SettingsSync.
  const CAccountSettings* GetSetting(const QString& name) const;
  CAccountSettings& SetSetting(const QString& name, const QString& value);
  // Remembers the windows' places that the server has, and restores them.
  void SnapshotLayoutSettings();
  void RestoreLayoutSettings();

  void RequestUsQuoteRenewal();

  // Filing of replies and pushes
  void AddAccountTypeRow(const RowOf<CAccountType>& row);
  void UpdateAccountType(const RowOf<CAccountType>& row);
  void OnAccountAnswer(const RowOf<CAccount>& row);
  void UpdateAccount(const RowOf<CAccount>& row);
  void OnAccountContacts(const RowOf<CAccountContact>& row);
  void OnAccountBanks(const RowOf<CAccountBank>& row);
  void OnAccountQuote(const RowOf<CAccountQuote>& row);
  void OnRestrictedExchanges(const RowOf<CUserRestrictedExchange>& row);
  void OnAccountSettings(const RowOf<CAccountSettings>& row);
  void OnClientQuoteUsage(const CApiReplyData& reply);
  void SetClientGreyMarket(const RowOf<CClientGreyMkt>& row);
  void RemoveClientGreyMarket(const XmlNode& push);
  void OnAccountServices(const CApiReplyData& reply);
  void OnAccountServicePush(const RowOf<CAccountService>& row);
  void OnTriggerPrices(const CApiReplyData& reply);
  void OnTriggerPricePush(const CApiReplyData& push);
  void OnTriggerPriceDelete(const XmlNode& answer);
  void OnAccountExchangeFees(const CApiReplyData& reply);

  // Changes of single fees. `codes`: account, account type, exchange, currency, trade type.
  void AddAccountExchangeFee(const QStringList& codes, const QString& feeId);
  void RemoveAccountExchangeFee(const QStringList& codes, const QString& feeId);

 private:
  void addOpenServices();
  void tellPriceAlerts();
  bool hasJustTriggered(const CAccountTriggerPrice& alert);

  CMainStorage& model_;
  QString ClientID;
  QStringList AccountIDs;
  RecordMap<CAccount, &CAccount::AccountID> Accounts;
  AccountTypeMap AccountTypes;
  AccountServiceMap AccountServices;
  TriggerPriceMap TriggerPrices;
  QSet<QStringList> triggeredAlerts_;  // kept by `Clear`
  RecordMap<CAccountBank, &CAccountBank::AccountID, &CAccountBank::AccountType, &CAccountBank::BankID,
            &CAccountBank::BankAccountID, &CAccountBank::Currency>
      AccountBanks;
  RecordList<CAccountContact, &CAccountContact::AccountID, &CAccountContact::AccountType, &CAccountContact::SeqNo>
      AccountContacts;
  RecordMap<CAccountQuote, &CAccountQuote::AccountID> AccountQuotes;
  RecordMap<ClientQuoteUsage, &ClientQuoteUsage::ClientCode> QuoteUsage;  // at most one
  RecordMap<CClientGreyMkt, &CClientGreyMkt::GMBrk> ClientGreyMarkets;
  RecordList<CUserRestrictedExchange, &CUserRestrictedExchange::UserID, &CUserRestrictedExchange::Exchange>
      RestrictedExchanges;
  RecordMap<CAccountSettings, &CAccountSettings::SettingName> AccountSettingsMap;
  QHash<QString, QString> LayoutSnapshot;
  FeeLists AccountExchangeFees;
  platform::Timer RenewalTimer;
};
