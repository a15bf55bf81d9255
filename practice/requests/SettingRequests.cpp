// Settings: those of the system, and those that clients keep on the server.
#include "practice/PracticeMarket.h"
#include "practice/reference/DataTable.h"
#include "practice/requests/Tables.h"
#include "practice/trading/TradingSession.h"

using namespace Qt::StringLiterals;

namespace {

// The address of the quote distributor: always the present one, since a saved value may be of another run.
constexpr const char* kDistributorSetting = "HV_OPT_MINIQUOTE_ADDRESS";

XmlElement& describeSetting(XmlElement&& element, Request& request, const QString& name) {
  const DataRow* row = DataTable::get("general-settings").find("SettingName", name);
  return element.attr("SettingName", name)
      .attr("SettingCategory", "SYSTEM")
      .attr("SettingValue", row ? request.market.withAddresses(row->text("SettingValue")) : QString());
}

QString listSelectedSettings(Request& request) {
  QStringList rows;
  for (const QString& name : request.text("SettingNameList").split(u',', Qt::SkipEmptyParts)) {
    rows.append(describeSetting(XmlElement("ROW"), request, name).text());
  }
  return request.rows(rows);
}

QString listSingle(Request& request) {
  return describeSetting(request.answer(), request, request.text("SettingName")).text();
}

QString listAccountSettings(Request& request) {
  const QString account = request.text("AccountID");
  if (!request.session.owns(account)) return request.refused("50101");
  SettingsBook::Settings settings = request.market.settings.of(account);
  settings[QLatin1StringView(kDistributorSetting)] = request.market.withAddresses(u"{distributor}"_s);
  const QString beginning = request.text("SettingName");
  QStringList rows;
  for (const auto& [name, value] : settings) {
    if (!name.startsWith(beginning)) continue;
    rows.append(
        XmlElement("ROW").attr("AccountID", account).attr("SettingName", name).attr("SettingValue", value).text());
  }
  return request.rows(rows);
}

QString updateAccountSetting(Request& request) {
  const QString account = request.text("AccountID");
  if (!request.session.owns(account)) return request.refused("50101");
  request.market.settings.of(account)[request.text("SettingName")] = request.text("SettingValue");
  request.market.changed();
  return request.answer().text();
}

QString clearAccountSettings(Request& request) {
  const QString account = request.text("AccountID");
  if (!request.session.owns(account)) return request.refused("50101");
  request.market.settings.clear(account, u"HV_"_s + request.text("Desc"));
  request.market.changed();
  return request.answer().text();
}

constexpr RequestRow kSettingRows[] = {
    {"GENERALSETTINGS_LISTSELECTED", listSelectedSettings},
    {"GENERALSETTINGS_LISTSINGLE", listSingle, RequestRow::Nothing},
    {"ACCOUNTSETTINGS_LISTSEARCH", listAccountSettings},
    {"ACCOUNTSETTINGS_LISTBYSETTINGNAME", listAccountSettings},
    {"ACCOUNTSETTINGS_UPDATE", updateAccountSetting},
    {"ACCOUNTSETTINGS_HV_CLEAR", clearAccountSettings},
};

}  // namespace

std::span<const RequestRow> settingRequests() { return kSettingRows; }
