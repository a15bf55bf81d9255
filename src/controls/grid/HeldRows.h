// The records that keep their row in a list though they have no place there any more, such as an order that has ended:
// - all of them, while the user's hand is at work in the list's window, so that no row moves under it;
// - those that the user has selected, until they select something else or use another window.
#pragma once

#include <algorithm>
#include <set>
#include <vector>

#include "controls/grid/GridModel.h"
#include "controls/grid/RowChoice.h"

class HeldRows {
 public:
  HeldRows(const GridModel& model, const RowChoice& choice) : model_(model), choice_(choice) {}

  // The user has hidden the record or taken note of it: its row goes as soon as the server has done so.
  void doNotHold(const void* record) { goesAtOnce_.insert(record); }

  // For a list that gets these records instead of its present ones: adds the present ones that keep their row.
  void addTo(std::vector<void*>& records);
  // After a change of these records: finds out again which of them keep their row though they don't belong.
  void update(const std::vector<void*>& changed, const GridModel::Belongs& belongs);
  bool contains(const void* record) const { return std::ranges::find(held_, record) != held_.end(); }
  bool isEmpty() const { return held_.empty(); }
  // When the hand has left the list: returns the records that keep their row no longer.
  std::vector<void*> release();
  void clear() { held_.clear(); }

 private:
  void holdIfWanted(void* record);

  const GridModel& model_;
  const RowChoice& choice_;
  std::vector<void*> held_;
  std::set<const void*> goesAtOnce_;
};
