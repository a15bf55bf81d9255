#include "core/Numbers.h"

#include <charconv>
#include <limits>
#include <string>

namespace {

char16_t unit(QChar c) { return c.unicode(); }
char16_t unit(char c) { return uchar(c); }

bool isBlank(char16_t c) { return c == ' ' || (c >= '\t' && c <= '\r'); }
bool isDigit(char16_t c) { return c >= '0' && c <= '9'; }

template <class View>
qint64 readInteger(View text, qint64 least, qint64 most) {
  qsizetype at = 0;
  const auto here = [&] { return at < text.size() ? unit(text[at]) : char16_t(0); };
  while (isBlank(here())) ++at;
  const bool negative = here() == '-';
  if (negative || here() == '+') ++at;
  // Counted downwards, since the least value has no positive twin.
  qint64 value = 0;
  for (; isDigit(here()); ++at) {
    const int digit = here() - '0';
    if (value < (std::numeric_limits<qint64>::min() + digit) / 10) return negative ? least : most;
    value = value * 10 - digit;
  }
  if (negative) return std::max(value, least);
  return value < -most ? most : -value;
}

template <class View>
double readDouble(View text) {
  qsizetype at = 0;
  const auto here = [&] { return at < text.size() ? unit(text[at]) : char16_t(0); };
  while (isBlank(here())) ++at;
  const bool negative = here() == '-';
  if (negative || here() == '+') ++at;

  // Only what belongs to the number is handed to the converter, which would also take "inf" and "nan".
  std::string number;
  const auto takeDigits = [&] {
    const auto before = number.size();
    for (; isDigit(here()); ++at) number += char(here());
    return number.size() != before;
  };
  bool any = takeDigits();
  if (here() == '.') {
    ++at;
    number += '.';
    any |= takeDigits();
  }
  if (!any) return 0.0;
  if (here() == 'e' || here() == 'E') {
    const auto end = number.size();
    number += 'e';
    ++at;
    if (here() == '-' || here() == '+') {
      if (here() == '-') number += '-';
      ++at;
    }
    if (!takeDigits()) number.resize(end);
  }

  double value = 0.0;  // stays 0 when the number is too big or too small for a double
  std::from_chars(number.data(), number.data() + number.size(), value);
  return negative ? -value : value;
}

constexpr qint64 kIntMin = std::numeric_limits<int>::min(), kIntMax = std::numeric_limits<int>::max();
constexpr qint64 kInt64Min = std::numeric_limits<qint64>::min(), kInt64Max = std::numeric_limits<qint64>::max();

}  // namespace

int leadingInt(QStringView text) { return int(readInteger(text, kIntMin, kIntMax)); }
int leadingInt(QByteArrayView text) { return int(readInteger(text, kIntMin, kIntMax)); }
qint64 leadingInt64(QStringView text) { return readInteger(text, kInt64Min, kInt64Max); }
qint64 leadingInt64(QByteArrayView text) { return readInteger(text, kInt64Min, kInt64Max); }
double leadingDouble(QStringView text) { return readDouble(text); }
double leadingDouble(QByteArrayView text) { return readDouble(text); }
