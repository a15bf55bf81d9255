// The records of a storage, found by their key and listed in its order.
//
//   RecordMap<CSymbol, &CSymbol::Symbol, &CSymbol::Exchange> symbols;
//   symbols.fill(CSymbol::CreateFromXml(row));
//   if (const CSymbol* symbol = symbols.find(code, exchange)) …
//   for (const CSymbol& symbol : symbols) …
//
// There is one object for each key as long as the program runs. Dropping a record only unlinks it, so references to it
// stay good, and the same key fills the same object again. Lists may be walked while records come and go.
#pragma once

#include <memory>
#include <set>

#include "model/schema/Record.h"
#include "model/schema/RecordKey.h"

template <class T, auto... keyMembers>
class RecordMap {
 public:
  RecordMap() = default;
  RecordMap(const RecordMap&) = delete;
  RecordMap& operator=(const RecordMap&) = delete;

  // Keeps the row as a new record, or refills the one that has its key.
  T& fill(const T& row) {
    if (T* held = heldUnder(keyOf(row))) return refill(*held, row);
    return link(**records_.insert(std::make_shared<T>(row)).first);
  }
  // The same without a copy: a new record is the row itself. `look` gets the record that has the key before it is
  // refilled, even one that was dropped.
  template <class Look = void (*)(const T&)>
  T& fill(const std::shared_ptr<T>& row, Look look = [](const T&) {}) {
    T* held = heldUnder(keyOf(*row));
    if (!held) return link(**records_.insert(records_.end(), row));
    look(*held);
    return refill(*held, *row);
  }

  // By the parts of the key, in the order of the declaration. Null when there is none (any more).
  template <class... Part>
  const T* find(const Part&... parts) const {
    const T* held = heldUnder(makeRecordKey(parts...));
    return held && held->isLinked() ? held : nullptr;
  }
  template <class... Part>
  T* find(const Part&... parts) {
    return const_cast<T*>(std::as_const(*this).find(parts...));
  }

  void unlink(T& record) {
    if (record.linked_) --count_;
    record.linked_ = false;
  }
  void clear() {
    for (const auto& record : records_) record->linked_ = false;
    count_ = 0;
  }

  size_t size() const { return count_; }
  bool empty() const { return count_ == 0; }

 private:
  static auto keyOf(const T& record) { return makeRecordKey(record.*keyMembers...); }
  using Key = decltype(keyOf(std::declval<const T&>()));

  struct ByKey {
    using is_transparent = void;
    using Held = std::shared_ptr<T>;
    bool operator()(const Held& a, const Held& b) const { return keyOf(*a) < keyOf(*b); }
    bool operator()(const Held& a, const Key& b) const { return keyOf(*a) < b; }
    bool operator()(const Key& a, const Held& b) const { return a < keyOf(*b); }
  };
  using Records = std::set<std::shared_ptr<T>, ByKey>;
  using Position = typename Records::const_iterator;

 public:
  LinkedIterator<const T, Position> begin() const { return {records_.begin(), records_.end()}; }
  LinkedIterator<const T, Position> end() const { return {records_.end(), records_.end()}; }
  LinkedIterator<T, Position> begin() { return {records_.begin(), records_.end()}; }
  LinkedIterator<T, Position> end() { return {records_.end(), records_.end()}; }

 private:
  T* heldUnder(const Key& key) const {
    const auto at = records_.find(key);
    return at == records_.end() ? nullptr : at->get();
  }
  T& refill(T& held, const T& row) {
    if (held.isLinked())
      held.Refill(row);
    else
      held = row;
    return link(held);
  }
  T& link(T& record) {
    if (!record.linked_) ++count_;
    record.linked_ = true;
    record.Resolve();
    return record;
  }

  Records records_;
  size_t count_ = 0;
};
