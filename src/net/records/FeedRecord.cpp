#include "net/records/FeedRecord.h"

#include <algorithm>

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
