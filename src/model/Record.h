// What all records of server data share: whether a storage still holds them.
#pragma once

class Record {
 public:
  Record() = default;
  // A copy is a record of its own: in no storage yet, or still where it was.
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
