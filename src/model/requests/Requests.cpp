#include "model/requests/Requests.h"

#include "core/Version.h"
#include "core/XmlElement.h"

namespace {

XmlElement forAccount(const char* name, const QString& accountId) {
  return XmlElement(name).attr("AccountID", accountId);
}

XmlElement forAccountType(const char* name, const QString& accountId, const QString& accountType) {
  return forAccount(name, accountId).attr("AccountType", accountType);
}

QString forBothAccounts(const char* request, const QString& hkAccountId, const QString& hkAccountType,
                        const QString& globalAccountId, const QString& globalAccountType) {
  return XmlElement(request)
      .attr("HAccountID", hkAccountId)
      .attr("HAccountType", hkAccountType)
      .attr("GAccountID", globalAccountId)
      .attr("GAccountType", globalAccountType)
      .text();
}

}  // namespace

QString BuildEAccountListAllRequest(const QString& clientCode) {
  return XmlElement("E_ACCOUNT_LIST_ALL").attr("ClientCode", clientCode).text();
}

QString BuildAccountTypeListRequest(const QString& hkAccountId, const QString& hkAccountType,
                                    const QString& globalAccountId, const QString& globalAccountType) {
  return forBothAccounts("ACCOUNTTYPE_LIST_TUPLE", hkAccountId, hkAccountType, globalAccountId, globalAccountType);
}

QString BuildEAccountLogonRequest(const QString& hkAccountId, const QString& hkAccountType,
                                  const QString& globalAccountId, const QString& globalAccountType) {
  return forBothAccounts("E_ACCOUNT_LOGON_TUPLE", hkAccountId, hkAccountType, globalAccountId, globalAccountType);
}

QString BuildEAccountSwitchLogonRequest(const QString& hkAccountId, const QString& hkAccountType,
                                        const QString& globalAccountId, const QString& globalAccountType) {
  return forBothAccounts("E_ACCOUNT_SWITCH_LOGON_TUPLE", hkAccountId, hkAccountType, globalAccountId,
                         globalAccountType);
}

QString BuildAccountListSingleRequest(const QString& accountId) {
  return forAccount("ACCOUNT_LISTSINGLE", accountId).text();
}

QString BuildAccountContactListRequest(const QString& accountId, const QString& accountType) {
  return forAccountType("ACCOUNTCONTACT_LISTBYACCOUNTTYPE", accountId, accountType).text();
}

QString BuildAccountBankListRequest(const QString& accountId) {
  return forAccount("ACCOUNTBANK_LISTBYACCOUNTID", accountId).text();
}

QString BuildAccountQuoteListRequest(const QString& accountId) {
  return forAccount("ACCOUNTQUOTE_LISTSINGLE", accountId).text();
}

QString BuildAccountExchangeFeesListRequest(const QString& accountId, const QString& accountType) {
  return forAccountType("ACCOUNTEXCHANGEFEES_LISTBYACCOUNTID", accountId, accountType).text();
}

QString BuildAccountServiceListRequest(const QString& accountId, const QString& accountType) {
  return forAccountType("ACCOUNTSERVICE_LISTBYACCOUNTID", accountId, accountType).text();
}

QString BuildAccountTriggerPriceListRequest(const QString& accountId, const QString& accountType) {
  return forAccountType("ACCOUNTTRIGGERPRICE_LISTBYACCOUNTID", accountId, accountType).text();
}

QString BuildRestrictedExchangeListRequest(const QString& userId) {
  return forAccount("USERRESTRICTEDEXCHANGE_LISTBYACCOUNT", userId).text();
}

QString BuildServicesListRequest(const QString& accountId) {
  return forAccount("SERVICES_LISTBYACCOUNTID", accountId).text();
}

QString BuildServicesPopupListRequest() { return XmlElement("SERVICESPOPUP_LISTALL").text(); }

QString BuildClientGreyMktListRequest(const QString& clientId) {
  return forAccount("CLIENT_GREY_MKT_LISTBYCLIENTCODE", clientId).text();
}

QString BuildClientRtqListRequest(const QString& clientId) {
  return forAccount("CLIENTRTQ_LISTSINGLE", clientId).text();
}

QString BuildClientRtqRenewalRequest(const QString& accountId) {
  return forAccount("CLIENTRTQ_GET_RENEWAL", accountId).text();
}

QString BuildClientRtqRenewRequest(const QString& accountId) { return forAccount("CLIENTRTQ_RENEW", accountId).text(); }

QString BuildOrdersListByAccountId(const QString& accountId, const QString& accountType, const QString& zone) {
  return forAccountType("ORDERS_LISTBYACCOUNTID", accountId, accountType)
      .attr("Exchange", "")
      .attr("Symbol", "")
      .attr("ListMode", "0")
      .attr("Zone", zone)
      .text();
}

QString BuildOrderFillListRequest(const QString& accountId, const QString& accountType, const QString& zone) {
  return forAccount("ORDERS_FILL_LISTBYACCOUNTID", accountId)
      .attr("OrderBy", "1")
      .attr("AccountType", accountType)
      .attr("Zone", zone)
      .text();
}

QString BuildOrderAlgoListRequest(const QString& accountId, const QString& accountType) {
  return forAccountType("ORDERS_ALGO_LISTBYACCOUNTID", accountId, accountType).text();
}

QString BuildOrdersAveragePriceByAccount(const QString& accountId, const QString& zone) {
  return XmlElement("ORDERS_AVERAGEPRICE_BYACCOUNT").attr("AccountID", accountId).attr("Zone", zone).text();
}

QString BuildAIOrderListRequest(const QString& accountId, const QString& accountType) {
  return forAccountType("AIORDERS_LISTBYACCOUNTID", accountId, accountType).text();
}

QString BuildCashBalanceRequest(const QString& accountId, const QString& accountType, const QString& currency) {
  return forAccountType("CASHBALANCE_LISTSEARCH", accountId, accountType)
      .attr("Currency", currency)
      .attr("Push", "0")
      .text();
}

QString BuildCashPortfolioRequest(const QString& accountId, const QString& accountType) {
  return forAccountType("CASH_PORTFOLIO", accountId, accountType).attr("Push", "0").text();
}

QString BuildInstrumentBalanceRequest(const QString& accountId, const QString& accountType, const QString& symbol,
                                      const QString& exchange) {
  return forAccountType("INSTRUMENTBALANCE_LISTSEARCH", accountId, accountType)
      .attr("Symbol", symbol)
      .attr("Exchange", exchange)
      .attr("Push", "0")
      .text();
}

QString BuildInstrumentBalanceByAccountRequest(const QString& accountId) {
  return forAccount("INSTRUMENTBALANCE_LISTBYACCOUNTID", accountId).text();
}

QString BuildSymbolListSingleRequest(const QString& symbol, const QString& exchange) {
  return XmlElement("SYMBOL_LISTSINGLE").attr("Symbol", symbol).attr("Exchange", exchange).text();
}

QString BuildFeesListSingleRequest(const QString& feeId) {
  return XmlElement("FEES_LISTSINGLE").attr("FeeID", feeId).text();
}

QString BuildGreyMktBrokerListSingleRequest(const QString& gmBrk) {
  return XmlElement("GREY_MKT_BROKER_LISTSINGLE").attr("GMBrk", gmBrk).text();
}

QString BuildErrorLibListSingleRequest(const QString& errorCode) {
  return XmlElement("ERRORLIB_LISTSINGLE").attr("ErrorCode", errorCode).text();
}

QString BuildGeneralSettingRequest(const QString& settingName) {
  return XmlElement("GENERALSETTINGS_LISTSINGLE").attr("SettingName", settingName).attr("GetFromDB", "").text();
}

QString BuildGeneralSettingsListRequest(const QStringList& settingNames) {
  return XmlElement("GENERALSETTINGS_LISTSELECTED").attr("SettingNameList", settingNames.join(u',')).text();
}

QString BuildNewVersionRequest(const QString& appClass) {
  return XmlElement("NEW_VERSION_GET_INFO").attr("AppClass", appClass).attr("FromVersion", GetAppVersionText()).text();
}

QString GetAppClass() { return QStringLiteral("3"); }

QString BuildPushRegisterRequest(int registerType, const QString& accountId) {
  return XmlElement("PUSH_REGISTER")
      .attr("RegisterType", registerType)
      .attr("TargetCode", accountId)
      .attr("OrdersVersionNo", 0)
      .text();
}

QString BuildPushUnregisterRequest(int registerType, const QString& accountId) {
  return XmlElement("PUSH_UNREGISTER").attr("RegisterType", registerType).attr("TargetCode", accountId).text();
}

QString BuildAccountSettingsSearchRequest(const QString& userId) {
  return forAccount("ACCOUNTSETTINGS_LISTSEARCH", userId).attr("SettingName", "HV_").text();
}

QString BuildAccountSettingsClearRequest(const QString& userId, const QString& group) {
  return forAccount("ACCOUNTSETTINGS_HV_CLEAR", userId).attr("Desc", group).text();
}

QString BuildAccountSettingsUpdate(const SettingChange& change) {
  return forAccount("ACCOUNTSETTINGS_UPDATE", change.accountId)
      .attr("SettingName", change.name)
      .attr("SettingValue", change.value)
      .text();
}

QString BuildAccountSettingsUpdateRequest(const QList<SettingChange>& changes) {
  QString request;
  for (const SettingChange& change : changes) request += BuildAccountSettingsUpdate(change) + QLatin1String("\r\n");
  return request;
}

QString BuildLanguagePreferenceUpdateRequest(const QString& accountId, const QString& languageCode) {
  return forAccount("ACCOUNT_UPDATELANGUAGEPREFERENCE", accountId)
      .attr("LanguagePreferences", languageCode)
      .attr("UpdateBy", accountId)
      .text();
}

QString BuildConfirmationUpdateRequest(const QString& accountId, const QString& channels, const QString& types) {
  return forAccount("ACCOUNT_UPDATECONFIRMATION", accountId)
      .attr("ConfirmationChannel", channels)
      .attr("ConfirmationType", types)
      .text();
}

QString BuildAccountTypeStatusFlagUpdateRequest(const QString& accountId, const QString& accountType, int position,
                                                const QString& value) {
  return forAccountType("ACCOUNTTYPE_UPDATE_STATUSFLAG", accountId, accountType)
      .attr("Pos", position)
      .attr("Value", value)
      .text();
}

QString BuildHeartbeatRequest() { return XmlElement("HEARTBEAT").text(); }
