#include "practice/reference/Calendar.h"

#include "platform/Clock.h"

QDateTime Calendar::now() const { return platform::wallNow().addDays(daysAhead_); }

QDate Calendar::nextTradeDate() const {
  QDate date = tradeDate().addDays(1);
  while (date.dayOfWeek() > 5) date = date.addDays(1);
  return date;
}

void Calendar::endDay() { goTo(nextTradeDate()); }

void Calendar::goTo(QDate date) { daysAhead_ += int(tradeDate().daysTo(date)); }
