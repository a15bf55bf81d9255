#include "core/Format.h"

#include <charconv>
#include <cmath>
#include <ctime>
#include <string>

#include "core/Numbers.h"

namespace {

// A number as it reads: 0.digits × 10^point.
struct Decimal {
  bool negative = false;
  std::string digits;
  int point = 0;

  Decimal(double value, int significant) : negative(std::signbit(value)) {
    char text[40];
    const auto end =
        std::to_chars(text, text + sizeof text, std::abs(value), std::chars_format::scientific, significant - 1).ptr;
    const char* exponent = std::find(text, end, 'e');
    digits.assign(1, text[0]).append(std::min<const char*>(text + 2, exponent), exponent);
    point = leadingInt(QByteArrayView(exponent + 1, end)) + 1;
  }

  void cut(int decimals) { digits.resize(size_t(std::clamp<int>(point + decimals, 0, int(digits.size())))); }

  void round(int decimals) {
    const int keep = point + decimals;
    if (keep >= int(digits.size())) return;
    const bool up = keep >= 0 && digits[size_t(keep)] >= '5';
    cut(decimals);
    if (!up) return;
    size_t at = digits.size();
    while (at > 0 && digits[at - 1] == '9') digits[--at] = '0';
    if (at > 0) {
      ++digits[at - 1];
    } else {
      digits.insert(digits.begin(), '1');
      ++point;
    }
  }

  // The digit that stands for 10^power.
  char digit(int power) const {
    const int at = point - 1 - power;
    return at >= 0 && at < int(digits.size()) ? digits[size_t(at)] : '0';
  }
};

int shownDecimals(int asked) { return asked >= 0 && asked <= 8 ? asked : 3; }

bool needsSeparators(double value) { return std::abs(value) >= 1000.0; }

std::optional<std::tm> localTime(TimeValue time) {
  constexpr TimeValue kEndOf3000 = 32535215999;
  if (time < 0 || time > kEndOf3000) return std::nullopt;
  const std::time_t seconds = time;
  std::tm fields{};
#ifdef Q_OS_WIN
  if (localtime_s(&fields, &seconds) != 0) return std::nullopt;
#else
  if (!localtime_r(&seconds, &fields)) return std::nullopt;
#endif
  if (fields.tm_year + 1900 <= 1980) return std::nullopt;
  return fields;
}

// Writes the fields that the pattern names (Y M D h m s), each as often as its letter stands there.
QString formatLocal(TimeValue time, QLatin1String pattern) {
  const auto fields = localTime(time);
  if (!fields) return {};
  QString text = pattern;
  const auto put = [&](char letter, int value) {
    for (qsizetype at = text.lastIndexOf(QLatin1Char(letter)); at >= 0 && text[at] == QLatin1Char(letter);
         --at, value /= 10)
      text[at] = QChar(u'0' + value % 10);
  };
  put('Y', fields->tm_year + 1900);
  put('M', fields->tm_mon + 1);
  put('D', fields->tm_mday);
  put('h', fields->tm_hour);
  put('m', fields->tm_min);
  put('s', fields->tm_sec);
  return text;
}

TimeValue parseLocal(QStringView text, bool withTime) {
  if (text.size() < (withTime ? 14 : 8)) return 0;
  const auto field = [&](int at, int length, int least, int most) {
    const int value = leadingInt(text.mid(at, length));
    return value >= least && value <= most ? value : -1;
  };
  std::tm fields{};
  fields.tm_year = field(0, 4, 1900, 9999) - 1900;
  fields.tm_mon = field(4, 2, 1, 12) - 1;
  fields.tm_mday = field(6, 2, 1, 31);
  if (withTime) {
    fields.tm_hour = field(8, 2, 0, 23);
    fields.tm_min = field(10, 2, 0, 59);
    fields.tm_sec = field(12, 2, 0, 59);
  }
  if (fields.tm_year < 0 || fields.tm_mon < 0 || fields.tm_mday < 0 || fields.tm_hour < 0 || fields.tm_min < 0 ||
      fields.tm_sec < 0)
    return 0;
  fields.tm_isdst = -1;
  const TimeValue time = std::mktime(&fields);
  constexpr TimeValue kEndOf3000 = 32535215999;
  return time > 0 && time <= kEndOf3000 ? time : 0;
}

}  // namespace

QString fixedText(double value, int decimals) {
  if (!std::isfinite(value))
    return std::isnan(value) ? QStringLiteral("nan") : value < 0 ? QStringLiteral("-inf") : QStringLiteral("inf");
  decimals = std::clamp(decimals, 0, 20);
  Decimal number(value, 17);
  number.round(decimals);
  const int whole = std::max(number.point, 1);
  QString text;
  text.reserve(whole + decimals + 2);
  if (number.negative) text += u'-';
  for (int power = whole - 1; power >= 0; --power) text += QLatin1Char(number.digit(power));
  if (decimals > 0) text += u'.';
  for (int power = -1; power >= -decimals; --power) text += QLatin1Char(number.digit(power));
  return text;
}

QString FormatNumber(double value, int decimals, bool thousands) {
  const QString text = fixedText(value, shownDecimals(decimals));
  return thousands && needsSeparators(value) ? InsertThousandsSeparators(text) : text;
}

QString FormatNumberTrimmed(double value) {
  QString text = fixedText(value, 8);
  if (text.contains(u'.')) {
    while (text.endsWith(u'0')) text.chop(1);
    if (text.endsWith(u'.')) text.chop(1);
  }
  if (text == u"-0") return QStringLiteral("0");
  return needsSeparators(value) ? InsertThousandsSeparators(text) : text;
}

QString InsertThousandsSeparators(const QString& number) {
  const bool negative = number.contains(u'-');
  const qsizetype point = number.indexOf(u'.');
  QString whole = point < 0 ? number : number.left(point);
  while (!whole.isEmpty() && whole.front().isSpace()) whole.remove(0, 1);
  if (negative) whole.remove(u'-');
  for (qsizetype at = whole.size() - 3; at > 0; at -= 3) whole.insert(at, u',');
  if (negative) whole.prepend(u'-');
  return point < 0 ? whole : whole + number.mid(point);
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
  if (number.digits.empty()) return 0.0;
  const std::string text = "0." + number.digits + "e" + std::to_string(number.point);
  const double cut = leadingDouble(QByteArrayView(text));
  return number.negative ? -cut : cut;
}

qint64 PriceToScaledInt(double price) { return leadingInt64(fixedText(price * 10000.0, 6)); }

TimeValue ParseDateTime(QStringView text) { return parseLocal(text, true); }
TimeValue ParseDate(QStringView text) { return parseLocal(text, false); }

QString FormatDateTime(TimeValue time) { return formatLocal(time, QLatin1String("YYYY/MM/DD hh:mm:ss")); }
QString FormatDate(TimeValue time) { return formatLocal(time, QLatin1String("YYYY/MM/DD")); }
QString FormatTime(TimeValue time) { return formatLocal(time, QLatin1String("hh:mm:ss")); }
QString FormatTimeCompact(TimeValue time) { return formatLocal(time, QLatin1String("hhmmss")); }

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
