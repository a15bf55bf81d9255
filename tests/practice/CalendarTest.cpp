#include "practice/reference/Calendar.h"

#include <gtest/gtest.h>

#include "platform/Clock.h"

using namespace std::chrono_literals;
using namespace Qt::StringLiterals;

TEST(PracticeCalendar, AnAmericanSessionIsOneDayThoughMidnightPassesInHongKong) {
  const QDateTime opening(QDate(2026, 12, 29), QTime(22, 30), QTimeZone(8 * 3600));
  platform::TestClock clock(opening);
  const Calendar calendar;
  EXPECT_EQ(calendar.tradeDate(u"ZoneB"_s), opening.date());
  clock.advance(6h + 30min);
  EXPECT_EQ(calendar.tradeDate(u"ZoneB"_s), opening.date());
  EXPECT_EQ(calendar.tradeDate(), opening.date().addDays(1));
  clock.advance(8h);
  EXPECT_EQ(calendar.tradeDate(u"ZoneB"_s), opening.date().addDays(1));
}
