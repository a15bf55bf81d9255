// Turns the texts of attributes into values. One reader serves one reply: it remembers what it has read, so that codes
// which stand in thousands of rows are kept in memory once, and the same day is worked out once.
#pragma once

#include <QString>

#include <array>
#include <memory>
#include <vector>

class AttributeReader {
 public:
  enum Rows { One, Many };  // remembering pays for lists only
  explicit AttributeReader(Rows rows = One);
  ~AttributeReader();

  // `utf8` ends with a zero and outlives the reader.
  QString text(const char* utf8);
  // These read as much of the text as makes sense, or else 0. A rest is logged once for each attribute `name`.
  static int integer(const char* name, const char* utf8);
  static qint64 longInteger(const char* name, const char* utf8);
  static double real(const char* name, const char* utf8);
  qint64 dateTime(const char* name, const char* utf8);  // YYYYMMDDhhmmss, local time
  qint64 date(const char* name, const char* utf8);      // YYYYMMDD
  static QString encodedText(const char* utf8);         // Base64 of UTF-8, up to the first character that is none

  static void logMissingKey(const char* name);

  // For each place in a row, the index of its attribute in the record's table: the next row mostly has the same order.
  std::vector<quint16> order;

 private:
  struct Day {
    std::array<char, 8> digits{};
    qint64 midnight = 0;
  };
  const Day& day(const char* digits);

  struct KnownText;
  std::unique_ptr<KnownText[]> known_;
  std::array<Day, 8> days_;
  int nextDay_ = 0;
};
