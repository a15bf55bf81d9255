// Price alerts.
#include "practice/PracticeMarket.h"
#include "practice/requests/Tables.h"
#include "practice/trading/TradingSession.h"

using namespace Qt::StringLiterals;

namespace {

QString listAlerts(Request& request) {
  const QString account = request.text("AccountID");
  if (!request.session.owns(account)) return request.refused("50101");
  QStringList rows;
  for (const Fields& alert : request.market.alerts.all()) {
    XmlElement row("ROW");
    if (alert["AccountID"] == account) rows.append(describe(row, alert).text());
  }
  return request.rows(rows);
}

QString addAlert(Request& request) {
  if (!request.session.owns(request.text("AccountID"))) return request.refused("50101");
  if (!request.market.instruments.find(request.text("Exchange"), request.text("Symbol"))) {
    return request.refused("50209");
  }
  const QDate lastDay = request.date("EffectiveDateTo");
  if (!lastDay.isValid() || lastDay < request.market.tradeDateOf(request.text("Exchange")))
    return request.refused("50325");
  const bool isAtPrice = request.text("Type") == u"0";
  if (isAtPrice ? request.number("Price") <= 0 : request.number("Percentage") == 0) return request.refused("50365");
  XmlElement answer = request.answer();
  return describe(answer, request.market.alerts.add(fieldsOf(request.element))).text();
}

template <bool (PriceAlerts::*Act)(Fields&)>
QString onOne(Request& request) {
  Fields alert = fieldsOf(request.element);
  if (!request.session.owns(request.text("AccountID")) || !(request.market.alerts.*Act)(alert)) {
    return request.refused("50209", u"No such alert"_s);
  }
  XmlElement answer = request.answer();
  return describe(answer, alert).text();
}

constexpr RequestRow kAlertRows[] = {
    {"ACCOUNTTRIGGERPRICE_LISTBYACCOUNTID", listAlerts},
    {"ACCOUNTTRIGGERPRICE_INSERT", addAlert},
    {"ACCOUNTTRIGGERPRICE_DELETE", onOne<&PriceAlerts::remove>},
    {"ACCOUNTTRIGGERPRICE_ACKNOWLEDGED", onOne<&PriceAlerts::acknowledge>},
};

}  // namespace

std::span<const RequestRow> alertRequests() { return kAlertRows; }
