#include "shell/views/InSight.h"

#include <algorithm>

#include "controls/grid/GridView.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CProcessorView.h"

namespace {

// By a strip of its edge nobody knows an order.
bool isReadable(const QRect& row, const QRegion& seen) {
  constexpr int kEnough = 120;  // the list may reach over the edge of the desktop for good
  return std::ranges::any_of(seen & row, [&](const QRect& part) {
    return part.width() >= std::min(row.width() / 2, kEnough) && part.height() * 3 >= row.height() * 2;
  });
}

}  // namespace

bool areInSight(const CProcessorView& view, const QList<const QWidget*>& fields, const QRegion& seen) {
  const CChildFrame& frame = *view.GetParentFrame();
  const auto placeOf = [&frame](const QWidget& part) { return QRect(part.mapTo(&frame, QPoint()), part.size()); };
  const auto isWhole = [&](const QWidget* field) { return QRegion(placeOf(*field)).subtracted(seen).isEmpty(); };
  return seen.intersects(placeOf(view)) && std::ranges::all_of(fields, isWhole);
}

bool isSelectionInSight(const CProcessorView& view, GridView& list, const QRegion& seen) {
  CChildFrame& frame = *view.GetParentFrame();
  const QWidget& rows = *list.viewport();
  const QRegion seenRows = seen & QRect(rows.mapTo(&frame, QPoint()), rows.size());
  const auto isInSight = [&](int row) {
    const QRect place(0, list.rowViewportPosition(row), rows.width(), list.rowHeight(row));
    return isReadable(place.translated(rows.mapTo(&frame, QPoint())), seenRows);
  };
  const std::vector<int> selected = list.selectedRows();
  if (selected.empty() || std::ranges::any_of(selected, isInSight)) return true;
  frame.activate();
  list.scrollTo(list.model()->index(selected[0], 0));
  return false;
}
