#include "controls/grid/HeldRows.h"

#include <unordered_set>

#include "platform/UsersTurn.h"

void HeldRows::holdIfWanted(void* record) {
  if (platform::isUserActing() || goesAtOnce_.erase(record) || !model_.isLinked(record)) return;
  if (model_.keepsOrder() || choice_.isSelectedByUser(record)) held_.push_back(record);
}

void HeldRows::addTo(std::vector<void*>& records) {
  held_.clear();
  const std::unordered_set<const void*> listed(records.begin(), records.end());
  for (void* record : model_.records())
    if (!listed.contains(record)) holdIfWanted(record);
  records.insert(records.end(), held_.begin(), held_.end());
}

void HeldRows::update(const std::vector<void*>& changed, const GridModel::Belongs& belongs) {
  for (void* record : changed) {
    std::erase(held_, record);
    if (model_.rowOf(record) >= 0 && !belongs(record)) holdIfWanted(record);
  }
}

std::vector<void*> HeldRows::release() {
  const auto leaving =
      std::ranges::partition(held_, [this](const void* record) { return choice_.isSelectedByUser(record); });
  const std::vector<void*> released(leaving.begin(), leaving.end());
  held_.erase(leaving.begin(), leaving.end());
  return released;
}
