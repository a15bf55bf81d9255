// A record of the feed or the distributor, read in place. Nothing is read past its end: what a short record lacks is
// 0 or empty.
//
//   offset 0: length, five digits | 5: type, four characters | 9: source | 10: what the type says
#pragma once

#include <QByteArrayView>
#include <QString>
#include <QtEndian>

#include <cstring>

class FeedRecord {
 public:
  static constexpr qsizetype ShortestRecord = 10;

  FeedRecord() = default;
  explicit FeedRecord(QByteArrayView bytes) : bytes_(bytes) {}

  QByteArrayView bytes() const { return bytes_; }
  qsizetype length() const { return bytes_.size(); }

  QByteArrayView type() const { return part(5, 4); }
  bool is(const char (&type)[5]) const {
    return length() >= ShortestRecord && std::memcmp(bytes_.data() + 5, type, 4) == 0;
  }
  char source() const { return character(9); }

  char character(qsizetype offset) const { return offset >= 0 && offset < length() ? bytes_[offset] : '\0'; }

  // Little-endian numbers:  record.number<quint32>(70)
  template <class T>
  T number(qsizetype offset) const {
    if (offset < 0 || offset > length() - qsizetype(sizeof(T))) return 0;
    return qFromLittleEndian<T>(bytes_.data() + offset);
  }

  // At most `size` bytes, fewer where the record ends.
  QByteArrayView part(qsizetype offset, qsizetype size) const;
  // Up to the first zero byte, with which a short text may be filled up.
  QString text(qsizetype offset, qsizetype size) const;

  // The value behind a tag like ":2035B:", up to the end of its line. Empty when the tag is missing.
  QByteArrayView tagged(const char* tag) const;
  QString GetTaggedField(const char* tag) const { return QString::fromUtf8(tagged(tag)); }

 private:
  // Where it stands first; -1 when nowhere.
  qsizetype FindTag(const char* tag) const { return bytes_.indexOf(QByteArrayView(tag)); }

  QByteArrayView bytes_;
};
