// What the user has selected, and where they see each row, over all changes of the records.
#include <QApplication>
#include <QHeaderView>
#include <QScrollArea>
#include <QScrollBar>

#include "controls/grid/GridView.h"
#include "platform/Clock.h"
#include "platform/UsersTurn.h"
#include "platform/windows/MdiFrame.h"

namespace {
constexpr std::chrono::seconds kRest{5};
}  // namespace

// The neighbours of a row. Those farther off would cost time with each change of a long list.
GridView::Neighbours GridView::neighboursOf(int row) const {
  constexpr int kFar = 50;
  Neighbours near;
  for (int below = row; below < row + kFar; ++below) near.below.push_back(model_->record(below));
  for (int above = row - 1; above >= std::max(0, row - kFar); --above) near.above.push_back(model_->record(above));
  return near;
}

EarlierRows::Rows GridView::rowsInSight() const {
  EarlierRows::Rows rows;
  const int last = rowAt(viewport()->height() - 1);
  for (int row = std::max(0, rowAt(0)); row < (last < 0 ? model_->rowCount() : last + 1); ++row)
    rows.push_back(model_->record(row));
  return rows;
}

// Where the row stands now, or would stand if it had not gone.
int GridView::placeBetween(const Neighbours& near, int before) const {
  for (const void* record : near.below)
    if (const int place = model_->rowOf(record); place >= 0) return place;
  for (const void* record : near.above)
    if (const int place = model_->rowOf(record); place >= 0) return place + 1;
  return std::min(before, model_->rowCount());
}

GridView::Chosen GridView::chosenNow() const {
  Chosen chosen{.rows = selectedRows(), .current = model_->record(currentIndex().row())};
  for (const int row : chosen.rows) chosen.records.push_back(model_->record(row));
  chosen.gap = chosen.rows.empty() ? gap_ : chosen.rows.front();
  if (chosen.gap) chosen.near = neighboursOf(*chosen.gap);
  return chosen;
}

void GridView::chooseAgain(const Chosen& before, int currentRow, int column) {
  std::vector<int> rows;
  for (const void* record : before.records)
    if (const int row = model_->rowOf(record); row >= 0) rows.push_back(row);
  if (rows.empty() && before.gap) gap_ = placeBetween(before.near, *before.gap);
  if (rows.empty() && !before.records.empty()) gone_ = before.records;
  std::sort(rows.begin(), rows.end());
  QItemSelection again;
  for (size_t i = 0; i < rows.size();) {
    size_t end = i + 1;
    while (end < rows.size() && rows[end] == rows[end - 1] + 1) ++end;
    again.select(model_->index(rows[i], 0), model_->index(rows[end - 1], model_->columnCount() - 1));
    i = end;
  }
  const void* current = before.current;
  // The arrows go on from what is still selected, not from where another one has stood.
  if (model_->rowOf(current) < 0 && !rows.empty()) {
    const auto distance = [&](const void* record) {
      const auto place = std::ranges::find(before.records, record) - before.records.begin();
      return model_->rowOf(record) < 0 ? INT_MAX : std::abs(before.rows[size_t(place)] - currentRow);
    };
    current = *std::ranges::min_element(before.records, {}, distance);
  }
  if (const int row = model_->rowOf(current); row >= 0)
    selectionModel()->setCurrentIndex(model_->index(row, column), QItemSelectionModel::NoUpdate);
  selectionModel()->select(again, QItemSelectionModel::ClearAndSelect);
}

// The selected records, the current one and the place in the list, over a change of the rows.
void GridView::keepingPlace(const std::function<void()>& change) {
  const bool isByItself = !platform::isUserActing(), wasEmpty = isEmpty();
  const Chosen chosen = chosenNow();
  const int currentRow = currentIndex().row();
  const int column = currentColumn();
  const int top = verticalScrollBar()->value();
  const void* first = top > 0 ? model_->record(top) : nullptr;
  EarlierRows::Rows seen = rowsInSight();
  const int left = horizontalScrollBar()->value();
  const int y = rowViewportPosition(currentRow);
  const bool wasInSight = chosen.current && y >= 0 && y < viewport()->height();

  refilling_ = true;
  change();
  chooseAgain(chosen, currentRow, column);
  updateGeometries();
  const int row = first ? model_->rowOf(first) : -1;
  // After a new connection, when all have gone and come again, they stand under the hand as before.
  if (!isByItself) topBefore_ = 0;
  // Who sorts the list, or turns to another tab, looks again. An Enter at "Re-connect" empties it, and is no look.
  if (!isByItself && !wasEmpty && !isEmpty()) aim_.record = nullptr;
  if (isEmpty()) topBefore_ = std::max(topBefore_, top);
  const int back = isEmpty() || verticalScrollBar()->maximum() < topBefore_ ? 0 : std::exchange(topBefore_, 0);
  verticalScrollBar()->setValue(row >= 0 ? row : std::max(top, back));
  // Keys act on it. Where it stands as before, half hidden or not, the rows stay under the user's hand.
  const bool isMoved = rowViewportPosition(currentIndex().row()) != y;
  if (const int come = model_->rowOf(awaited_); come >= 0) {
    awaited_ = nullptr;
    scrollTo(model_->index(come, column));
  } else if (wasInSight && isFollowed_ && isMoved) {
    scrollTo(currentIndex());
  }
  horizontalScrollBar()->setValue(left);
  noteWhereRowsStood(std::move(seen));
  refilling_ = false;
  emit selectionMoved();
}

void GridView::noteWhereRowsStood(EarlierRows::Rows seen) {
  if (underMouse() && noteWhatIsPointedAt()) {
    slidRow_ = painter_->hovered.record;
    rowsSlidAt_ = platform::steadyNow();
  }
  if (seen != rowsInSight())
    platform::isUserActing() ? earlier_.forget() : earlier_.moved(std::move(seen), platform::steadyNow());
}

// What stands above the list has grown or shrunk, or its window has given way to another one: to the hand, other rows
// have come to the same places, and the eye finds none that has stayed. Whoever moves the window, or scrolls a page
// that the list is a part of, looks on.
void GridView::noteWhereListStands() {
  QPoint place;
  for (const QWidget* part = viewport(); !part->isWindow(); part = part->parentWidget())
    if (!qobject_cast<const QScrollArea*>(part->parentWidget()->parentWidget())) place += part->pos();
  const QPoint moved = place - std::exchange(place_, place);
  const int down = qRound(double(moved.y()) / verticalHeader()->defaultSectionSize());
  const bool isAside = std::abs(moved.x()) >= QApplication::startDragDistance();
  if (!isSeen_ || (down == 0 && !isAside)) return;
  if (const auto* frame = platform::MdiFrame::around(this); frame && frame->isHeld()) return;
  EarlierRows::Rows seen = rowsInSight();
  const int first = std::max(0, rowAt(0));
  for (int i = 0; i < int(seen.size()); ++i)
    seen[size_t(i)] = isAside ? nullptr : model_->record(std::max(0, first + i + down));
  if (!isAside) std::erase(seen, nullptr);  // who clicks where nothing has stood means what is there now
  const platform::Turn byItself(platform::Turn::Others);
  noteWhereRowsStood(std::move(seen));
  rowsSlidAt_ = platform::steadyNow();
}

// Who has clicked a button in a row goes on from there: to the same one again, or to that of the next row. So no row
// moves, nor goes because it does not belong here any more, until the mouse has left the list, the user has gone on
// elsewhere, or some time has passed. A mouse that only answers what the button asks has not left: it comes back.
void GridView::rest() {
  isResting_ = true;
  model_->setKeepsOrder(true);
  rest_.startOnce(kRest, [this] { QApplication::activeModalWidget() ? rest() : endRest(); });
}

void GridView::endRest() {
  if (!std::exchange(isResting_, false)) return;
  rest_.stop();
  model_->setKeepsOrder(false);
  const platform::Turn turn(platform::Turn::Others);  // the user has only moved the mouse
  keepingPlace([this] {
    model_->replace(std::exchange(ended_, {}), [](const void*) { return false; });
    model_->sort(model_->sortColumn(), model_->sortOrder());
  });
}

// Rows that come into an empty list, as after a new connection, have no places to keep.
void GridView::restWhileUserIsHere() {
  if (isResting_ && (isEmpty() || window()->focusWidget() != this)) endRest();
}

void GridView::restWhileMouseIsHere() {
  if (!isMouseHere() && !QApplication::activeModalWidget()) endRest();
}

void GridView::setRecords(std::vector<void*> records, GridModel::IsLinked isLinked) {
  restWhileUserIsHere();
  ended_.clear();
  keepingPlace([&] { model_->setRecords(std::move(records), isLinked); });
}

void GridView::applyChanges(std::vector<void*> changed, const GridModel::Belongs& belongs) {
  restWhileUserIsHere();
  for (void* record : changed) {
    std::erase(ended_, record);
    if (isResting_ && model_->rowOf(record) >= 0 && model_->isLinked(record) && !belongs(record))
      ended_.push_back(record);
  }
  const auto keepsRow = [&](const void* record) {
    return belongs(record) || std::ranges::find(ended_, record) != ended_.end();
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
