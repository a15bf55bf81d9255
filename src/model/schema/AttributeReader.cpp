#include "model/schema/AttributeReader.h"

#include <QByteArray>

#include <cstring>
#include <string_view>

#include "core/Format.h"

namespace {

constexpr size_t kKnownTexts = 1024;
constexpr size_t kLongestKnown = 80;

bool isDigit(char c) { return c >= '0' && c <= '9'; }
int twoDigits(const char* at) { return (at[0] - '0') * 10 + (at[1] - '0'); }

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

QString AttributeReader::encodedText(const char* utf8) const {
  const auto length = std::strspn(utf8, "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/");
  return QString::fromUtf8(QByteArray::fromBase64(QByteArray::fromRawData(utf8, qsizetype(length))));
}

const AttributeReader::Day& AttributeReader::day(const char* digits) {
  for (const Day& day : days_)
    if (std::memcmp(day.digits.data(), digits, day.digits.size()) == 0) return day;
  Day& day = days_[nextDay_++ % days_.size()];
  std::memcpy(day.digits.data(), digits, day.digits.size());
  const QString text = QString::fromLatin1(digits, 8);
  day.midnight = ParseDate(text);
  day.hasAllHours = day.midnight && ParseDateTime(text + QLatin1String("235959")) == day.midnight + 24 * 60 * 60 - 1;
  return day;
}

qint64 AttributeReader::dateTime(const char* utf8) {
  if (!*utf8) return 0;
  // Asking the system's calendar for every single time would take longer than all the rest.
  if (std::all_of(utf8, utf8 + strnlen(utf8, 14), isDigit) && strnlen(utf8, 14) == 14) {
    const int hour = twoDigits(utf8 + 8), minute = twoDigits(utf8 + 10), second = twoDigits(utf8 + 12);
    const Day& known = day(utf8);
    if (known.hasAllHours && hour < 24 && minute < 60 && second < 60)
      return known.midnight + (hour * 60 + minute) * 60 + second;
  }
  return ParseDateTime(QString::fromUtf8(utf8));
}

qint64 AttributeReader::date(const char* utf8) {
  if (strnlen(utf8, 8) == 8 && std::all_of(utf8, utf8 + 8, isDigit)) return day(utf8).midnight;
  return ParseDate(QString::fromUtf8(utf8));
}
