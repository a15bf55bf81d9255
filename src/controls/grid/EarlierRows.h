// Which rows stood in sight during the last moments. Whoever clicks on a row, or goes to the next, right after the rows
// have moved by themselves may get another one than they have seen there.
#pragma once

#include <chrono>
#include <deque>
#include <vector>

class EarlierRows {
 public:
  using Rows = std::vector<const void*>;  // records, from the top of the view to its end
  using Time = std::chrono::milliseconds;
  static constexpr Time kNever{Time::min() / 2};

  void moved(Rows before, Time now);
  void forget() { earlier_.clear(); }

  // When another row than this has stood there last.
  Time otherAt(int place, const void* record) const;
  // When the first one below or above these was another than this.
  Time otherNextTo(const Rows& from, bool below, const void* record) const;

 private:
  struct Earlier {
    Rows rows;
    Time until;
  };
  std::deque<Earlier> earlier_;  // the latest last
};
