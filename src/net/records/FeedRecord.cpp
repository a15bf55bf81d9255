#include "net/records/FeedRecord.h"

#include <algorithm>

char FeedRecord::category() const {
  const QByteArrayView t = type();
  if (t == "2101" || t == "2111" || t == "U112") return 'E';
  if (t == "2114") return 'O';
  if (t == "2118") return 'B';
  return ' ';
}

QByteArrayView FeedRecord::part(qsizetype offset, qsizetype size) const {
  if (offset < 0 || size <= 0 || offset >= length()) return {};
  return bytes_.sliced(offset, std::min(size, length() - offset));
}

QString FeedRecord::text(qsizetype offset, qsizetype size) const {
  const QByteArrayView field = part(offset, size);
  return QString::fromUtf8(QByteArrayView(field.begin(), std::find(field.begin(), field.end(), '\0')));
}

QByteArrayView FeedRecord::tagged(const char* tag) const {
  const qsizetype at = FindTag(tag);
  if (at < 0) return {};
  const QByteArrayView rest = bytes_.sliced(at + QByteArrayView(tag).size());
  const qsizetype end = rest.indexOf('\r');
  return end < 0 ? rest : rest.first(end);
}
