// How GridView changes its rows: what is selected stays selected, and the rows stay in sight where they were.
#include <QHeaderView>
#include <QScrollBar>

#include "controls/grid/GridView.h"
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

// Changes the rows, then selects the same records again and scrolls to where the list stood.
void GridView::keepingPlace(const std::function<void()>& change) {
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
  choice_.beforeChange();

  refilling_ = true;
  change();
  chooseAgain(chosen, current, column);
  if (!chosenRows.empty() && selectedRows().empty()) gap_ = chosenRows.front();
  updateGeometries();
  const int row = first ? model_->rowOf(first) : -1;
  // After a new connection, all rows have gone and come again. The list then stands where it stood before that.
  if (platform::isUserActing()) topBeforeEmptied_ = 0;
  if (isEmpty()) topBeforeEmptied_ = std::max(topBeforeEmptied_, top);
  const bool isBack = !isEmpty() && verticalScrollBar()->maximum() >= topBeforeEmptied_;
  const int back = isBack ? std::exchange(topBeforeEmptied_, 0) : 0;
  verticalScrollBar()->setValue(row >= 0 ? row : std::max(top, back));
  // Keys act on the selected row, so it stays in sight. While it has not moved, even a half hidden one is not scrolled
  // to.
  const bool isMoved = rowViewportPosition(currentIndex().row()) != y;
  if (wasInSight && choice_.isByUser() && isMoved) scrollTo(currentIndex());
  horizontalScrollBar()->setValue(left);
  choice_.afterChange();
  highlightUnderMouse();
  refilling_ = false;
  emit selectionMoved();
}

// Rows that come into an empty list, as after a new connection, are not held: they come sorted.
void GridView::holdWhileHandIsHere() {
  if (platform::isUserActing() || isEmpty() || !platform::Application::hand().isAt(*this)) return settle();
  model_->setKeepsOrder(true);
}

void GridView::settleOnceHandHasLeft() {
  if (!platform::Application::hand().isAt(*this)) settle();
}

void GridView::settle() {
  const std::vector<void*> leaving = held_.release();
  if (!model_->keepsOrder() && leaving.empty()) return;
  model_->setKeepsOrder(false);
  // The rows count as moved by themselves, even when the user's key or click has ended the holding.
  const platform::Turn byItself(platform::Turn::Others);
  keepingPlace([&] {
    model_->replace(leaving, [](const void*) { return false; });
    model_->sort(model_->sortColumn(), model_->sortOrder());
  });
}

void GridView::setRecords(std::vector<void*> records, GridModel::IsLinked isLinked) {
  if (isLinked) {
    holdWhileHandIsHere();
    held_.addTo(records);
  } else {  // the former records may not exist any more, so none of them can stay
    settle();
    held_.clear();
  }
  keepingPlace([&] { model_->setRecords(std::move(records), isLinked); });
}

void GridView::applyChanges(std::vector<void*> changed, const GridModel::Belongs& belongs) {
  holdWhileHandIsHere();
  held_.update(changed, belongs);
  const auto keepsRow = [&](const void* record) { return belongs(record) || held_.contains(record); };
  const auto isInPlace = [&](const void* record) {
    return model_->isInPlace(record, model_->isLinked(record) && keepsRow(record));
  };
  if (!std::ranges::all_of(changed, isInPlace)) return keepingPlace([&] { model_->replace(changed, keepsRow); });
  for (const void* record : changed) model_->touch(record);
}

void GridView::dropUnlinked() {
  if (model_->hasUnlinked()) keepingPlace([&] { model_->dropUnlinked(); });
}
