// How replies and pushes get into the system storage.
#include "model/storages/CMainStorage.h"

const ReplyTable<CSystemStorage>& CSystemStorage::filings() {
  using S = CSystemStorage;
  static const ReplyTable<CSystemStorage> table = {
      {{"ERRORLIB_LISTALL"}, eachRow(&S::UpdateErrorLib)},
      {{"ERRORLIB_LISTSINGLE"}, answer(&S::UpdateErrorLib)},
      {{"EXCHANGE_LISTALL"}, eachRow(&S::UpdateExchange)},
      {{"EXCHANGESTATUS_LISTALL"}, eachRow(&S::AddExchangeStatus)},
      {{"PUSH_EXG_STATUS"}, answer(&S::UpdateExchangeStatus)},
      {{"EXCHANGEACCOUNTTYPE_LISTALL"}, eachRow(&S::AddExchangeAccountType)},
      {{"ACCOUNTCLASSFEES_LISTALL"}, eachRow(&S::AddAccountClassFee)},
      {{"SYSTEM_ACCTTYPE_LIST"}, eachRow(&S::UpdateSystemAccountType)},
      {{"ORDERTYPE_LISTALL"}, eachRow(&S::UpdateOrderType)},
      {{"ORDERTYPECHANNEL_LISTSEARCH"}, eachRow(&S::UpdateOrderTypeChannel)},
      {{"TIMEINFORCE_LISTALL"}, eachRow(&S::UpdateTimeInForce)},
      {{"TIMEINFORCECHANNEL_LISTSEARCH"}, eachRow(&S::UpdateTimeInForceChannel)},
      {{"CURRENCY_LISTALL"}, eachRow(&S::UpdateCurrency)},
      {{"BROKER_LISTALL"}, eachRow(&S::UpdateBroker)},
      {{"GREY_MKT_AUTHORIZED_LISTALL"}, eachRow(&S::AddGreyMarketAuthorized)},
      {{"GREY_MKT_BROKER_LISTALL"}, eachRow(&S::UpdateGreyMarketBroker)},
      {{"GREY_MKT_BROKER_LISTSINGLE"}, answer(&S::UpdateGreyMarketBroker)},
      {{"ZONE_LISTALL"}, eachRow(&S::UpdateZone)},
      {{"ZONECURRENCY_LISTALL"}, eachRow(&S::UpdateZoneCurrency)},
      {{"EXCHANGE_PXPRECISION_LISTALL"}, eachRow(&S::AddPricePrecision)},
      {{"BANK_LISTSEARCH"}, eachRow(&S::UpdateBank)},
      {{"FEES_LISTALL"}, eachRow(&S::UpdateFee)},
      {{"FEES_LISTSINGLE"}, answer(&S::UpdateFee)},
      {{"DEPOSITMETHOD_LISTALL"}, eachRow(&S::UpdateDepositMethod)},
      {{"NEW_VERSION_GET_INFO"}, answer(&S::SetNewVersionInfo)},
      {{"GENERALSETTINGS_LISTSINGLE"}, answer(&S::UpdateGeneralSetting)},
      {{"GENERALSETTINGS_LISTSELECTED"}, eachRow(&S::UpdateGeneralSetting)},
      {{"NOTICEDETAIL_LISTBYUNVIEWED", "NOTICEDETAIL_LISTBYEFFECTIVE"}, whole(&S::LoadNotices)},
      {{"ADVERTISEMENTDETAIL_LISTBYUNVIEWED", "ADVERTISEMENTDETAIL_LISTBYEFFECTIVE"}, whole(&S::LoadAdvertisements)},
      {{"HOTPICKS_LISTBYVIEWED"}, whole(&S::LoadHotPicks)},
      {{"PUSH_HOTPICK_CHECKED"}, answer(&S::OnHotPickChecked)},
      {{"SERVICES_LISTBYACCOUNTID"}, whole(&S::LoadServices)},
      {{"SERVICESPOPUP_LISTALL"}, eachRow(&S::LoadServicePopups)},
  };
  return table;
}

void CSystemStorage::UpdateErrorLib(const RowOf<ErrorCodeRecord>& row) { errors_.update(row); }
void CSystemStorage::UpdateExchange(const RowOf<CExchange>& row) { Exchanges.fill(row); }
void CSystemStorage::UpdateSystemAccountType(const RowOf<CSystemAccountType>& row) { SystemAccountTypes.fill(row); }
void CSystemStorage::UpdateOrderType(const RowOf<COrderType>& row) { OrderTypes.fill(row); }
void CSystemStorage::UpdateTimeInForce(const RowOf<CTimeInForce>& row) { TimeInForces.fill(row); }
void CSystemStorage::UpdateCurrency(const RowOf<CCurrency>& row) { Currencies.fill(row); }
void CSystemStorage::UpdateBroker(const RowOf<CBroker>& row) { Brokers.fill(row); }
void CSystemStorage::UpdateGreyMarketBroker(const RowOf<CGreyMktBroker>& row) { GreyMarketBrokers.fill(row); }
void CSystemStorage::AddGreyMarketAuthorized(const RowOf<CGreyMktAuthorized>& row) { GreyMarketAuthorized.fill(row); }
void CSystemStorage::UpdateZone(const RowOf<CZone>& row) { Zones.fill(row); }
void CSystemStorage::UpdateZoneCurrency(const RowOf<CZoneCurrency>& row) { ZoneCurrencies.fill(CZoneCurrency(*row)); }

void CSystemStorage::AddPricePrecision(const RowOf<CExchangePxPrecision>& row) {
  PricePrecisions[row->Exchange].push_back(*row);
}

void CSystemStorage::UpdateBank(const RowOf<CBank>& row) { Banks.fill(row); }
void CSystemStorage::UpdateFee(const RowOf<CFeeID>& row) { Fees.fill(row); }
void CSystemStorage::UpdateDepositMethod(const RowOf<CDepositMethod>& row) { DepositMethods.fill(row); }

// Some settings decide which services are offered.
void CSystemStorage::UpdateGeneralSetting(const RowOf<CGeneralSettings>& row) {
  GeneralSettings.fill(row);
  model_.changes.services = true;
}

void CSystemStorage::SetNewVersionInfo(const XmlNode& answer) { NewVersionInfo = answer.attr("Info"); }
void CSystemStorage::RemoveErrorLib(const QString& errorCode) { errors_.remove(errorCode); }

void CSystemStorage::RemoveAccountClassFee(const QStringList& codes, const QString& feeId) {
  AccountClassFees.remove(codes, feeId);
}

void CSystemStorage::AddExchangeStatus(const RowOf<CExchangeStatus>& row) {
  const CExchangeStatus* known = GetExchangeStatus(row->Exchange, row->Description);
  const qint64 day = known ? known->Date : 0;
  if (ExchangeStatuses.fill(row).Date != day) model_.changes.days = true;
}

void CSystemStorage::UpdateExchangeStatus(const RowOf<CExchangeStatus>& row) {
  if (GetExchangeStatus(row->Exchange, row->Description)) AddExchangeStatus(row);
}

void CSystemStorage::AddExchangeAccountType(const XmlNode& row) {
  if (const CExchange* exchange = GetExchange(row.attr("Exchange")))
    ZoneAccountTypes[exchange->Zone].insert(row.attr("AccountType"));
}

void CSystemStorage::UpdateOrderTypeChannel(const XmlNode& row) {
  if (COrderType* type = OrderTypes.find(row.attr("OrdType"), row.attr("Exchange"))) type->UpdateFromChannelXml(row);
}

void CSystemStorage::UpdateTimeInForceChannel(const XmlNode& row) {
  if (CTimeInForce* time = TimeInForces.find(row.attr("TimeInForce"), row.attr("Exchange")))
    time->UpdateFromChannelXml(row);
}

void CSystemStorage::AddAccountClassFee(const XmlNode& row) {
  AddAccountClassFeeChange(
      {row.attr("AccountClassID"), row.attr("Exchange"), row.attr("Currency"), row.attr("TradeType")},
      row.attr("FeeID"));
}

void CSystemStorage::AddAccountClassFeeChange(const QStringList& codes, const QString& feeId) {
  if (const CFeeID* fee = GetFee(feeId)) AccountClassFees.add(codes, *fee);
}

void CSystemStorage::LoadNotices(const CApiReplyData& reply) {
  Notices.clear();
  for (const auto& row : rowsOf<CNotice>(reply)) Notices.fill(CNotice(*row));
}

void CSystemStorage::LoadAdvertisements(const CApiReplyData& reply) {
  Advertisements.clear();
  for (const auto& row : rowsOf<CAdvertisement>(reply)) Advertisements.fill(CAdvertisement(*row));
}

void CSystemStorage::LoadHotPicks(const CApiReplyData& reply) {
  if (!reply.element.is("ANSWERS")) return;
  HotPicks.clear();
  for (const auto& row : rowsOf<CHotPick>(reply))
    if (!HotPicks.find(row->HotPickID)) HotPicks.fill(row);
}

void CSystemStorage::OnHotPickChecked(const XmlNode& push) {
  if (CHotPick* held = HotPicks.find(push.attr("HotPickID")))
    held->UpdateFromPush("PUSH_HOTPICK_CHECKED", push);
  else
    HotPicks.fill(CHotPick::CreateFromXml(push));
}

void CSystemStorage::LoadServices(const CApiReplyData& reply) {
  if (!reply.element.is("ANSWERS")) return;
  QSet<QString> types;
  for (const CAccountType& type : model_.accounts.GetAccountTypes()) types << type.AccountType;
  Services.clear();
  model_.changes.services = true;
  for (const auto& row : rowsOf<CServices>(reply)) {
    if (Services.find(row->ServiceID)) continue;
    row->IsOpenToUser = (row->OpenForU && types.contains("U")) || (row->OpenForM && types.contains("M")) ||
                        (row->OpenForUGMG && (types.contains("UG") || types.contains("MG")));
    Services.fill(row);
  }
}

void CSystemStorage::LoadServicePopups(const XmlNode& row) {
  if (CServices* service = Services.find(row.attr("ServiceID"))) service->AddRejectCode("SERVICESPOPUP_LISTALL", row);
}

void CSystemStorage::RemoveGreyMarketBroker(const QString& gmBrk) {
  if (CGreyMktBroker* broker = GreyMarketBrokers.find(gmBrk)) GreyMarketBrokers.unlink(*broker);
}

void CSystemStorage::AddGreyMarketAuthorizedChange(const QString& type, const QString& gmBrk, const QString& code) {
  GreyMarketAuthorized.fill(CGreyMktAuthorized::Create(gmBrk, type, code));
}

void CSystemStorage::RemoveGreyMarketAuthorized(const QString& type, const QString& gmBrk, const QString& code) {
  if (CGreyMktAuthorized* right = GreyMarketAuthorized.find(type, gmBrk, code)) GreyMarketAuthorized.unlink(*right);
}

void CSystemStorage::ChangeGeneralSetting(const QString& name, const QString& category, const QString& value) {
  if (CGeneralSettings* setting = GeneralSettings.find(name, category)) setting->SettingValue = value;
}
