#include "core/Format.h"

#include <charconv>
#include <chrono>
#include <cmath>

#include "core/Numbers.h"
#include "platform/Clock.h"

namespace {

// A number as it reads: 0.digits × 10^point.
class Decimal {
 public:
  Decimal(double value, int significant) : negative_(std::signbit(value)) {
    char text[40];
    const auto end =
        std::to_chars(text, text + sizeof text, std::abs(value), std::chars_format::scientific, significant - 1).ptr;
    const char* exponent = std::find(text, end, 'e');
    // Place 0 stays free for a carry: 9.99 becomes 10.0.
    digits_[1] = text[0];
    count_ = int(std::copy(std::min<const char*>(text + 2, exponent), exponent, digits_ + 2) - first());
    point_ = leadingInt(QByteArrayView(exponent + 1, end)) + 1;
  }

  bool negative() const { return negative_; }
  int wholeDigits() const { return std::max(point_, 1); }

  void cut(int decimals) { count_ = std::clamp(point_ + decimals, 0, count_); }

  void round(int decimals) {
    const int keep = point_ + decimals;
    const bool up = keep >= 0 && keep < count_ && first()[keep] >= '5';
    cut(decimals);
    if (!up) return;
    int at = count_ - 1;
    while (at >= 0 && first()[at] == '9') first()[at--] = '0';
    if (at >= 0) {
      ++first()[at];
    } else {
      start_ = 0;
      first()[0] = '1';
      ++count_;
      ++point_;
    }
  }

  // The digit that stands for 10^power.
  char digit(int power) const {
    const int at = point_ - 1 - power;
    return at >= 0 && at < count_ ? digits_[start_ + at] : '0';
  }

  double value() const {
    const QByteArray text = "0." + QByteArray(digits_ + start_, count_) + "e" + QByteArray::number(point_);
    const double value = leadingDouble(text);
    return negative_ && value != 0 ? -value : value;
  }

 private:
  char* first() { return digits_ + start_; }

  bool negative_;
  char digits_[20];
  int start_ = 1;
  int count_ = 0;
  int point_ = 0;
};

int shownDecimals(int asked) { return asked >= 0 && asked <= 8 ? asked : 3; }

bool needsSeparators(double value) { return std::abs(value) >= 1000.0; }

// What rounds to zero is shown without a sign.
QString shownText(double value, int decimals) {
  QString text = fixedText(value, decimals);
  const bool isZero =
      std::all_of(text.begin(), text.end(), [](QChar c) { return c == u'-' || c == u'0' || c == u'.'; });
  if (isZero) text.remove(u'-');
  return text;
}

constexpr TimeValue kEndOf3000 = 32535187199;  // in Hong Kong
constexpr std::chrono::seconds kServersAhead = platform::kHongKongAhead;

// Writes the fields that the pattern names (Y M D h m s), each as often as its letter stands there.
QString formatTime(TimeValue time, QLatin1String pattern) {
  using namespace std::chrono;
  if (time < 0 || time > kEndOf3000) return {};
  const sys_seconds there{seconds(time) + kServersAhead};
  const sys_days day = floor<days>(there);
  const year_month_day date(day);
  const hh_mm_ss clock(there - day);
  if (int(date.year()) <= 1980) return {};
  QString text = pattern;
  const auto put = [&](char letter, int value) {
    for (qsizetype at = text.lastIndexOf(QLatin1Char(letter)); at >= 0 && text[at] == QLatin1Char(letter);
         --at, value /= 10)
      text[at] = QChar(u'0' + value % 10);
  };
  put('Y', int(date.year()));
  put('M', int(unsigned(date.month())));
  put('D', int(unsigned(date.day())));
  put('h', int(clock.hours().count()));
  put('m', int(clock.minutes().count()));
  put('s', int(clock.seconds().count()));
  return text;
}

template <class View>
TimeValue parseTime(View text, bool withTime) {
  using namespace std::chrono;
  if (text.size() < (withTime ? 14 : 8)) return 0;
  bool valid = true;
  const auto field = [&](int at, int length, int least, int most) {
    const int value = leadingInt(text.sliced(at, length));
    valid = valid && value >= least && value <= most;
    return value;
  };
  const int year = field(0, 4, 1900, 9999), month = field(4, 2, 1, 12), day = field(6, 2, 1, 31);
  int hour = 0, minute = 0, second = 0;
  if (withTime) hour = field(8, 2, 0, 23), minute = field(10, 2, 0, 59), second = field(12, 2, 0, 59);
  if (!valid) return 0;
  // A day past the end of its month rolls into the next one.
  const sys_days date = sys_days(std::chrono::year(year) / month / 1) + days(day - 1);
  const sys_seconds there = date + hours(hour) + minutes(minute) + seconds(second);
  const TimeValue time = (there.time_since_epoch() - kServersAhead).count();
  return time > 0 && time <= kEndOf3000 ? time : 0;
}

}  // namespace

QString fixedText(double value, int decimals) {
  if (!std::isfinite(value))
    return std::isnan(value) ? QStringLiteral("nan") : value < 0 ? QStringLiteral("-inf") : QStringLiteral("inf");
  decimals = std::clamp(decimals, 0, 20);
  Decimal number(value, 17);
  number.round(decimals);
  QString text(number.negative() + number.wholeDigits() + (decimals > 0) + decimals, Qt::Uninitialized);
  QChar* at = text.data();
  if (number.negative()) *at++ = u'-';
  for (int power = number.wholeDigits() - 1; power >= 0; --power) *at++ = QLatin1Char(number.digit(power));
  if (decimals > 0) *at++ = u'.';
  for (int power = -1; power >= -decimals; --power) *at++ = QLatin1Char(number.digit(power));
  return text;
}

QString FormatNumber(double value, int decimals, bool thousands) {
  const QString text = shownText(value, shownDecimals(decimals));
  return thousands && needsSeparators(value) ? InsertThousandsSeparators(text) : text;
}

QString FormatNumberTrimmed(double value) {
  QString text = shownText(value, 8);
  if (text.contains(u'.')) {
    while (text.endsWith(u'0')) text.chop(1);
    if (text.endsWith(u'.')) text.chop(1);
  }
  return needsSeparators(value) ? InsertThousandsSeparators(text) : text;
}

QString FormatVolumeShort(qint64 value) {
  if (value < 10'000) return QString::number(value);
  if (value < 1'000'000) return fixedText(double(value) / 1e3, 1) + u'K';
  return fixedText(double(value) / 1e6, 1) + u'M';
}

QString InsertThousandsSeparators(const QString& number) {
  const bool negative = number.contains(u'-');
  const qsizetype point = number.indexOf(u'.');
  QStringView whole = point < 0 ? number : QStringView(number).left(point);
  while (!whole.isEmpty() && whole.front().isSpace()) whole = whole.sliced(1);
  QString digits = whole.toString();
  if (negative) digits.remove(u'-');

  QString text;
  text.reserve(number.size() + digits.size() / 3 + 1);
  if (negative) text += u'-';
  for (qsizetype at = 0; at < digits.size(); ++at) {
    if (at > 0 && (digits.size() - at) % 3 == 0) text += u',';
    text += digits[at];
  }
  if (point >= 0) text += QStringView(number).sliced(point);
  return text;
}

double RoundToDecimals(double value, int decimals) {
  if (!std::isfinite(value)) return value;
  const double scale = std::pow(10.0, std::clamp(decimals, 0, 9));
  const double whole = std::trunc(value);
  const double rest = (value - whole) * scale;
  return whole + (rest >= 0 ? std::floor(rest + 0.5) : std::ceil(rest - 0.5)) / scale;
}

double TruncateToDecimals(double value, int decimals) {
  if (!std::isfinite(value)) return value;
  // Fifteen digits are what a price can hold for certain; the seventeen of 4.35 would read 4.3499999999999996.
  Decimal number(value, 15);
  number.cut(decimals);
  return number.value();
}

qint64 PriceToScaledInt(double price) { return leadingInt64(fixedText(price * 10000.0, 6)); }

TimeValue ParseDateTime(QStringView text) { return parseTime(text, true); }
TimeValue ParseDateTime(QByteArrayView text) { return parseTime(text, true); }
TimeValue ParseDate(QStringView text) { return parseTime(text, false); }
TimeValue ParseDate(QByteArrayView text) { return parseTime(text, false); }

QString FormatDateTime(TimeValue time) { return formatTime(time, QLatin1String("YYYY/MM/DD hh:mm:ss")); }
QString FormatDate(TimeValue time) { return formatTime(time, QLatin1String("YYYY/MM/DD")); }
QString FormatTime(TimeValue time) { return formatTime(time, QLatin1String("hh:mm:ss")); }
QString FormatTimeCompact(TimeValue time) { return formatTime(time, QLatin1String("hhmmss")); }

QDate DateOf(TimeValue time) {
  using namespace std::chrono;
  return time ? QDate(1970, 1, 1).addDays(floor<days>(seconds(time) + kServersAhead).count()) : QDate();
}

QString BytesToHex(QByteArrayView bytes) {
  return QString::fromLatin1(QByteArray::fromRawData(bytes.data(), bytes.size()).toHex());
}

QByteArray HexToBytes(QStringView text) {
  if (text.size() % 2 != 0) return {};
  const auto isHex = [](QChar c) {
    return (c >= u'0' && c <= u'9') || (c >= u'a' && c <= u'f') || (c >= u'A' && c <= u'F');
  };
  if (!std::all_of(text.begin(), text.end(), isHex)) return {};
  return QByteArray::fromHex(text.toLatin1());
}

void ParseRectText(QStringView text, RectEdges& edges) {
  int* const sides[] = {&edges.top, &edges.left, &edges.bottom, &edges.right};
  int side = 0;
  for (const QStringView part : text.tokenize(u',', Qt::SkipEmptyParts)) {
    *sides[side] = leadingInt(part);
    if (++side == 4) break;
  }
}
