#include "model/storages/CSystemStorage.h"

#include "core/XmlElement.h"
#include "model/Zone.h"
#include "model/options/GeneralSettings.h"
#include "model/records/CodeText.h"
#include "model/records/OrderRecords.h"
#include "model/records/RecordText.h"
#include "model/storages/CMainStorage.h"
#include "model/storages/StartupLists.h"
#include "resources/Text.h"

namespace {

constexpr CodeText feeCategories[] = {
    {"1", Text::Brokerage},
    {"7", Text::StampDuty},
    {"2", Text::Levy},
    {"3", Text::ClearingFee},
    {"4", Text::HandlingFee},
    {"5", Text::SecuritiesManagementFee},
    {"9", Text::TransferFee},
    {"6", Text::SettlementFee},
    {"8", Text::TransactionFee},
    {"A", Text::ExchangeAccessFee},
    {"B", Text::ExchangeTransactionFee},
    {"C", Text::AfrcTransactionLevy},
    {"D", Text::OptionsRegulatoryFee},
    {"E", Text::TradingActivityFee},
    {"F", Text::ExchangeFee},
    {"G", Text::TradingTariff},
    {"H", Text::HkexTradingFee},
    {"I", Text::SfcTransactionLevy},
};

constexpr CodeText orderChannels[] = {
    {"0", Text::ChannelAe},          {"1", Text::ChannelClient},      {"2", Text::ChannelFix},
    {"3", Text::ChannelMobile},      {"4", Text::ChannelWeb},         {"5", Text::ChannelIPhone},
    {"6", Text::ChannelAndroid},     {"M", Text::ChannelMip},         {"L", Text::ChannelApi},
    {"P", Text::ChannelVelmoran},    {"V", Text::ChannelMipInternet}, {"D", Text::ChannelDividendReinvest},
    {"T", Text::ChannelNorlaTrade1}, {"U", Text::ChannelNorlaTrade2}, {"X", Text::ChannelNorlaTrade3},
    {"W", Text::ChannelNorlaTrade4},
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

void CSystemStorage::RequestAll() {
  for (const QString& request : startupRequests()) model_.Ask(request);
}

void CSystemStorage::RequestDays() { model_.Ask(XmlElement("EXCHANGESTATUS_LISTALL").text()); }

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
  const CGeneralSettings* setting = GetGeneralSetting(name, "SYSTEM");
  if (!setting && !usedGeneralSettings().contains(name))
    qWarning() << "The server is never asked for the setting" << name << "since usedGeneralSettings() lacks it";
  return setting;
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
    if (zone == Zone::Global) count += service.OpenForUGMG;
    if (zone == Zone::HongKong) count += accountType.MarginableAccount ? service.OpenForM : service.OpenForU;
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

bool CSystemStorage::IsFeedLogonPublic() const { return flagAt(GetSystemSettingValue("HV_Flags"), 4); }

bool CSystemStorage::isFeatureOn(int position, bool isAccountNature4, int edition) const {
  // "L" opens a feature to every edition, "S" to all but the first, "P" to the fullest alone.
  static const QString editions[] = {"L", "LS", "LSP"};
  const QString flags = GetSystemSettingValue("HV_Flags");
  if (edition < 0 || edition > 2 || position >= flags.size()) return false;
  return editions[edition].contains(flags[position]) && (!isAccountNature4 || flagAt(flags, 0));
}
