// Tells whether rows of a list have moved by themselves while the user reached for one of them. A click or key may then
// have got another row than the user meant:
// - another row has come to that place less than platform::kTimeToReach before; or
// - another row has come under the mouse since the mouse came to rest, however long ago.
#pragma once

#include <QPoint>

#include <chrono>
#include <vector>

class GridModel;
class QTableView;

class MovedRows {
 public:
  MovedRows(const QTableView& list, const GridModel& model) : list_(list), model_(model) {}

  // Call these before and after each change of the rows. When the user has made the change, as by sorting, it counts
  // only for clicks that were pressed before it.
  void beforeChange();
  void afterChange();

  bool hasJustMoved(int row) const;

  // `mouse` is its place on the screen.
  void followMouse(const QPoint& mouse);
  void forgetMouse() { underMouse_ = nullptr; }
  // For a click that has got this record. False when another record was under the mouse as it came to rest.
  bool wasUnderMouse(const QPoint& mouse, const void* record);

 private:
  std::vector<const void*> rowsInSight() const;

  const QTableView& list_;
  const GridModel& model_;
  std::vector<const void*> before_;  // the rows in sight before the last change, or before all of them went
  std::vector<std::chrono::milliseconds> movedAt_;  // for each place in sight: when another row came there
  QPoint restsAt_;                                  // the mouse, on the screen
  const void* underMouse_ = nullptr;                // the row there, when it came to rest
};
