// A few records in the order of their arrival, one for each key. Otherwise like RecordMap.
//
//   RecordList<COrdersFill, &COrdersFill::SeqNo> Fills;
#pragma once

#include <list>
#include <memory>
#include <vector>

#include "model/schema/Record.h"
#include "model/schema/RecordKey.h"

template <class T, auto... keyMembers>
class RecordList {
 public:
  RecordList() = default;
  // Records are not copied: a copy of the object that owns them starts with none.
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
      records_.splice(records_.end(), records_, at);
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
  using Records = std::list<std::unique_ptr<T>>;
  using Position = typename Records::const_iterator;

 public:
  LinkedIterator<const T, Position> begin() const { return {records_.begin(), records_.end()}; }
  LinkedIterator<const T, Position> end() const { return {records_.end(), records_.end()}; }
  LinkedIterator<T, Position> begin() { return {records_.begin(), records_.end()}; }
  LinkedIterator<T, Position> end() { return {records_.end(), records_.end()}; }

 private:
  static auto keyOf(const T& record) { return makeRecordKey(record.*keyMembers...); }
  using Key = decltype(keyOf(std::declval<const T&>()));

  Position place(const Key& key) const {
    return std::find_if(records_.begin(), records_.end(), [&](const auto& held) { return keyOf(*held) == key; });
  }
  T& link(T& record) {
    record.linked_ = true;
    record.Resolve();
    return record;
  }

  Records records_;
};
