#include "model/storages/StartupLists.h"

#include "core/XmlElement.h"

namespace {

// This program's number among the channels that orders come in through
constexpr char ownChannel[] = "1";

constexpr struct {
  const char *addition, *list;
} kAdditions[] = {{"EXCHANGEACCOUNTTYPE_LISTALL", "EXCHANGE_LISTALL"},
                  {"ORDERTYPECHANNEL_LISTSEARCH", "ORDERTYPE_LISTALL"},
                  {"TIMEINFORCECHANNEL_LISTSEARCH", "TIMEINFORCE_LISTALL"},
                  {"ACCOUNTCLASSFEES_LISTALL", "FEES_LISTALL"}};

}  // namespace

// A list comes before those that add to its records.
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

QStringList additionsTo(const QString& list) {
  QStringList requests;
  for (const auto& [addition, added] : kAdditions)
    if (list == QLatin1String(added)) requests << startupRequests().filter(QLatin1Char('<') + QLatin1String(addition));
  return requests;
}
