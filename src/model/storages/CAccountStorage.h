// What belongs to the client who is logged on: accounts and their types, banks and contacts, services, price alerts,
// quote subscriptions, fees of his own, and his settings.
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
  using AccountTypes = RecordMap<CAccountType, &CAccountType::AccountID, &CAccountType::AccountType>;
  using AccountServices = RecordMap<CAccountService, &CAccountService::AccountID, &CAccountService::AccountType,
                                    &CAccountService::ServiceID>;
  using TriggerPrices =
      RecordMap<CAccountTriggerPrice, &CAccountTriggerPrice::AccountID, &CAccountTriggerPrice::Exchange,
                &CAccountTriggerPrice::Symbol, &CAccountTriggerPrice::SeqNo>;

  explicit CAccountStorage(CMainStorage& model);
  ~CAccountStorage() override;

  void RequestAll(const QString& clientId);
  void Clear();
  void OnApiReply(const CApiReplyData& reply) override;
  static const ReplyTable<CAccountStorage>& filings();

  // Null when there is none.
  CAccount* GetAccount(const QString& accountId);
  CAccountType* GetAccountType(const QString& accountId, const QString& accountType);
  const CAccountType* GetAccountType(const QString& accountId, const QString& accountType) const;
  const CAccountQuote* GetAccountQuote() const;
  const ClientQuoteUsage* GetQuoteUsage() const;
  const CAccountService* GetAccountService(const QString& accountId, const QString& accountType,
                                           const QString& serviceId) const;
  const CClientGreyMkt* GetClientGreyMarket(const QString& gmBrk) const;
  const CAccountTriggerPrice* GetTriggerPrice(const QString& accountId, const QString& exchange, const QString& symbol,
                                              int seqNo) const;

  const QStringList& GetAccountIds() const { return accountIds_; }
  const AccountTypes& GetAccountTypes() const { return accountTypes_; }
  const AccountServices& GetAccountServices() const { return services_; }
  const TriggerPrices& GetTriggerPrices() const { return triggerPrices_; }
  std::vector<const CAccountBank*> GetAccountBanks() const;
  std::vector<const CAccountContact*> GetAccountContacts(const QString& accountType) const;
  std::vector<const CUserRestrictedExchange*> GetRestrictedExchanges() const;
  // Those that may trade in the zone, and the first of them, which its windows work with.
  std::vector<const CAccountType*> GetTradingAccountTypes(const QString& zone) const;
  const CAccountType* GetTradingAccountType(const QString& zone) const;
  // The account's own fees, in the order of their ListSeq.
  std::vector<const CFeeID*> GetAccountExchangeFees(const QString& accountId, const QString& accountType,
                                                    const QString& exchange, const QString& currency,
                                                    const QString& tradeType) const;

  // The user's settings. A change is sent by SettingsSync.
  const CAccountSettings* GetSetting(const QString& name) const;
  CAccountSettings& SetSetting(const QString& name, const QString& value);
  // The windows' places as the server knows them, kept and brought back.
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
  void requestDetails();
  void addOpenServices();
  void tellPriceAlerts();

  CMainStorage& model_;
  QString clientId_;
  QStringList accountIds_;
  RecordMap<CAccount, &CAccount::AccountID> accounts_;
  AccountTypes accountTypes_;
  AccountServices services_;
  TriggerPrices triggerPrices_;
  RecordMap<CAccountBank, &CAccountBank::AccountID, &CAccountBank::AccountType, &CAccountBank::BankID,
            &CAccountBank::BankAccountID, &CAccountBank::Currency>
      banks_;
  RecordList<CAccountContact, &CAccountContact::AccountID, &CAccountContact::AccountType, &CAccountContact::SeqNo>
      contacts_;
  RecordMap<CAccountQuote, &CAccountQuote::AccountID> quotes_;
  RecordMap<ClientQuoteUsage, &ClientQuoteUsage::ClientCode> quoteUsage_;  // at most one
  RecordMap<CClientGreyMkt, &CClientGreyMkt::GMBrk> greyMarkets_;
  RecordList<CUserRestrictedExchange, &CUserRestrictedExchange::UserID, &CUserRestrictedExchange::Exchange>
      restrictedExchanges_;
  RecordMap<CAccountSettings, &CAccountSettings::SettingName> settings_;
  QHash<QString, QString> layoutSnapshot_;
  FeeLists fees_;
  platform::Timer renewalTimer_;
};
