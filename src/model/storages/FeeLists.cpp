#include "model/storages/FeeLists.h"

#include <algorithm>

#include "model/records/ReferenceRecords.h"

void FeeLists::remove(const QStringList& codes, const QString& feeId) {
  const auto list = lists_.find(codes);
  if (list == lists_.end()) return;
  auto& fees = list->second;
  const auto fee = std::find_if(fees.begin(), fees.end(), [&](const CFeeID* f) { return f->FeeID == feeId; });
  if (fee != fees.end()) fees.erase(fee);
}

void FeeLists::clear(const QStringList& first) {
  std::erase_if(lists_, [&](const auto& list) { return list.first.mid(0, first.size()) == first; });
}

std::vector<const CFeeID*> FeeLists::find(const QStringList& codes) const {
  const auto list = lists_.find(codes);
  if (list == lists_.end()) return {};
  std::vector<const CFeeID*> fees = list->second;
  std::erase_if(fees, [](const CFeeID* fee) { return !fee->isLinked(); });
  std::stable_sort(fees.begin(), fees.end(), [](const CFeeID* a, const CFeeID* b) { return a->ListSeq < b->ListSeq; });
  return fees;
}
