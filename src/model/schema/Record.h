// What all records of server data share: whether a storage still holds them.
#pragma once

class Record {
 public:
  Record() = default;
  // The link is not copied: a new copy is in no storage, and an assigned record stays where it was.
  Record(const Record&) noexcept {}
  Record& operator=(const Record&) noexcept { return *this; }

  // False once its storage has dropped it. The object stays, so that nothing that refers to it dangles, and is used
  // again when the same key comes back. Lists leave out what is not linked, and nothing is sent for it.
  bool isLinked() const { return linked_; }

 private:
  template <class, auto...>
  friend class RecordMap;
  template <class, auto...>
  friend class RecordList;
  bool linked_ = false;
};

// Walks a storage's records and leaves out what it has dropped.
template <class Value, class Position>
class LinkedIterator {
 public:
  LinkedIterator(Position at, Position end) : at_(at), end_(end) { skip(); }
  Value& operator*() const { return **at_; }
  LinkedIterator& operator++() {
    ++at_;
    skip();
    return *this;
  }
  bool operator!=(const LinkedIterator& other) const { return at_ != other.at_; }

 private:
  void skip() {
    while (at_ != end_ && !(*at_)->isLinked()) ++at_;
  }
  Position at_, end_;
};
