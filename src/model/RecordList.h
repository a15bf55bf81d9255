// A few records in the order of their arrival, one for each key. Otherwise like RecordMap.
//
//   RecordList<COrdersFill, &COrdersFill::SeqNo> Fills;
#pragma once

#include <memory>
#include <vector>

#include "model/RecordKey.h"

template <class T, auto... keyMembers>
class RecordList {
 public:
  RecordList() = default;
  // The records belong to the object that got them: its copies start without.
  RecordList(const RecordList&) noexcept {}
  RecordList& operator=(const RecordList&) noexcept {
    clear();
    return *this;
  }

  // Appends the row, or refills the record that has its key, which keeps its place.
  T& fill(const T& row) {
    const auto at = place(keyOf(row));
    if (at == records_.end()) return link(*records_.emplace_back(std::make_unique<T>(row)));
    T& held = **at;
    if (held.isLinked()) {
      held.Refill(row);
    } else {
      held = row;
      std::rotate(at, at + 1, records_.end());
    }
    return link(held);
  }

  template <class... Part>
  const T* find(const Part&... parts) const {
    const auto at = place(makeRecordKey(parts...));
    return at != records_.end() && (*at)->isLinked() ? at->get() : nullptr;
  }
  template <class... Part>
  T* find(const Part&... parts) {
    return const_cast<T*>(std::as_const(*this).find(parts...));
  }

  void unlink(T& record) { record.linked_ = false; }
  void clear() {
    for (const auto& record : records_) record->linked_ = false;
  }

  // What is linked now.
  std::vector<T*> records() const {
    std::vector<T*> linked;
    for (const auto& record : records_)
      if (record->isLinked()) linked.push_back(record.get());
    return linked;
  }

 private:
  static auto keyOf(const T& record) { return makeRecordKey(record.*keyMembers...); }
  using Key = decltype(keyOf(std::declval<const T&>()));

  auto place(const Key& key) {
    return std::find_if(records_.begin(), records_.end(), [&](const auto& r) { return keyOf(*r) == key; });
  }
  auto place(const Key& key) const {
    return std::find_if(records_.begin(), records_.end(), [&](const auto& r) { return keyOf(*r) == key; });
  }

  T& link(T& record) {
    record.linked_ = true;
    record.Resolve();
    return record;
  }

  std::vector<std::unique_ptr<T>> records_;
};
