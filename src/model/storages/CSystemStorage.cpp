#include "model/storages/CSystemStorage.h"

#include "core/XmlElement.h"
#include "model/records/CodeText.h"
#include "model/records/OrderRecords.h"
#include "model/records/RecordText.h"
#include "model/storages/CMainStorage.h"

namespace {

// The channel of this program among those that orders come in through
constexpr char ownChannel[] = "1";

// Answered in this order, which the lists rely on: fees before the classes that name them, exchanges before their
// account types, order types before what a channel offers of them. The last answer ends the load of this storage.
const QStringList& startupRequests() {
  static const QStringList requests = {
      XmlElement("ERRORLIB_LISTALL").text(),
      XmlElement("EXCHANGE_LISTALL").attr("OrderBy", "0").text(),
      XmlElement("EXCHANGESTATUS_LISTALL").text(),
      XmlElement("SYSTEM_ACCTTYPE_LIST").text(),
      XmlElement("ORDERTYPE_LISTALL").attr("OrderBy", "0").text(),
      XmlElement("ORDERTYPECHANNEL_LISTSEARCH")
          .attr("Exchange", "")
          .attr("Channel", ownChannel)
          .attr("OrderType", "")
          .text(),
      XmlElement("TIMEINFORCE_LISTALL").attr("OrderBy", "0").text(),
      XmlElement("TIMEINFORCECHANNEL_LISTSEARCH")
          .attr("Exchange", "")
          .attr("Channel", ownChannel)
          .attr("TimeInForce", "")
          .text(),
      XmlElement("CURRENCY_LISTALL").attr("OrderBy", "0").text(),
      XmlElement("BROKER_LISTALL").text(),
      XmlElement("GREY_MKT_BROKER_LISTALL").text(),
      XmlElement("GREY_MKT_AUTHORIZED_LISTALL").text(),
      XmlElement("ZONE_LISTALL").text(),
      XmlElement("ZONECURRENCY_LISTALL").text(),
      XmlElement("EXCHANGE_PXPRECISION_LISTALL").text(),
      XmlElement("BANK_LISTSEARCH").attr("BankID", "").attr("BankName", "").text(),
      XmlElement("FEES_LISTALL").attr("OrderBy", "0").text(),
      XmlElement("EXCHANGEACCOUNTTYPE_LISTALL").text(),
      XmlElement("ACCOUNTCLASSFEES_LISTALL").text(),
      XmlElement("DEPOSITMETHOD_LISTALL").attr("Channel", ownChannel).text(),
  };
  return requests;
}

constexpr CodeText feeCategories[] = {
    {"1", 103263}, {"7", 103271}, {"2", 103265}, {"3", 103264}, {"4", 103266}, {"5", 103267},
    {"9", 103268}, {"6", 103269}, {"8", 103270}, {"A", 103272}, {"B", 103273}, {"C", 103276},
    {"D", 103277}, {"E", 103278}, {"F", 103279}, {"G", 103280}, {"H", 103281}, {"I", 103282},
};

constexpr CodeText orderChannels[] = {
    {"0", 103114}, {"1", 103115}, {"2", 103116}, {"3", 103117}, {"4", 103118}, {"5", 103119},
    {"6", 103120}, {"M", 103121}, {"L", 103122}, {"P", 103123}, {"V", 103124}, {"D", 103125},
    {"T", 103126}, {"U", 103127}, {"X", 103128}, {"W", 103129},
};

template <class Records>
auto sortedByListSeq(const Records& records) {
  std::vector<decltype(&*records.begin())> sorted;
  for (const auto& record : records) sorted.push_back(&record);
  std::stable_sort(sorted.begin(), sorted.end(), [](auto* a, auto* b) { return a->ListSeq < b->ListSeq; });
  return sorted;
}

}  // namespace

QString FormatOrderChannel(const QString& channel) { return textOfCode(orderChannels, channel, channel); }

CSystemStorage::CSystemStorage(CMainStorage& model) : model_(model) {}
CSystemStorage::~CSystemStorage() = default;

const CExchange* CSystemStorage::GetExchange(const QString& exchange) const { return Exchanges.find(exchange); }
const CCurrency* CSystemStorage::GetCurrency(const QString& currency) const { return Currencies.find(currency); }
const CZone* CSystemStorage::GetZone(const QString& zone) const { return Zones.find(zone); }
const CBank* CSystemStorage::GetBank(const QString& bankId) const { return Banks.find(bankId); }
const CBroker* CSystemStorage::GetBroker(const QString& brokerId) const { return Brokers.find(brokerId); }
const CFeeID* CSystemStorage::GetFee(const QString& feeId) const { return Fees.find(feeId); }
const CDepositMethod* CSystemStorage::GetDepositMethod(const QString& method) const {
  return DepositMethods.find(method);
}
const CSystemAccountType* CSystemStorage::GetSystemAccountType(const QString& type) const {
  return SystemAccountTypes.find(type);
}
const CGreyMktBroker* CSystemStorage::GetGreyMarketBroker(const QString& gmBrk) const {
  return GreyMarketBrokers.find(gmBrk);
}
const CServices* CSystemStorage::GetService(const QString& serviceId) const { return Services.find(serviceId); }
QSet<QString> CSystemStorage::GetZoneAccountTypes(const QString& zone) const { return ZoneAccountTypes.value(zone); }
const CGeneralSettings* CSystemStorage::GetSystemSetting(const QString& name) const {
  return GetGeneralSetting(name, "SYSTEM");
}
bool CSystemStorage::CheckHvFlags(bool isAccountNature4, int edition) const {
  return isFeatureOn(1, isAccountNature4, edition);
}
bool CSystemStorage::CheckHvFlags2(bool isAccountNature4, int edition) const {
  return isFeatureOn(2, isAccountNature4, edition);
}
QString CSystemStorage::FormatErrorText(const QString& message, int language) {
  return errors_.describe(message, language);
}
void CSystemStorage::UpdateErrorLib(const RowOf<ErrorCodeRecord>& row) { errors_.update(row); }
void CSystemStorage::UpdateExchange(const RowOf<CExchange>& row) { Exchanges.fill(row); }
void CSystemStorage::AddExchangeStatus(const RowOf<CExchangeStatus>& row) { ExchangeStatuses.fill(row); }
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
void CSystemStorage::UpdateGeneralSetting(const RowOf<CGeneralSettings>& row) { GeneralSettings.fill(row); }
void CSystemStorage::SetNewVersionInfo(const XmlNode& answer) { NewVersionInfo = answer.attr("Info"); }
void CSystemStorage::RemoveErrorLib(const QString& errorCode) { errors_.remove(errorCode); }
void CSystemStorage::RemoveAccountClassFee(const QStringList& codes, const QString& feeId) {
  AccountClassFees.remove(codes, feeId);
}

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

void CSystemStorage::RequestAll() {
  for (const QString& request : startupRequests()) SendRequest(request);
}

void CSystemStorage::OnApiReply(const CApiReplyData& reply) {
  if (reply.API == u"DEPOSITMETHOD_LISTALL") model_.SystemLoaded = true;
}

void CSystemStorage::Clear() {
  // Brokers stay: nothing about them depends on who is logged on.
  HotPicks.clear();
  Notices.clear();
  Advertisements.clear();
  errors_.clear();
  Exchanges.clear();
  ExchangeStatuses.clear();
  SystemAccountTypes.clear();
  OrderTypes.clear();
  TimeInForces.clear();
  Currencies.clear();
  Zones.clear();
  ZoneCurrencies.clear();
  Banks.clear();
  GreyMarketAuthorized.clear();
  Fees.clear();
  DepositMethods.clear();
  GeneralSettings.clear();
  Services.clear();
  PricePrecisions.clear();
  AccountClassFees.clear();
  ZoneAccountTypes.clear();
}

const CExchangeStatus* CSystemStorage::GetExchangeStatus(const QString& exchange, const QString& description) const {
  return ExchangeStatuses.find(exchange, description);
}

const COrderType* CSystemStorage::GetOrderType(const QString& ordType, const QString& exchange) const {
  return OrderTypes.find(ordType, exchange);
}

const CTimeInForce* CSystemStorage::GetTimeInForce(const QString& timeInForce, const QString& exchange) const {
  return TimeInForces.find(timeInForce, exchange);
}

std::vector<CExchangePxPrecision> CSystemStorage::GetPricePrecisions(const QString& exchange) const {
  const auto found = PricePrecisions.find(exchange);
  return found == PricePrecisions.end() ? std::vector<CExchangePxPrecision>() : found->second;
}

std::vector<const CZoneCurrency*> CSystemStorage::GetZoneCurrencies(const QString& zone) const {
  std::vector<const CZoneCurrency*> currencies;
  for (const CZoneCurrency* currency : ZoneCurrencies.records())
    if (currency->Zone == zone) currencies.push_back(currency);
  return currencies;
}

std::vector<const CGreyMktBroker*> CSystemStorage::GetGreyMarketBrokers() const {
  return sortedByListSeq(GreyMarketBrokers);
}

std::vector<const CFeeID*> CSystemStorage::GetAccountClassFees(const QString& accountClassId, const QString& exchange,
                                                               const QString& currency,
                                                               const QString& tradeType) const {
  return AccountClassFees.find({accountClassId, exchange, currency, tradeType});
}

std::vector<const CServices*> CSystemStorage::GetServices() const {
  std::vector<const CServices*> services;
  for (const CServices& service : Services) services.push_back(&service);
  return services;
}

bool CSystemStorage::IsGreyMarketAuthorized(const QString& gmBrk, const QString& accountId,
                                            const QString& handlingAE) const {
  return GreyMarketAuthorized.find(QStringLiteral("0"), gmBrk, accountId) ||
         GreyMarketAuthorized.find(QStringLiteral("1"), gmBrk, handlingAE);
}

int CSystemStorage::CountOpenServices(const QString& zone, const CAccountType& accountType) const {
  const QString dormantService = GetSystemSettingValue("ServiceIDForDormantAccount");
  const bool isDormant = accountType.AccountTypeStatus == u"4";
  int count = 0;
  for (const CServices& service : Services) {
    if (!service.IsOpenToUser || (service.ServiceID == dormantService && !isDormant)) continue;
    if (zone == u"ZoneB") count += service.OpenForUGMG;
    if (zone == u"ZoneA") count += accountType.MarginableAccount ? service.OpenForM : service.OpenForU;
  }
  return count;
}

void CSystemStorage::FillFeeNames(COrdersFees& fees) const {
  for (auto& slot : fees.items) {
    const CFeeID* fee = slot.FeeID.isEmpty() ? nullptr : GetFee(slot.FeeID);
    if (!fee) continue;
    slot.FeeName = textOfCode(feeCategories, fee->Category, fee->Description);
    slot.FeeNamed = true;
  }
}

const CGeneralSettings* CSystemStorage::GetGeneralSetting(const QString& name, const QString& category) const {
  return GeneralSettings.find(name, category);
}

QString CSystemStorage::GetSystemSettingValue(const QString& name) const {
  const CGeneralSettings* setting = GetSystemSetting(name);
  return setting ? setting->SettingValue : QString();
}

bool CSystemStorage::isFeatureOn(int position, bool isAccountNature4, int edition) const {
  // "L" opens a feature to every edition, "S" to all but the first, "P" to the fullest alone.
  static const QString editions[] = {"L", "LS", "LSP"};
  const QString flags = GetSystemSettingValue("HV_Flags");
  if (edition < 0 || edition > 2 || position >= flags.size()) return false;
  return editions[edition].contains(flags[position]) && (!isAccountNature4 || flagAt(flags, 0));
}

void CSystemStorage::UpdateExchangeStatus(const RowOf<CExchangeStatus>& row) {
  if (ExchangeStatuses.find(row->Exchange, row->Description)) ExchangeStatuses.fill(row);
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
  CGreyMktAuthorized right;
  right.Type = type;
  right.GMBrk = gmBrk;
  right.Code = code;
  GreyMarketAuthorized.fill(std::move(right));
}

void CSystemStorage::RemoveGreyMarketAuthorized(const QString& type, const QString& gmBrk, const QString& code) {
  if (CGreyMktAuthorized* right = GreyMarketAuthorized.find(type, gmBrk, code)) GreyMarketAuthorized.unlink(*right);
}

void CSystemStorage::ChangeGeneralSetting(const QString& name, const QString& category, const QString& value) {
  if (CGeneralSettings* setting = GeneralSettings.find(name, category)) setting->SettingValue = value;
}
