// Market records by one description of their fields. The program reads by it and the practice market writes by it, so
// the two can't disagree.
//
//   struct Turnover {
//     static constexpr char Type[] = "2414";
//     QString market;
//     qint64 turnover = 0;
//     static void fields(auto& at, auto& r) {
//       at(55, 8, r.market);
//       at(63, r.turnover);
//     }
//   };
//   if (const auto turnover = readRecord<Turnover>(record)) show(turnover->market, turnover->turnover);
//   socket.write(writeRecord(turnover, 'A'));
//
// Offsets count from the record's first byte; numbers are little-endian. Tagged fields are found by their tag.
#pragma once

#include <optional>
#include <vector>

#include "net/records/FeedRecord.h"

class RecordReader {
 public:
  explicit RecordReader(FeedRecord record) : record_(record) {}

  // False when the record ended before one of its fields did.
  bool isWhole() const { return isWhole_; }
  bool reaches(qsizetype end) const { return base_ + end <= record_.length(); }

  template <class T>
  void operator()(qsizetype offset, T& number) {
    need(offset + qsizetype(sizeof(T)));
    number = record_.number<T>(base_ + offset);
  }
  void operator()(qsizetype offset, qsizetype size, QString& text) {
    need(offset + size);
    text = record_.text(base_ + offset, size).trimmed();
  }
  void operator()(qsizetype offset, qsizetype size, QByteArray& bytes) {
    need(offset + size);
    bytes = record_.part(base_ + offset, size).toByteArray();
  }

  void operator()(const char* tag, QString& text) { text = record_.GetTaggedField(tag); }
  void operator()(const char* tag, double& number);
  void operator()(const char* tag, bool& yes) { yes = record_.tagged(tag) == "Y"; }
  // Names in Chinese travel as Base64 of UTF-16.
  void name(const char* tag, QString& text);

  // As many items as the number at `countAt` says. Returns where the next field begins.
  template <class Item>
  qsizetype list(qsizetype countAt, qsizetype begin, std::vector<Item>& items) {
    const qsizetype count = record_.number<quint16>(countAt);
    const qsizetype end = begin + count * Item::Size;
    if (count > 0) need(end);
    items.resize(isWhole_ ? size_t(count) : 0);
    for (size_t i = 0; i < items.size(); ++i) part(begin + qsizetype(i) * Item::Size, items[i]);
    return end;
  }
  // The fields of something within the record, which counts its own offsets from 0.
  template <class Part>
  void part(qsizetype begin, Part& fields) {
    base_ += begin;
    Part::fields(*this, fields);
    base_ -= begin;
  }

 private:
  void need(qsizetype end) { isWhole_ = isWhole_ && reaches(end); }

  FeedRecord record_;
  qsizetype base_ = 0;
  bool isWhole_ = true;
};

class RecordWriter {
 public:
  RecordWriter(const char* type, char source);

  bool reaches(qsizetype) const { return true; }

  template <class T>
  void operator()(qsizetype offset, const T& number) {
    qToLittleEndian(number, room(offset, sizeof(T)));
  }
  void operator()(qsizetype offset, qsizetype size, const QString& text);
  void operator()(qsizetype offset, qsizetype size, const QByteArray& bytes);

  void operator()(const char* tag, const QString& text) { bytes_ += tag + text.toUtf8() + '\r'; }
  void operator()(const char* tag, double number);
  void operator()(const char* tag, bool yes) { (*this)(tag, yes ? QStringLiteral("Y") : QStringLiteral("N")); }
  void name(const char* tag, const QString& text);

  template <class Item>
  qsizetype list(qsizetype countAt, qsizetype begin, const std::vector<Item>& items) {
    (*this)(countAt, quint16(items.size()));
    for (size_t i = 0; i < items.size(); ++i) part(begin + qsizetype(i) * Item::Size, items[i]);
    return begin + qsizetype(items.size()) * Item::Size;
  }
  template <class Part>
  void part(qsizetype begin, const Part& fields) {
    base_ += begin;
    Part::fields(*this, fields);
    base_ -= begin;
  }

  // With its length in front and, as the distributor's readers want it, '-' at its end.
  QByteArray finish();

 private:
  char* room(qsizetype offset, qsizetype size);

  QByteArray bytes_;
  qsizetype base_ = 0;
};

// Writes a line to the log, at most once a second: a server that sends one such record sends thousands.
void reportShortRecord(FeedRecord record);

// Empty when the record is of another type, or ends before its last field.
template <class Record>
std::optional<Record> readRecord(FeedRecord view) {
  if (!view.is(Record::Type)) return std::nullopt;
  Record record{};
  RecordReader reader(view);
  Record::fields(reader, record);
  if (reader.isWhole()) return record;
  reportShortRecord(view);
  return std::nullopt;
}

// `source` as GetFeedSourceCode gives it.
template <class Record>
QByteArray writeRecord(const Record& record, char source) {
  RecordWriter writer(Record::Type, source);
  Record::fields(writer, record);
  return writer.finish();
}
