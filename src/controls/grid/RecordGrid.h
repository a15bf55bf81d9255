// A list of records of one type:
//
//   RecordGrid<CCashBalance> grid(this);
//   grid.setColumns(kColumns);                            // once, and again when other columns are to be there
//   grid.setRecords(storage.balances());                  // after every change of what the list holds
//   grid.refresh(balance);                                // after a change inside one record: cheap
//   connect(&grid, &GridView::cellClicked, this, [this](int row, int id) { act(grid.record(row), id); });
#pragma once

#include <algorithm>

#include "controls/grid/GridView.h"

template <class Record>
class RecordGrid : public GridView {
  using Plain = std::remove_const_t<Record>;

 public:
  explicit RecordGrid(QWidget* parent = nullptr) : GridView(parent) {}

  void setColumns(const std::vector<ColumnSpec<Plain>>& specs) {
    std::vector<GridColumn> columns;
    for (const auto& column : specs) columns.push_back(untyped(column));
    GridView::setColumns(std::move(columns));
  }

  // The records must exist until the list is filled again or destroyed. Records that are not linked (any more) are left
  // out.
  void setRecords(const std::vector<Record*>& records) {
    std::vector<void*> untyped;
    untyped.reserve(records.size());
    for (Record* record : records) untyped.push_back(const_cast<Plain*>(record));
    constexpr bool canUnlink = requires(const Plain& r) { r.isLinked(); };
    GridView::setRecords(std::move(untyped), canUnlink ? &isLinked : nullptr);
    values_.clear();
  }
  // These records in the order of their present rows, for a list that is not sorted. New records come first.
  std::vector<Record*> asTheyStand(std::vector<Record*> records) const {
    QHash<const void*, qsizetype> places;
    for (const void* record : rows().recordsInOrder()) places.insert(record, places.size());
    std::ranges::stable_sort(records, {}, [&](const Record* record) { return places.value(record, -1); });
    return records;
  }
  // The list keeps these records itself.
  void setValues(std::vector<Plain> values) {
    std::vector<void*> records;
    for (Plain& value : values) records.push_back(&value);
    GridView::setRecords(std::move(records), nullptr);
    values_ = std::move(values);
  }
  void refresh(const Plain& record) { rows().touch(&record); }
  // After changes that may have made these records appear, move or go. Faster than setRecords in a long list.
  void applyChanges(const std::vector<Record*>& changed, const std::function<bool(const Plain&)>& belongs) {
    GridView::applyChanges({changed.begin(), changed.end()},
                           [&](const void* r) { return belongs(*static_cast<const Plain*>(r)); });
  }

  void doNotHold(const Plain& record) { GridView::doNotHold(&record); }

  Record* record(int row) const { return static_cast<Record*>(rows().record(row)); }
  int rowOf(const Plain& record) const { return rows().rowOf(&record); }

  std::vector<Record*> selectedRecords() const {
    std::vector<Record*> selected;
    for (const int row : selectedRows())
      if (Record* r = record(row)) selected.push_back(r);
    return selected;
  }
  // Null unless exactly one record is selected.
  Record* selectedRecord() const {
    const auto selected = selectedRecords();
    return selected.size() == 1 ? selected.front() : nullptr;
  }

  void setRowColours(std::function<QColor(const Plain&)> colour) {
    GridView::setRowColours(
        [colour = std::move(colour)](const void* r) { return colour(*static_cast<const Plain*>(r)); });
  }

 private:
  static bool isLinked(const void* record) {
    if constexpr (requires(const Plain& r) { r.isLinked(); })
      return static_cast<const Plain*>(record)->isLinked();
    else
      return true;
  }

  std::vector<Plain> values_;
};
