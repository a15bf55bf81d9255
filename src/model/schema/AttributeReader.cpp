#include "model/schema/AttributeReader.h"

#include <QByteArray>

#include <charconv>
#include <cstring>
#include <string_view>

#include "core/Crypto.h"
#include "core/Format.h"
#include "core/Numbers.h"
#include "model/LogOnce.h"

namespace {

constexpr size_t kKnownTexts = 1024;
constexpr size_t kLongestKnown = 80;

bool isDigit(char c) { return c >= '0' && c <= '9'; }
int twoDigits(const char* at) { return (at[0] - '0') * 10 + (at[1] - '0'); }

void logUnreadable(const char* name, const char* kind, const char* utf8) {
  logOnce(QStringLiteral("The server's %1 is no %2").arg(QLatin1String(name), QLatin1String(kind)),
          QString::fromUtf8(utf8));
}

template <class Number>
Number number(const char* name, const char* utf8, Number (*leading)(QByteArrayView)) {
  if (!*utf8) return 0;
  // The fast way for plain numbers, which nearly all are. The check for a digit excludes "inf" and "nan".
  Number value = 0;
  if (isDigit(utf8[*utf8 == '-'])) {
    const auto [end, error] = std::from_chars(utf8, utf8 + std::strlen(utf8), value);
    if (error == std::errc() && !*end) return value;
  }
  logUnreadable(name, "plain number", utf8);
  return leading(utf8);
}

// Logs a date that can't be read. Zeros stand for "no time", and are not logged.
qint64 checked(qint64 time, const char* name, const char* utf8) {
  if (!time && utf8[std::strspn(utf8, "0")]) logUnreadable(name, "date", utf8);
  return time;
}

}  // namespace

struct AttributeReader::KnownText {
  std::string_view utf8;
  QString text;
};

AttributeReader::AttributeReader(Rows rows) : known_(rows == Many ? new KnownText[kKnownTexts] : nullptr) {}
AttributeReader::~AttributeReader() = default;

QString AttributeReader::text(const char* utf8) {
  if (!*utf8) return {};
  const std::string_view source(utf8);
  if (!known_ || source.size() > kLongestKnown) return QString::fromUtf8(utf8, qsizetype(source.size()));
  KnownText& known = known_[std::hash<std::string_view>{}(source) % kKnownTexts];
  if (known.utf8 != source) known = {source, QString::fromUtf8(utf8, qsizetype(source.size()))};
  return known.text;
}

int AttributeReader::integer(const char* name, const char* utf8) { return number<int>(name, utf8, leadingInt); }

qint64 AttributeReader::longInteger(const char* name, const char* utf8) {
  return number<qint64>(name, utf8, leadingInt64);
}

double AttributeReader::real(const char* name, const char* utf8) { return number<double>(name, utf8, leadingDouble); }

QString AttributeReader::encodedText(const char* utf8) { return QString::fromUtf8(Base64Decode(QByteArrayView(utf8))); }

void AttributeReader::logMissingKey(const char* name) {
  logOnce(QStringLiteral("A row of the server lacks its %1").arg(QLatin1String(name)));
}

const AttributeReader::Day& AttributeReader::day(const char* digits) {
  for (const Day& day : days_)
    if (std::memcmp(day.digits.data(), digits, day.digits.size()) == 0) return day;
  Day& day = days_[nextDay_++ % days_.size()];
  std::memcpy(day.digits.data(), digits, day.digits.size());
  day.midnight = ParseDate(QByteArrayView(digits, 8));
  return day;
}

qint64 AttributeReader::dateTime(const char* name, const char* utf8) {
  if (!*utf8) return 0;
  // The day comes from a cache: the times of a list fall on few days.
  if (std::all_of(utf8, utf8 + strnlen(utf8, 14), isDigit) && strnlen(utf8, 14) == 14) {
    const int hour = twoDigits(utf8 + 8), minute = twoDigits(utf8 + 10), second = twoDigits(utf8 + 12);
    const Day& known = day(utf8);
    if (known.midnight && hour < 24 && minute < 60 && second < 60)
      return known.midnight + (hour * 60 + minute) * 60 + second;
  }
  return checked(ParseDateTime(QByteArrayView(utf8)), name, utf8);
}

qint64 AttributeReader::date(const char* name, const char* utf8) {
  const bool isPlain = strnlen(utf8, 8) == 8 && std::all_of(utf8, utf8 + 8, isDigit);
  return checked(isPlain ? day(utf8).midnight : ParseDate(QByteArrayView(utf8)), name, utf8);
}
