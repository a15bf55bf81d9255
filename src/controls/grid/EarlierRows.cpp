#include "controls/grid/EarlierRows.h"

#include <algorithm>
#include <ranges>

namespace {

constexpr size_t kMost = 32;  // rows move thirty times a second at most

}  // namespace

void EarlierRows::moved(Rows before, Time now) {
  earlier_.push_back({std::move(before), now});
  if (earlier_.size() > kMost) earlier_.pop_front();
}

EarlierRows::Time EarlierRows::otherAt(int place, const void* record) const {
  for (const auto& [rows, until] : earlier_ | std::views::reverse)
    if (place >= 0 && size_t(place) < rows.size() && rows[size_t(place)] != record) return until;
  return kNever;
}

EarlierRows::Time EarlierRows::otherNextTo(const Rows& from, bool below, const void* record) const {
  const auto isOneOfThem = [&](const void* row) { return std::ranges::find(from, row) != from.end(); };
  const auto isOther = [&](auto&& rows) {
    const auto next = std::find_if_not(std::ranges::find_if(rows, isOneOfThem), std::ranges::end(rows), isOneOfThem);
    return next != std::ranges::end(rows) && *next != record;
  };
  for (const auto& [rows, until] : earlier_ | std::views::reverse)
    if (below ? isOther(rows) : isOther(rows | std::views::reverse)) return until;
  return kNever;
}
