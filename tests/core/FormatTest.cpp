#include "core/Format.h"

#include <gtest/gtest.h>

#include <QTimeZone>

#include <cmath>
#include <limits>

#include "core/Numbers.h"
#include "support/Elsewhere.h"

TEST(FormatNumber, RoundsHalfUpOnTheDigitsThatAreThere) {
  const struct {
    double value;
    int decimals;
    bool thousands;
    const char* text;
  } cases[] = {
      {2.5, 0, false, "3"},
      {0.125, 2, false, "0.13"},
      {-0.125, 2, false, "-0.13"},
      {2.675, 2, false, "2.67"},
      {1.115, 2, false, "1.12"},
      {0.5, 0, false, "1"},
      {0.05, 1, false, "0.1"},
      {0.04, 1, false, "0.0"},
      {0.004, 1, false, "0.0"},
      {999.9996, 3, true, "1000.000"},
      {1000, 3, true, "1,000.000"},
      {-1000.5, 2, true, "-1,000.50"},
      {1234567.891, 2, true, "1,234,567.89"},
      {1234567.891, 2, false, "1234567.89"},
      {1.23456, 9, false, "1.235"},
      {1.23456, -1, false, "1.235"},
      {1.23456, 3, false, "1.235"},
      {99.995, 2, false, "100.00"},
      {0, 2, true, "0.00"},
      {1e15, 0, true, "1,000,000,000,000,000"},
      {123456789012345678.0, 0, false, "123456789012345680"},
  };
  for (const auto& c : cases)
    EXPECT_EQ(FormatNumber(c.value, c.decimals, c.thousands).toStdString(), c.text) << c.value;
}

TEST(FormatNumber, TakesAnyNumberThereIs) {
  using Limits = std::numeric_limits<double>;
  for (const double value : {Limits::max(), Limits::lowest(), Limits::min(), Limits::denorm_min(), Limits::infinity(),
                             Limits::quiet_NaN()}) {
    for (int decimals = -1; decimals < 10; ++decimals) EXPECT_FALSE(FormatNumber(value, decimals, true).isEmpty());
    EXPECT_FALSE(FormatNumberTrimmed(value).isEmpty());
    TruncateToDecimals(value, 2);
    RoundToDecimals(value, 2);
    PriceToScaledInt(value);
  }
}

TEST(FormatNumberTrimmed, DropsWhatSaysNothing) {
  const struct {
    double value;
    const char* text;
  } cases[] = {{0.0, "0"},
               {-0.0, "0"},
               {1500, "1,500"},
               {-0.125, "-0.125"},
               {0.5, "0.5"},
               {1000.5, "1,000.5"},
               {1.23456789012, "1.23456789"},
               {-2.25, "-2.25"},
               {100, "100"},
               {0.000000001, "0"},
               {-0.000000001, "0"},
               {999.999999999, "1000"}};
  for (const auto& c : cases) EXPECT_EQ(FormatNumberTrimmed(c.value).toStdString(), c.text) << c.value;
}

TEST(FormatVolumeShort, CutsFromTenThousandOn) {
  const std::pair<qint64, const char*> cases[] = {{-5, "-5"}, {9999, "9999"}, {10000, "10.0K"}, {1234567, "1.2M"}};
  for (const auto& [value, text] : cases) EXPECT_EQ(FormatVolumeShort(value), text);
}

TEST(InsertThousandsSeparators, KeepsSignAndFraction) {
  EXPECT_EQ(InsertThousandsSeparators("-1000000.5"), "-1,000,000.5");
  EXPECT_EQ(InsertThousandsSeparators("  -1000"), "-1,000");
  EXPECT_EQ(InsertThousandsSeparators("999"), "999");
  EXPECT_EQ(InsertThousandsSeparators(".5"), ".5");
  EXPECT_EQ(InsertThousandsSeparators(""), "");
}

TEST(Decimals, AreRoundedAwayFromZero) {
  EXPECT_EQ(RoundToDecimals(2.345, 2), 2.35);
  EXPECT_EQ(RoundToDecimals(-2.345, 2), -2.35);
  EXPECT_EQ(RoundToDecimals(1.005, 2), 1.0);
  EXPECT_EQ(RoundToDecimals(-2.5, 0), -3.0);
  EXPECT_EQ(RoundToDecimals(5000000000.126, 2), 5000000000.13);
}

TEST(Decimals, EveryPriceSurvivesItsOwnPrecision) {
  for (int cents = 1; cents < 100000; ++cents) ASSERT_EQ(TruncateToDecimals(cents / 100.0, 2), cents / 100.0) << cents;
  EXPECT_EQ(TruncateToDecimals(12.349, 2), 12.34);
  EXPECT_EQ(TruncateToDecimals(-12.349, 2), -12.34);
  EXPECT_EQ(TruncateToDecimals(999, -2), 900);
  EXPECT_EQ(TruncateToDecimals(99, -2), 0);
  EXPECT_EQ(FormatNumber(TruncateToDecimals(-0.009, 2), 2, false), "0.00");
  for (const double nothing : {-0.0, -0.004}) EXPECT_EQ(FormatNumber(nothing, 2, true), "0.00");
  EXPECT_EQ(FormatNumber(-0.005, 2, true), "-0.01");
  EXPECT_EQ(TruncateToDecimals(612345678.129, 2), 612345678.12);
}

TEST(PriceToScaledInt, CountsTenThousandths) {
  EXPECT_EQ(PriceToScaledInt(0.57), 5700);
  EXPECT_EQ(PriceToScaledInt(0.0015), 15);
  EXPECT_EQ(PriceToScaledInt(-0.5), -5000);
  EXPECT_EQ(PriceToScaledInt(612345.67), 6123456700);
}

TEST(ParseDateTime, TakesDatesAndNothingElse) {
  const auto local = [](int year, int month, int day, int hour = 0, int minute = 0, int second = 0) {
    return QDateTime(QDate(year, month, day), QTime(hour, minute, second)).toSecsSinceEpoch();
  };
  const struct {
    const char* text;
    TimeValue time;
  } cases[] = {
      {"20240101000000", local(2024, 1, 1)},
      {"20240302090503", local(2024, 3, 2, 9, 5, 3)},
      {"20240302090503.123", local(2024, 3, 2, 9, 5, 3)},
      {"20240230235959", local(2024, 3, 1, 23, 59, 59)},
      {"20240231120000", local(2024, 3, 2, 12)},
      {"2024030209050", 0},
      {"2024010", 0},
      {"", 0},
      {"20241301000000", 0},
      {"20240001000000", 0},
      {"20240100000000", 0},
      {"18991231000000", 0},
      {"19500101000000", 0},
      {"30020101000000", 0},
      {"20240101240000", 0},
      {"20240101-10000", 0},
      {"not a date at all", 0},
  };
  for (const auto& c : cases) EXPECT_EQ(ParseDateTime(QString(c.text)), c.time) << c.text;
  EXPECT_EQ(ParseDate(u"20240302"), local(2024, 3, 2));
  EXPECT_EQ(ParseDate(u"20240302235959"), local(2024, 3, 2));
  EXPECT_EQ(ParseDate(u"2024032"), 0);
}

TEST(FormatDate, TimesOfTheServersAreThoseOfHongKongWhereverThisComputerIs) {
  const TimeValue asked = ParseDateTime(u"20260308023000");
  const Elsewhere newYork;  // where the clocks leave out that half hour
  EXPECT_EQ(ParseDateTime(u"20260308023000"), asked);
  EXPECT_EQ(asked, QDateTime(QDate(2026, 3, 7), QTime(18, 30), QTimeZone::utc()).toSecsSinceEpoch());
  EXPECT_EQ(FormatDateTime(asked), "2026/03/08 02:30:00");
  EXPECT_EQ(DateOf(ParseDate(u"20260308")), QDate(2026, 3, 8));
  EXPECT_FALSE(DateOf(0).isValid());
}

TEST(FormatDate, ShowsNothingForNoTime) {
  const TimeValue time = ParseDateTime(u"20240302090503");
  EXPECT_EQ(FormatDateTime(time), "2024/03/02 09:05:03");
  EXPECT_EQ(FormatDate(time), "2024/03/02");
  EXPECT_EQ(FormatTime(time), "09:05:03");
  EXPECT_EQ(FormatTimeCompact(time), "090503");
  EXPECT_EQ(FormatDate(ParseDate(u"19810101")), "1981/01/01");
  for (const TimeValue none : {TimeValue(0), ParseDate(u"19801231"), TimeValue(-5),
                               std::numeric_limits<TimeValue>::max(), std::numeric_limits<TimeValue>::min()})
    EXPECT_EQ(FormatDateTime(none), "") << none;
}

TEST(Hex, GoesBothWaysAndRefusesTheRest) {
  EXPECT_EQ(BytesToHex(QByteArray("\x00\xab\x10", 3)), "00ab10");
  EXPECT_EQ(BytesToHex(QByteArray()), "");
  EXPECT_EQ(HexToBytes(u"00AB10"), QByteArray("\x00\xab\x10", 3));
  for (const auto* bad : {u"", u"ABC", u"0G", u"0 1 ", u"\u0661\u0661"}) EXPECT_EQ(HexToBytes(bad), QByteArray());
}

TEST(ParseRectText, LeavesMissingSidesAlone) {
  const struct {
    const char* text;
    RectEdges edges;
  } cases[] = {
      {"10,20,30,40;1", {.left = 20, .top = 10, .right = 40, .bottom = 30}},
      {",,10,,20", {.left = 20, .top = 10, .right = -1, .bottom = -1}},
      {"5", {.left = -1, .top = 5, .right = -1, .bottom = -1}},
      {"", {-1, -1, -1, -1}},
      {"-5,x,1,2,3,4", {.left = 0, .top = -5, .right = 2, .bottom = 1}},
  };
  for (const auto& c : cases) {
    RectEdges edges{-1, -1, -1, -1};
    ParseRectText(QString(c.text), edges);
    EXPECT_EQ(edges, c.edges) << c.text;
  }
}

TEST(Numbers, ReadWhatATextBeginsWith) {
  const struct {
    const char* text;
    int integer;
    qint64 wide;
    double real;
  } cases[] = {
      {"12abc", 12, 12, 12},
      {" -5", -5, -5, -5},
      {"abc", 0, 0, 0},
      {"", 0, 0, 0},
      {"-", 0, 0, 0},
      {".", 0, 0, 0},
      {"+7.5.1", 7, 7, 7.5},
      {".5", 0, 0, .5},
      {"1.5E2", 1, 1, 150},
      {"1.5E+", 1, 1, 1.5},
      {"2e-2x", 2, 2, .02},
      {"99999999999", INT_MAX, 99999999999, 99999999999.0},
      {"-99999999999", INT_MIN, -99999999999, -99999999999.0},
      {"-9223372036854775808", INT_MIN, std::numeric_limits<qint64>::min(), -9223372036854775808.0},
      {"9223372036854775808", INT_MAX, std::numeric_limits<qint64>::max(), 9223372036854775808.0},
      {"1e999", 1, 1, 0},
      {"-1e999", -1, -1, 0},
      {"1e-999", 1, 1, 0},
      {"inf", 0, 0, 0},
      {"nan", 0, 0, 0},
      {"0x1F", 0, 0, 0},
      {"1,000", 1, 1, 1},
  };
  for (const auto& c : cases) {
    for (const bool wide : {false, true}) {
      const QString text = c.text;
      const QByteArrayView bytes = c.text;
      EXPECT_EQ(wide ? leadingInt(text) : leadingInt(bytes), c.integer) << c.text;
      EXPECT_EQ(wide ? leadingInt64(text) : leadingInt64(bytes), c.wide) << c.text;
      EXPECT_EQ(wide ? leadingDouble(text) : leadingDouble(bytes), c.real) << c.text;
    }
  }
}
