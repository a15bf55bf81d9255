#include "controls/grid/RowChoice.h"

#include <QApplication>
#include <QTableView>

#include "controls/grid/GridModel.h"
#include "platform/Clock.h"
#include "platform/UsersTurn.h"
#include "platform/windows/Application.h"
#include "platform/windows/Hand.h"

bool RowChoice::isSelectedByUser(const void* record) const {
  return isByUser_ && list_.selectionModel()->isRowSelected(model_.rowOf(record)) &&
         platform::Application::hand().wasLastAt(list_);
}

void RowChoice::click(const QPoint& mouse, int row, bool adds) {
  isByUser_ = true;  // also a row that the list had selected
  followMouse(mouse);
  const void* record = model_.record(row);
  reach(row, adds, std::exchange(underMouse_, record) != record);
}

std::vector<const void*> RowChoice::rowsInSight() const {
  std::vector<const void*> rows;
  const int last = list_.rowAt(list_.viewport()->height() - 1);
  for (int row = std::max(0, list_.rowAt(0)); row < (last < 0 ? model_.rowCount() : last + 1); ++row)
    rows.push_back(model_.record(row));
  return rows;
}

// After a new connection, all rows go and come again by themselves. They are compared with those that went.
void RowChoice::beforeChange() {
  if (platform::isUserActing() || model_.rowCount() > 0) before_ = rowsInSight();
}

void RowChoice::afterChange() {
  const std::vector<const void*> now = rowsInSight();
  if (now.empty()) return;
  const bool isTheirs = platform::isUserActing();
  if (isTheirs) {
    // The user has sorted the list or chosen another tab: they look at the rows anew, so the one under the mouse now is
    // the one that they mean. Not when the list was or is empty, as after "Re-connect" in another window; and not when
    // a click in the list has applied a filter by leaving its field: that click is for the row that was there.
    const bool isClicked = QGuiApplication::mouseButtons() && list_.viewport()->underMouse();
    if (!before_.empty() && !isClicked) forgetMouse();
  }
  // The user expects a change of their own. But a click that was pressed before it is for the row that stood there.
  const auto since = platform::steadyNow() - (isTheirs ? platform::kTimeToReach : std::chrono::milliseconds());
  movedAt_.resize(std::max(movedAt_.size(), before_.size()), -platform::kTimeToReach);
  for (size_t place = 0; place < before_.size(); ++place)
    if (place >= now.size() || now[place] != before_[place]) movedAt_[place] = std::max(movedAt_[place], since);
}

bool RowChoice::hasJustMoved(int row) const {
  const auto place = size_t(row - std::max(0, list_.rowAt(0)));
  return place < movedAt_.size() && platform::pressedAt() - movedAt_[place] < platform::kTimeToReach;
}

// A hand that grips a resting mouse moves it a little: less than a drag, and within the row.
void RowChoice::followMouse(const QPoint& mouse) {
  const auto rowAt = [this](const QPoint& place) { return list_.rowAt(list_.viewport()->mapFromGlobal(place).y()); };
  const bool rests =
      rowAt(mouse) == rowAt(restsAt_) && (mouse - restsAt_).manhattanLength() < QApplication::startDragDistance();
  if (underMouse_ && rests) return;
  restsAt_ = mouse;
  underMouse_ = model_.record(rowAt(mouse));
}
