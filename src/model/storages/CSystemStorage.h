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
#include "net/CApiProcessor.h"

class CAccountType;
class CMainStorage;
class COrdersFees;

class CSystemStorage : public CApiProcessor {
 public:
  using Exchanges = RecordMap<CExchange, &CExchange::Exchange>;
  using OrderTypes = RecordMap<COrderType, &COrderType::OrdType, &COrderType::Exchange>;

  explicit CSystemStorage(CMainStorage& model) : model_(model) {}

  void RequestAll();
  void Clear();
  void OnApiReply(const CApiReplyData& reply) override;
  static const ReplyTable<CSystemStorage>& filings();

  // Null when there is none.
  const CExchange* GetExchange(const QString& exchange) const { return exchanges_.find(exchange); }
  const CExchangeStatus* GetExchangeStatus(const QString& exchange, const QString& description) const;
  const COrderType* GetOrderType(const QString& ordType, const QString& exchange) const;
  const CTimeInForce* GetTimeInForce(const QString& timeInForce, const QString& exchange) const;
  const CCurrency* GetCurrency(const QString& currency) const { return currencies_.find(currency); }
  const CZone* GetZone(const QString& zone) const { return zones_.find(zone); }
  const CBank* GetBank(const QString& bankId) const { return banks_.find(bankId); }
  const CBroker* GetBroker(const QString& brokerId) const { return brokers_.find(brokerId); }
  const CFeeID* GetFee(const QString& feeId) const { return fees_.find(feeId); }
  const CDepositMethod* GetDepositMethod(const QString& method) const { return depositMethods_.find(method); }
  const CSystemAccountType* GetSystemAccountType(const QString& type) const { return accountTypes_.find(type); }
  const CGreyMktBroker* GetGreyMarketBroker(const QString& gmBrk) const { return greyBrokers_.find(gmBrk); }
  const CServices* GetService(const QString& serviceId) const { return services_.find(serviceId); }

  const Exchanges& GetExchangeMap() const { return exchanges_; }
  const OrderTypes& GetOrderTypeMap() const { return orderTypes_; }
  std::vector<CExchangePxPrecision> GetPricePrecisions(const QString& exchange) const;
  std::vector<const CZoneCurrency*> GetZoneCurrencies(const QString& zone) const;
  // The account types that some exchange of the zone admits.
  QSet<QString> GetZoneAccountTypes(const QString& zone) const { return zoneAccountTypes_.value(zone); }
  // In the order of their ListSeq, as fees are too.
  std::vector<const CGreyMktBroker*> GetGreyMarketBrokers() const;
  std::vector<const CFeeID*> GetAccountClassFees(const QString& accountClassId, const QString& exchange,
                                                 const QString& currency, const QString& tradeType) const;
  std::vector<const CServices*> GetServices() const;

  // With this broker, may the account trade, or the executive who handles it?
  bool IsGreyMarketAuthorized(const QString& gmBrk, const QString& accountId, const QString& handlingAE) const;
  int CountOpenServices(const QString& zone, const CAccountType& accountType) const;
  void FillFeeNames(COrdersFees& fees) const;

  // Settings of the server. Those of the category "SYSTEM" are the program's own; absent ones read as empty.
  const CGeneralSettings* GetGeneralSetting(const QString& name, const QString& category) const;
  const CGeneralSettings* GetSystemSetting(const QString& name) const { return GetGeneralSetting(name, "SYSTEM"); }
  QString GetSystemSettingValue(const QString& name) const;
  // Is the first or the second group of features on for this edition (0 to 2) and, if it is one, this special account?
  bool CheckHvFlags(bool isAccountNature4, int edition) const { return isFeatureOn(1, isAccountNature4, edition); }
  bool CheckHvFlags2(bool isAccountNature4, int edition) const { return isFeatureOn(2, isAccountNature4, edition); }

  // A technical error text in the user's words; the same text when the server has none for it.
  QString FormatErrorText(const QString& message, int language) { return errors_.describe(message, language); }

  // What the server has last said about a newer version of the program
  QString GetNewVersionInfo() const { return newVersionInfo_; }

  RecordList<CNotice, &CNotice::NoticeID, &CNotice::LanguageIndex> Notices;
  RecordList<CAdvertisement, &CAdvertisement::AdsID, &CAdvertisement::LanguageIndex> Advertisements;
  RecordMap<CHotPick, &CHotPick::HotPickID> HotPicks;

  // Filing of replies and pushes
  void UpdateErrorLib(const RowOf<ErrorCodeRecord>& row) { errors_.update(row); }
  void UpdateExchange(const RowOf<CExchange>& row) { exchanges_.fill(row); }
  void AddExchangeStatus(const RowOf<CExchangeStatus>& row) { exchangeStatuses_.fill(row); }
  void UpdateExchangeStatus(const RowOf<CExchangeStatus>& row);
  void AddExchangeAccountType(const XmlNode& row);
  void UpdateSystemAccountType(const RowOf<CSystemAccountType>& row) { accountTypes_.fill(row); }
  void UpdateOrderType(const RowOf<COrderType>& row) { orderTypes_.fill(row); }
  void UpdateOrderTypeChannel(const XmlNode& row);
  void UpdateTimeInForce(const RowOf<CTimeInForce>& row) { timesInForce_.fill(row); }
  void UpdateTimeInForceChannel(const XmlNode& row);
  void UpdateCurrency(const RowOf<CCurrency>& row) { currencies_.fill(row); }
  void UpdateBroker(const RowOf<CBroker>& row) { brokers_.fill(row); }
  void UpdateGreyMarketBroker(const RowOf<CGreyMktBroker>& row) { greyBrokers_.fill(row); }
  void AddGreyMarketAuthorized(const RowOf<CGreyMktAuthorized>& row) { greyAuthorized_.fill(row); }
  void UpdateZone(const RowOf<CZone>& row) { zones_.fill(row); }
  void UpdateZoneCurrency(const RowOf<CZoneCurrency>& row) { zoneCurrencies_.fill(CZoneCurrency(*row)); }
  void AddPricePrecision(const RowOf<CExchangePxPrecision>& row) { precisions_[row->Exchange].push_back(*row); }
  void UpdateBank(const RowOf<CBank>& row) { banks_.fill(row); }
  void UpdateFee(const RowOf<CFeeID>& row) { fees_.fill(row); }
  void AddAccountClassFee(const XmlNode& row);
  void UpdateDepositMethod(const RowOf<CDepositMethod>& row) { depositMethods_.fill(row); }
  void UpdateGeneralSetting(const RowOf<CGeneralSettings>& row) { settings_.fill(row); }
  void SetNewVersionInfo(const XmlNode& answer) { newVersionInfo_ = answer.attr("Info"); }
  void LoadNotices(const CApiReplyData& reply);
  void LoadAdvertisements(const CApiReplyData& reply);
  void LoadHotPicks(const CApiReplyData& reply);
  void OnHotPickChecked(const XmlNode& push);
  void LoadServices(const CApiReplyData& reply);
  void LoadServicePopups(const XmlNode& row);

  // Changes of single entries, by their keys
  void RemoveErrorLib(const QString& errorCode) { errors_.remove(errorCode); }
  void RemoveGreyMarketBroker(const QString& gmBrk);
  void AddGreyMarketAuthorizedChange(const QString& type, const QString& gmBrk, const QString& code);
  void RemoveGreyMarketAuthorized(const QString& type, const QString& gmBrk, const QString& code);
  void AddAccountClassFeeChange(const QStringList& codes, const QString& feeId);
  void RemoveAccountClassFee(const QStringList& codes, const QString& feeId) { classFees_.remove(codes, feeId); }
  void ChangeGeneralSetting(const QString& name, const QString& category, const QString& value);

 private:
  bool isFeatureOn(int position, bool isAccountNature4, int edition) const;

  CMainStorage& model_;
  ErrorLibrary errors_;
  Exchanges exchanges_;
  RecordMap<CExchangeStatus, &CExchangeStatus::Exchange, &CExchangeStatus::Description> exchangeStatuses_;
  RecordMap<CSystemAccountType, &CSystemAccountType::AccountType> accountTypes_;
  OrderTypes orderTypes_;
  RecordMap<CTimeInForce, &CTimeInForce::TimeInForce, &CTimeInForce::Exchange> timesInForce_;
  RecordMap<CCurrency, &CCurrency::Currency> currencies_;
  RecordMap<CZone, &CZone::Zone> zones_;
  RecordList<CZoneCurrency, &CZoneCurrency::Zone, &CZoneCurrency::Currency> zoneCurrencies_;
  RecordMap<CBank, &CBank::BankID> banks_;
  RecordMap<CBroker, &CBroker::BrokerID> brokers_;
  RecordMap<CGreyMktBroker, &CGreyMktBroker::GMBrk> greyBrokers_;
  RecordMap<CGreyMktAuthorized, &CGreyMktAuthorized::Type, &CGreyMktAuthorized::GMBrk, &CGreyMktAuthorized::Code>
      greyAuthorized_;
  RecordMap<CFeeID, &CFeeID::FeeID> fees_;
  RecordMap<CDepositMethod, &CDepositMethod::DepositMethod> depositMethods_;
  RecordMap<CGeneralSettings, &CGeneralSettings::SettingName, &CGeneralSettings::SettingCategory> settings_;
  RecordMap<CServices, &CServices::ServiceID> services_;
  std::map<QString, std::vector<CExchangePxPrecision>> precisions_;  // by exchange
  FeeLists classFees_;  // by account class, exchange, currency and trade type
  QHash<QString, QSet<QString>> zoneAccountTypes_;
  QString newVersionInfo_;
};
