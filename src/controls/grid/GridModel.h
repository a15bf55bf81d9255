// The rows of a list: references to records that live elsewhere, shown through a table of columns. Texts are made
// when a cell is looked at, so that a long list costs no more than what is on screen.
#pragma once

#include <QAbstractTableModel>
#include <QHash>

#include <vector>

#include "controls/grid/ColumnSpec.h"

class GridModel : public QAbstractTableModel {
 public:
  using QAbstractTableModel::QAbstractTableModel;

  const std::vector<GridColumn>& columns() const { return columns_; }
  void setColumns(std::vector<GridColumn> columns);
  int columnOf(int id) const;  // -1: there is none

  // In the order in which they were given; shown in the order of the last sort.
  const std::vector<void*>& records() const { return given_; }
  // As they are shown when nothing keeps their order.
  const std::vector<void*>& recordsInOrder() const { return sortColumn_ < 0 ? given_ : shown_; }
  // Records that `isLinked` does not vouch for (any more) count as gone; without it, all stay.
  using IsLinked = bool (*)(const void*);
  void setRecords(std::vector<void*> records, IsLinked isLinked);
  // Null when the row or its record has gone.
  void* record(int row) const;
  int rowOf(const void* record) const;  // -1: there is none
  bool isLinked(const void* record) const { return !isLinked_ || isLinked_(record); }
  bool hasUnlinked() const;
  void dropUnlinked();
  // Something about the record has changed.
  void touch(const void* record);
  // Whether it stands where the sorting wants it, or has no row and needs none.
  bool isInPlace(const void* record, bool belongs) const;
  // Gives these, each named once, a new row or none. The others stay, so that a change in a long list costs little.
  using Belongs = std::function<bool(const void*)>;
  void replace(std::vector<void*> records, const Belongs& belongs);

  // Equal rows keep the order in which they were given. Column -1 is that order.
  void sort(int column, Qt::SortOrder order = Qt::AscendingOrder) override;
  // While it does, rows that are there stay where they stand, and new ones come last. Sort afterwards.
  void setKeepsOrder(bool keeps) { keepsOrder_ = keeps; }
  int sortColumn() const { return sortColumn_; }
  Qt::SortOrder sortOrder() const { return sortOrder_; }

  void setLocked(bool locked) { locked_ = locked; }
  // The cell as its column's trait wants it.
  CellLook cell(const void* record, int column, bool selected = false) const;

  int rowCount(const QModelIndex& parent = {}) const override { return parent.isValid() ? 0 : int(shown_.size()); }
  int columnCount(const QModelIndex& parent = {}) const override { return parent.isValid() ? 0 : int(columns_.size()); }
  QVariant data(const QModelIndex& index, int role) const override;
  QVariant headerData(int section, Qt::Orientation orientation, int role) const override;

 private:
  void arrange();
  // How the sorted column compares; Nothing while the rows stand as they were given.
  SortAs sortedAs() const;
  // What the sorting looks at. Worked out once for all comparisons with a record: texts are dear.
  struct Standing {
    double number = 0;
    QString text;
  };
  Standing standing(const void* record) const;
  int compare(const Standing& a, const Standing& b) const;  // below 0: `a` comes first
  std::ptrdiff_t placeOf(const void* record) const;

  IsLinked isLinked_ = nullptr;
  std::vector<GridColumn> columns_;
  std::vector<void*> given_;
  std::vector<void*> shown_;
  QHash<const void*, int> rows_;  // in one piece of memory: all of it is written anew when a row is added on top
  bool locked_ = false;
  bool keepsOrder_ = false;
  int sortColumn_ = -1;
  Qt::SortOrder sortOrder_ = Qt::AscendingOrder;
};
