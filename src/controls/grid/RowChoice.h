// Knows whether the selected row of a list is the one that the user means. It may be another one when
// - another row had come to that place less than platform::kTimeToReach before the click or key;
// - another row had come under the mouse since the mouse came to rest, however long ago; or
// - the user's last click in the list was lost.
// Whatever acts on the selected row asks the user first unless isCertain(), and calls trust() when they say yes.
#pragma once

#include <QPoint>

#include <chrono>
#include <vector>

class GridModel;
class QTableView;

class RowChoice {
 public:
  RowChoice(const QTableView& list, const GridModel& model) : list_(list), model_(model) {}

  bool isCertain() const { return isCertain_; }
  void trust() { isCertain_ = true; }
  bool isByUser() const { return isByUser_; }  // false when the list has selected the row by itself
  // True for a record that the user has selected, until they use another window.
  bool isSelectedByUser(const void* record) const;

  // The list tells what the user does. `mouse`: on the screen. `adds`: the rows that were selected before stay so.
  void click(const QPoint& mouse, int row, bool adds);
  void loseClick() { isCertain_ = false; }
  // The user has reached this row, or none by a click below all rows: whatever is selected next by itself is in doubt.
  // `isOther`: they may have aimed at another one.
  void reach(int row, bool adds, bool isOther) {
    isCertain_ = row >= 0 && !isOther && !hasJustMoved(row) && (isCertain_ || !adds);
  }
  void setByUser(bool isByUser) { isByUser_ = isByUser; }
  void followMouse(const QPoint& mouse);
  void forgetMouse() { underMouse_ = nullptr; }

  // The list also calls these before and after each change of its rows. When the user has made the change, as by
  // sorting, it counts only for clicks that were pressed before it.
  void beforeChange();
  void afterChange();
  bool hasJustMoved(int row) const;

 private:
  std::vector<const void*> rowsInSight() const;

  const QTableView& list_;
  const GridModel& model_;
  bool isCertain_ = true, isByUser_ = false;
  std::vector<const void*> before_;  // the rows in sight before the last change, or before all of them went
  std::vector<std::chrono::milliseconds> movedAt_;  // for each place in sight: when another row came there
  QPoint restsAt_;                                  // the mouse, on the screen
  const void* underMouse_ = nullptr;                // the row there, when it came to rest
};
