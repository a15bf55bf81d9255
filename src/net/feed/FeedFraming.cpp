#include "net/feed/FeedFraming.h"

#include <QtEndian>

#include "net/records/FeedRecord.h"

namespace {

constexpr qsizetype LengthDigits = 5;
constexpr qsizetype LongestCiphertext = 100'016;  // the longest record in whole blocks

// -1 when they are no digits.
qsizetype decimalLength(QByteArrayView bytes) {
  qsizetype length = 0;
  for (const char c : bytes.first(LengthDigits)) {
    if (c < '0' || c > '9') return -1;
    length = length * 10 + (c - '0');
  }
  return length;
}

}  // namespace

Cut FeedFraming::next(QByteArrayView bytes) const {
  if (kind == Encrypted) {
    if (bytes.size() < 4) return {Cut::Wait};
    const qsizetype length = qFromLittleEndian<quint32>(bytes.data());
    if (length == 0 || length > LongestCiphertext)
      return {Cut::Broken, 0, "an encrypted record with an impossible length"};
    return bytes.size() < length + 4 ? Cut{Cut::Wait} : Cut{Cut::Record, length + 4};
  }
  if (bytes.size() < LengthDigits) return {Cut::Wait};
  const qsizetype length = decimalLength(bytes);
  if (length < FeedRecord::ShortestRecord) return {Cut::Broken, 0, "a record with an impossible length"};
  if (bytes.size() < length) return {Cut::Wait};
  if (kind == EndMarked && bytes[length - 1] != '-') return {Cut::Skip, length, "a record without its end mark"};
  return {Cut::Record, length};
}
