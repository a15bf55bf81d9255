// The records that keep their row in a list though they have no place there any more, such as an order that has ended:
// - all of them, while the user's hand is at work in the list's window, so that no row moves under it;
// - those that the user has selected, until they select something else or use another window.
#pragma once

#include <algorithm>
#include <functional>
#include <set>
#include <vector>

#include "controls/grid/GridModel.h"

class HeldRows {
 public:
  // `isSelectedByUser` holds until the user uses another window.
  HeldRows(const GridModel& model, std::function<bool(const void*)> isSelectedByUser)
      : model_(model), isSelectedByUser_(std::move(isSelectedByUser)) {}

  // The user has hidden the record or taken note of it: its row goes as soon as the server has done so.
  void doNotHold(const void* record) { goesAtOnce_.insert(record); }

  // The list is to show these records instead of its present ones. Adds those that keep their row.
  void addTo(std::vector<void*>& records);
  // These records have changed.
  void update(const std::vector<void*>& changed, const GridModel::Belongs& belongs);
  bool contains(const void* record) const { return std::ranges::find(held_, record) != held_.end(); }
  bool isEmpty() const { return held_.empty(); }
  // The hand has left: returns those that keep their row no longer.
  std::vector<void*> release();
  void clear() { held_.clear(); }

 private:
  void holdIfWanted(void* record);

  const GridModel& model_;
  std::function<bool(const void*)> isSelectedByUser_;
  std::vector<void*> held_;
  std::set<const void*> goesAtOnce_;
};
