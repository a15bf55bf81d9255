// Lists that are the same for every client. Most are tables of `practice/data/`, sent as they stand.
#include "core/Crypto.h"
#include "practice/PracticeMarket.h"
#include "practice/reference/DataTable.h"
#include "practice/requests/Tables.h"

using namespace Qt::StringLiterals;

namespace {

// Columns whose texts travel as Base64.
bool isCoded(const QString& column) {
  return column.startsWith(u"Disclaimer") || column == u"Pattern" ||
         (column.startsWith(u"Desc") && column.size() == 7);  // DescENG, DescCHT, DescCHS
}

void write(const DataRow& row, XmlElement& element) {
  for (qsizetype i = 0; i < row.columns().size(); ++i) {
    const QString& column = row.columns()[i];
    const QString& cell = row.cells()[i];
    element.attr(column.toLatin1().constData(), isCoded(column) ? QString::fromLatin1(cell.toUtf8().toBase64()) : cell);
  }
}

// Whether the row matches the request's attributes that are named after columns. An empty one matches all rows.
bool isWanted(const Request& request, const DataRow& row) {
  for (qsizetype i = 0; i < row.columns().size(); ++i) {
    const QString wanted = request.text(row.columns()[i].toLatin1().constData());
    if (!wanted.isEmpty() && wanted != row.cells()[i]) return false;
  }
  return true;
}

QString listTable(Request& request) {
  QStringList rows;
  for (const DataRow& row : DataTable::get(request.row->table).rows()) {
    if (!isWanted(request, row)) continue;
    XmlElement element("ROW");
    write(row, element);
    rows.append(element.text());
  }
  return request.rows(rows);
}

QString listOneRow(Request& request) {
  XmlElement answer = request.answer();
  for (const DataRow& row : DataTable::get(request.row->table).rows()) {
    if (!isWanted(request, row)) continue;
    write(row, answer);
    break;
  }
  return answer.text();
}

QString listExchangeStatuses(Request& request) {
  QStringList rows;
  for (const DataRow& exchange : DataTable::get("exchanges").rows()) {
    for (const char* description : {"TRADE", "ORDER"}) {
      rows.append(request.market.exchangeStatus(XmlElement("ROW"), exchange.text("Exchange"), description).text());
    }
  }
  return request.rows(rows);
}

QString newVersion(Request& request) { return request.answer().attr("Info", request.market.newVersionInfo).text(); }

constexpr RequestRow kReferenceRows[] = {
    {"ERRORLIB_LISTALL", listTable, RequestRow::Logon, "errors"},
    {"ERRORLIB_LISTSINGLE", listOneRow, RequestRow::Logon, "errors"},
    {"EXCHANGE_LISTALL", listTable, RequestRow::Logon, "exchanges"},
    {"EXCHANGESTATUS_LISTALL", listExchangeStatuses},
    {"SYSTEM_ACCTTYPE_LIST", listTable, RequestRow::Logon, "account-types"},
    {"ORDERTYPE_LISTALL", listTable, RequestRow::Logon, "order-types"},
    {"ORDERTYPECHANNEL_LISTSEARCH", listTable, RequestRow::Logon, "order-types"},
    {"TIMEINFORCE_LISTALL", listTable, RequestRow::Logon, "times-in-force"},
    {"TIMEINFORCECHANNEL_LISTSEARCH", listTable, RequestRow::Logon, "times-in-force"},
    {"CURRENCY_LISTALL", listTable, RequestRow::Logon, "currencies"},
    {"BROKER_LISTALL", listTable, RequestRow::Logon, "brokers"},
    {"GREY_MKT_BROKER_LISTALL", listTable, RequestRow::Logon, "grey-brokers"},
    {"GREY_MKT_BROKER_LISTSINGLE", listOneRow, RequestRow::Logon, "grey-brokers"},
    {"GREY_MKT_AUTHORIZED_LISTALL", listTable, RequestRow::Logon, "grey-authorized"},
    {"ZONE_LISTALL", listTable, RequestRow::Logon, "zones"},
    {"ZONECURRENCY_LISTALL", listTable, RequestRow::Logon, "zone-currencies"},
    {"EXCHANGE_PXPRECISION_LISTALL", listTable, RequestRow::Logon, "price-precisions"},
    {"BANK_LISTSEARCH", listTable, RequestRow::Logon, "banks"},
    {"FEES_LISTALL", listTable, RequestRow::Logon, "fees"},
    {"FEES_LISTSINGLE", listOneRow, RequestRow::Logon, "fees"},
    {"EXCHANGEACCOUNTTYPE_LISTALL", listTable, RequestRow::Logon, "exchange-account-types"},
    {"ACCOUNTCLASSFEES_LISTALL", listTable, RequestRow::Logon, "account-class-fees"},
    {"DEPOSITMETHOD_LISTALL", listTable, RequestRow::Logon, "deposit-methods"},
    {"SPREADTABLE_LISTALL", listTable, RequestRow::Logon, "spreads"},
    {"SYMBOLALIAS_LISTALL", listTable, RequestRow::Logon, "symbol-aliases"},
    {"RISKQUESTIONNAIRE_LISTACTIVE", listTable, RequestRow::Logon, "risk-questions"},
    {"NEW_VERSION_GET_INFO", newVersion},
};

}  // namespace

std::span<const RequestRow> referenceRequests() { return kReferenceRows; }
