#include "practice/reference/Calendar.h"

#include "platform/Clock.h"
#include "practice/reference/DataTable.h"

QDateTime Calendar::now() const { return platform::hongKongNow().addDays(daysAhead_); }

QDate Calendar::nextTradeDate() const {
  QDate date = tradeDate().addDays(1);
  while (day(QStringLiteral("HKG"), date) == Day::Closed) date = date.addDays(1);
  return date;
}

void Calendar::endDay() { goTo(nextTradeDate()); }

void Calendar::goTo(QDate date) { daysAhead_ += int(tradeDate().daysTo(date)); }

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
