#include "model/schema/RecordKey.h"

int compareJoined(std::span<const QStringView> a, std::span<const QStringView> b) {
  // Compares run by run: a run of characters ends where a part of `a` or a part of `b` ends.
  size_t i = 0, j = 0;
  qsizetype atA = 0, atB = 0;
  while (i < a.size() && j < b.size()) {
    const qsizetype run = std::min(a[i].size() - atA, b[j].size() - atB);
    if (const int order = a[i].mid(atA, run).compare(b[j].mid(atB, run))) return order;
    if ((atA += run) == a[i].size()) ++i, atA = 0;
    if ((atB += run) == b[j].size()) ++j, atB = 0;
  }
  const auto hasMore = [](std::span<const QStringView> parts, size_t from) {
    return std::any_of(parts.begin() + from, parts.end(), [](QStringView part) { return !part.isEmpty(); });
  };
  if (i < a.size() && hasMore(a, i)) return 1;
  if (j < b.size() && hasMore(b, j)) return -1;
  // The same text: let the parts' lengths decide.
  for (size_t part = 0; part < a.size(); ++part)
    if (a[part].size() != b[part].size()) return a[part].size() < b[part].size() ? -1 : 1;
  return 0;
}
