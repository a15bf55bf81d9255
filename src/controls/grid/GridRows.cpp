// What the user has selected, and where they see each row, over all changes of the records.
#include <QHeaderView>
#include <QScrollBar>

#include <unordered_set>

#include "controls/grid/GridView.h"
#include "platform/Clock.h"
#include "platform/UsersTurn.h"
#include "platform/windows/Application.h"
#include "platform/windows/Hand.h"

void GridView::chooseAgain(const std::vector<const void*>& records, const void* current, int column) {
  std::vector<int> rows;
  for (const void* record : records)
    if (const int row = model_->rowOf(record); row >= 0) rows.push_back(row);
  std::sort(rows.begin(), rows.end());
  QItemSelection again;
  for (size_t i = 0; i < rows.size();) {
    size_t end = i + 1;
    while (end < rows.size() && rows[end] == rows[end - 1] + 1) ++end;
    again.select(model_->index(rows[i], 0), model_->index(rows[end - 1], model_->columnCount() - 1));
    i = end;
  }
  const int row = model_->rowOf(current) < 0 && !rows.empty() ? rows.front() : model_->rowOf(current);
  if (row >= 0) selectionModel()->setCurrentIndex(model_->index(row, column), QItemSelectionModel::NoUpdate);
  selectionModel()->select(again, QItemSelectionModel::ClearAndSelect);
}

// The selected records, the current one and the place in the list, over a change of the rows.
void GridView::keepingPlace(const std::function<void()>& change) {
  const bool isByUser = platform::isUserActing(), wasEmpty = isEmpty();
  const std::vector<int> chosenRows = selectedRows();
  std::vector<const void*> chosen;
  for (const int row : chosenRows) chosen.push_back(model_->record(row));
  const void* current = model_->record(currentIndex().row());
  const int column = currentColumn();
  const int top = verticalScrollBar()->value();
  const void* first = top > 0 ? model_->record(top) : nullptr;
  const int left = horizontalScrollBar()->value();
  const int y = rowViewportPosition(currentIndex().row());
  const bool wasInSight = current && y >= 0 && y < viewport()->height();
  if (isByUser || !wasEmpty) rowsSeen_ = rowsInSight();

  refilling_ = true;
  change();
  chooseAgain(chosen, current, column);
  if (!chosenRows.empty() && selectedRows().empty()) gap_ = chosenRows.front();
  updateGeometries();
  const int row = first ? model_->rowOf(first) : -1;
  // After a new connection, when all have gone and come again, they stand under the hand as before.
  if (isByUser) topBefore_ = 0;
  // Who sorts the list, or turns to another tab, looks again. An Enter at "Re-connect" empties it, and is no look.
  if (isByUser && !wasEmpty && !isEmpty()) aim_.record = nullptr;
  if (isEmpty()) topBefore_ = std::max(topBefore_, top);
  const int back = isEmpty() || verticalScrollBar()->maximum() < topBefore_ ? 0 : std::exchange(topBefore_, 0);
  verticalScrollBar()->setValue(row >= 0 ? row : std::max(top, back));
  // Keys act on it. Where it stands as before, half hidden or not, the rows stay under the user's hand.
  const bool isMoved = rowViewportPosition(currentIndex().row()) != y;
  if (wasInSight && isChosenByUser_ && isMoved) scrollTo(currentIndex());
  horizontalScrollBar()->setValue(left);
  const bool hasExpectedCome = model_->rowOf(expected_) >= 0;
  if (hasExpectedCome) expected_ = nullptr;  // what moves later surprises again
  if (!isByUser && !hasExpectedCome) noteMovedRows();
  pointAgain();
  refilling_ = false;
  emit selectionMoved();
}

std::vector<const void*> GridView::rowsInSight() const {
  std::vector<const void*> rows;
  const int last = rowAt(viewport()->height() - 1);
  for (int row = std::max(0, rowAt(0)); row < (last < 0 ? model_->rowCount() : last + 1); ++row)
    rows.push_back(model_->record(row));
  return rows;
}

void GridView::noteMovedRows() {
  const std::vector<const void*> rows = rowsInSight();
  movedAt_.resize(std::max(movedAt_.size(), rows.size()), -kTimeToSee);
  for (size_t place = 0; place < std::min(rows.size(), rowsSeen_.size()); ++place)
    if (rows[place] != rowsSeen_[place]) movedAt_[place] = platform::steadyNow();
}

// Nobody can have seen yet which row it is now.
bool GridView::hasJustMoved(int row) const {
  const auto place = size_t(row - std::max(0, rowAt(0)));
  return place < movedAt_.size() && platform::pressedAt() - movedAt_[place] < kTimeToSee;
}

// Rows that come into an empty list, as after a new connection, have no places to keep.
void GridView::holdWhileHandIsHere() {
  if (platform::isUserActing() || isEmpty() || !platform::Application::hand().isAt(*this)) return settle();
  isHeld_ = true;
  model_->setKeepsOrder(true);
}

void GridView::settleOnceHandHasLeft() {
  if (!platform::Application::hand().isAt(*this)) settle();
}

void GridView::settle() {
  const auto leaving = std::ranges::partition(lingering_, [this](const void* r) { return staysForUser(r); });
  if (!std::exchange(isHeld_, false) && leaving.empty()) return;
  const std::vector<void*> gone(leaving.begin(), leaving.end());
  lingering_.erase(leaving.begin(), leaving.end());
  model_->setKeepsOrder(false);
  const platform::Turn byItself(platform::Turn::Others);  // the user has only gone elsewhere
  keepingPlace([&] {
    model_->replace(gone, [](const void*) { return false; });
    model_->sort(model_->sortColumn(), model_->sortOrder());
  });
}

// What they have selected stays until they select something else, or go to another window.
bool GridView::staysForUser(const void* record) const {
  return isChosenByUser_ && selectionModel()->isRowSelected(model_->rowOf(record)) &&
         platform::Application::hand().wasLastAt(*this);
}

void GridView::linger(void* record) {
  if (platform::isUserActing() || letGo_.erase(record) || !model_->isLinked(record)) return;
  if (isHeld_ || staysForUser(record)) lingering_.push_back(record);
}

void GridView::setRecords(std::vector<void*> records, GridModel::IsLinked isLinked) {
  // Where nobody knows which of the former records still exist, none can be told from the new ones.
  isLinked ? holdWhileHandIsHere() : settle();
  lingering_.clear();
  if (isLinked) {
    const std::unordered_set<const void*> listed(records.begin(), records.end());
    for (void* record : model_->records())
      if (!listed.contains(record)) linger(record);
    records.insert(records.end(), lingering_.begin(), lingering_.end());
  }
  keepingPlace([&] { model_->setRecords(std::move(records), isLinked); });
}

void GridView::applyChanges(std::vector<void*> changed, const GridModel::Belongs& belongs) {
  holdWhileHandIsHere();
  for (void* record : changed) {
    std::erase(lingering_, record);
    if (model_->rowOf(record) >= 0 && !belongs(record)) linger(record);
  }
  const auto keepsRow = [&](const void* record) {
    return belongs(record) || std::ranges::find(lingering_, record) != lingering_.end();
  };
  const auto isInPlace = [&](const void* record) {
    return model_->isInPlace(record, model_->isLinked(record) && keepsRow(record));
  };
  if (!std::ranges::all_of(changed, isInPlace)) return keepingPlace([&] { model_->replace(changed, keepsRow); });
  for (const void* record : changed) model_->touch(record);
}

void GridView::dropUnlinked() {
  if (model_->hasUnlinked()) keepingPlace([&] { model_->dropUnlinked(); });
}
