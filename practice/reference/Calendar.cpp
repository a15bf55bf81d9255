#include "practice/reference/Calendar.h"

#include "platform/Clock.h"
#include "practice/reference/DataTable.h"

namespace {

// What the clocks of the zone's exchanges say, and later by the days that were ended by hand.
QDateTime timeThere(const std::map<QString, int>& days, const QString& zone) {
  const DataRow* exchange = DataTable::get("exchanges").find("Zone", zone);
  const int hours = exchange ? int(exchange->number("TimeDiff")) : 0;
  const auto found = days.find(zone);
  return platform::hongKongNow().addSecs(hours * 3600).addDays(found == days.end() ? 0 : found->second);
}

}  // namespace

QDateTime Calendar::now() const { return timeThere(daysAhead_, QStringLiteral("ZoneA")); }

QDate Calendar::tradeDate(const QString& zone) const { return timeThere(daysAhead_, zone).date(); }

QDate Calendar::nextTradeDate(const QString& zone) const {
  QDate date = tradeDate(zone).addDays(1);
  while (day(QStringLiteral("HKG"), date) == Day::Closed) date = date.addDays(1);
  return date;
}

void Calendar::endDay(const QString& zone) { goTo(zone, nextTradeDate(zone)); }

void Calendar::goTo(const QString& zone, QDate date) { daysAhead_[zone] += int(tradeDate(zone).daysTo(date)); }

const char* Calendar::usSessionTag() const {
  return usSession == UsSession::Pre ? "PRE" : usSession == UsSession::Post ? "POS" : "";
}

Calendar::Day Calendar::day(const QString& exchange, QDate date) {
  if (date.dayOfWeek() > 5) return Day::Closed;
  const QString monthDay = date.toString(u"MMdd");
  for (const DataRow& row : DataTable::get("holidays").rows()) {
    if (row.text("Exchange") != exchange || row.text("MonthDay") != monthDay) continue;
    return row.is("IsHalfDay", QLatin1StringView("Y")) ? Day::Half : Day::Closed;
  }
  return Day::Usual;
}
