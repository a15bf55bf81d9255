// What holds for every client alike: exchanges and their days, order types, currencies, brokers, fees, settings of the
// server, its notices and its error texts.
#pragma once

#include <QSet>

#include "model/records/HistoryRecords.h"
#include "model/records/ReferenceRecords.h"
#include "model/records/SystemRecords.h"
#include "model/routing/ReplyTable.h"
#include "model/schema/RecordList.h"
#include "model/schema/RecordMap.h"
#include "model/storages/ErrorLibrary.h"
#include "model/storages/FeeLists.h"

class CAccountType;
class CMainStorage;
class COrdersFees;

class CSystemStorage {
 public:
  using ExchangeMap = RecordMap<CExchange, &CExchange::Exchange>;
  using OrderTypeMap = RecordMap<COrderType, &COrderType::OrdType, &COrderType::Exchange>;

  explicit CSystemStorage(CMainStorage& model);
  ~CSystemStorage();

  void RequestAll();
  void RequestDays();  // which day it is on each exchange
  void Clear();
  static const ReplyTable<CSystemStorage>& filings();

  // Null when there is none.
  const CExchange* GetExchange(const QString& exchange) const;
  const CExchangeStatus* GetExchangeStatus(const QString& exchange, const QString& description) const;
  const COrderType* GetOrderType(const QString& ordType, const QString& exchange) const;
  const CTimeInForce* GetTimeInForce(const QString& timeInForce, const QString& exchange) const;
  const CCurrency* GetCurrency(const QString& currency) const;
  const CZone* GetZone(const QString& zone) const;
  const CBank* GetBank(const QString& bankId) const;
  const CBroker* GetBroker(const QString& brokerId) const;
  const CFeeID* GetFee(const QString& feeId) const;
  const CDepositMethod* GetDepositMethod(const QString& method) const;
  const CSystemAccountType* GetSystemAccountType(const QString& type) const;
  const CGreyMktBroker* GetGreyMarketBroker(const QString& gmBrk) const;
  const CServices* GetService(const QString& serviceId) const;

  const ExchangeMap& GetExchangeMap() const { return Exchanges; }
  const OrderTypeMap& GetOrderTypeMap() const { return OrderTypes; }
  const auto& GetDepositMethods() const { return DepositMethods; }
  const auto& GetTimeInForceMap() const { return TimeInForces; }
  std::vector<CExchangePxPrecision> GetPricePrecisions(const QString& exchange) const;
  std::vector<const CZoneCurrency*> GetZoneCurrencies(const QString& zone) const;
  // The account types that some exchange of the zone admits.
  QSet<QString> GetZoneAccountTypes(const QString& zone) const;
  // In the order of their ListSeq, as fees are too.
  std::vector<const CGreyMktBroker*> GetGreyMarketBrokers() const;
  std::vector<const CFeeID*> GetAccountClassFees(const QString& accountClassId, const QString& exchange,
                                                 const QString& currency, const QString& tradeType) const;
  std::vector<const CServices*> GetServices() const;

  // Whether the account, or the executive who handles it, may trade with this grey-market broker.
  bool IsGreyMarketAuthorized(const QString& gmBrk, const QString& accountId, const QString& handlingAE) const;
  int CountOpenServices(const QString& zone, const CAccountType& accountType) const;
  void FillFeeNames(COrdersFees& fees) const;

  // Settings of the server. Those of the category "SYSTEM" are the program's own; absent ones read as empty.
  const CGeneralSettings* GetGeneralSetting(const QString& name, const QString& category) const;
  const CGeneralSettings* GetSystemSetting(const QString& name) const;
  QString GetSystemSettingValue(const QString& name) const;
  // Whether users of an edition (0 to 2) may change a split order as a whole, and whether they may cancel, release or
  // hide it as a whole. Accounts of nature 4 need a further flag of the server.
  bool CheckHvFlags(bool isAccountNature4, int edition) const;
  bool CheckHvFlags2(bool isAccountNature4, int edition) const;
  // Whether the market-data feed wants the public logon, with a session key.
  bool IsFeedLogonPublic() const;

  // A technical error text in the user's words; the same text when the server has none for it.
  QString FormatErrorText(const QString& message, int language);

  // What the server has last said about a newer version of the program
  QString GetNewVersionInfo() const { return NewVersionInfo; }

  RecordList<CNotice, &CNotice::NoticeID, &CNotice::LanguageCode> Notices;
  RecordList<CAdvertisement, &CAdvertisement::AdsID, &CAdvertisement::LanguageCode> Advertisements;
  RecordMap<CHotPick, &CHotPick::HotPickID> HotPicks;

  // Filing of replies and pushes
  void UpdateErrorLib(const RowOf<ErrorCodeRecord>& row);
  void UpdateExchange(const RowOf<CExchange>& row);
  void AddExchangeStatus(const RowOf<CExchangeStatus>& row);
  void UpdateExchangeStatus(const RowOf<CExchangeStatus>& row);
  void AddExchangeAccountType(const XmlNode& row);
  void UpdateSystemAccountType(const RowOf<CSystemAccountType>& row);
  void UpdateOrderType(const RowOf<COrderType>& row);
  void UpdateOrderTypeChannel(const XmlNode& row);
  void UpdateTimeInForce(const RowOf<CTimeInForce>& row);
  void UpdateTimeInForceChannel(const XmlNode& row);
  void UpdateCurrency(const RowOf<CCurrency>& row);
  void UpdateBroker(const RowOf<CBroker>& row);
  void UpdateGreyMarketBroker(const RowOf<CGreyMktBroker>& row);
  void AddGreyMarketAuthorized(const RowOf<CGreyMktAuthorized>& row);
  void UpdateZone(const RowOf<CZone>& row);
  void UpdateZoneCurrency(const RowOf<CZoneCurrency>& row);
  void AddPricePrecision(const RowOf<CExchangePxPrecision>& row);
  void UpdateBank(const RowOf<CBank>& row);
  void UpdateFee(const RowOf<CFeeID>& row);
  void AddAccountClassFee(const XmlNode& row);
  void UpdateDepositMethod(const RowOf<CDepositMethod>& row);
  void UpdateGeneralSetting(const RowOf<CGeneralSettings>& row);
  void SetNewVersionInfo(const XmlNode& answer);
  void LoadNotices(const CApiReplyData& reply);
  void LoadAdvertisements(const CApiReplyData& reply);
  void LoadHotPicks(const CApiReplyData& reply);
  void OnHotPickChecked(const XmlNode& push);
  void LoadServices(const CApiReplyData& reply);
  void LoadServicePopups(const XmlNode& row);

  // Changes of single entries, by their keys
  void RemoveErrorLib(const QString& errorCode);
  void RemoveGreyMarketBroker(const QString& gmBrk);
  void AddGreyMarketAuthorizedChange(const QString& type, const QString& gmBrk, const QString& code);
  void RemoveGreyMarketAuthorized(const QString& type, const QString& gmBrk, const QString& code);
  void AddAccountClassFeeChange(const QStringList& codes, const QString& feeId);
  void RemoveAccountClassFee(const QStringList& codes, const QString& feeId);
  void ChangeGeneralSetting(const QString& name, const QString& category, const QString& value);

 private:
  bool isFeatureOn(int position, bool isAccountNature4, int edition) const;

  CMainStorage& model_;
  ErrorLibrary errors_;
  ExchangeMap Exchanges;
  RecordMap<CExchangeStatus, &CExchangeStatus::Exchange, &CExchangeStatus::Description> ExchangeStatuses;
  RecordMap<CSystemAccountType, &CSystemAccountType::AccountType> SystemAccountTypes;
  OrderTypeMap OrderTypes;
  RecordMap<CTimeInForce, &CTimeInForce::TimeInForce, &CTimeInForce::Exchange> TimeInForces;
  RecordMap<CCurrency, &CCurrency::Currency> Currencies;
  RecordMap<CZone, &CZone::Zone> Zones;
  RecordList<CZoneCurrency, &CZoneCurrency::Zone, &CZoneCurrency::Currency> ZoneCurrencies;
  RecordMap<CBank, &CBank::BankID> Banks;
  RecordMap<CBroker, &CBroker::BrokerID> Brokers;
  RecordMap<CGreyMktBroker, &CGreyMktBroker::GMBrk> GreyMarketBrokers;
  RecordMap<CGreyMktAuthorized, &CGreyMktAuthorized::Type, &CGreyMktAuthorized::GMBrk, &CGreyMktAuthorized::Code>
      GreyMarketAuthorized;
  RecordMap<CFeeID, &CFeeID::FeeID> Fees;
  RecordMap<CDepositMethod, &CDepositMethod::DepositMethod> DepositMethods;
  RecordMap<CGeneralSettings, &CGeneralSettings::SettingName, &CGeneralSettings::SettingCategory> GeneralSettings;
  RecordMap<CServices, &CServices::ServiceID> Services;
  std::map<QString, std::vector<CExchangePxPrecision>> PricePrecisions;  // by exchange
  FeeLists AccountClassFees;  // by account class, exchange, currency and trade type
  QHash<QString, QSet<QString>> ZoneAccountTypes;
  QString NewVersionInfo;
};

// An order's channel in the user's words. An unknown code is shown as it is.
QString FormatOrderChannel(const QString& channel);
