// The rows of a list: pointers to records that live elsewhere, shown through a table of columns. The text of a cell is
// made when the cell is painted, so that a long list costs no more than its rows in sight.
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

  // All records in the order in which they were given. The rows stand in the order of the last sort.
  const std::vector<void*>& records() const { return given_; }
  // All records in the order that their rows have, or will have when keepsOrder() ends.
  const std::vector<void*>& recordsInOrder() const { return sortColumn_ < 0 ? given_ : shown_; }
  // Records for which `isLinked` returns false count as gone. Without that function, none do.
  using IsLinked = bool (*)(const void*);
  void setRecords(std::vector<void*> records, IsLinked isLinked);
  // Null when the row or its record has gone.
  void* record(int row) const;
  int rowOf(const void* record) const;  // -1: there is none
  bool isLinked(const void* record) const { return !isLinked_ || isLinked_(record); }
  bool hasUnlinked() const;
  void dropUnlinked();
  // The record has changed: paints its row again.
  void touch(const void* record);
  // True when the record's row stands where it is sorted to; and when it has no row and doesn't belong here.
  bool isInPlace(const void* record, bool belongs) const;
  // Sorts in those of the records that belong here, and removes the others. Each may be given once. Other rows are not
  // sorted, so that a change in a long list costs little.
  using Belongs = std::function<bool(const void*)>;
  void replace(std::vector<void*> records, const Belongs& belongs);

  // Records with equal values stay in the order in which they were given. Column -1 stands for that order.
  void sort(int column, Qt::SortOrder order = Qt::AscendingOrder) override;
  // While it keeps the order, rows stay where they are and new ones come last. Call sort() when that ends.
  bool keepsOrder() const { return keepsOrder_; }
  void setKeepsOrder(bool keeps) { keepsOrder_ = keeps; }
  int sortColumn() const { return sortColumn_; }
  Qt::SortOrder sortOrder() const { return sortOrder_; }

  void setLocked(bool locked) { locked_ = locked; }
  // How the cell looks, by the trait of its column.
  CellLook cell(const void* record, int column, bool selected = false) const;

  int rowCount(const QModelIndex& parent = {}) const override { return parent.isValid() ? 0 : int(shown_.size()); }
  int columnCount(const QModelIndex& parent = {}) const override { return parent.isValid() ? 0 : int(columns_.size()); }
  QVariant data(const QModelIndex& index, int role) const override;
  QVariant headerData(int section, Qt::Orientation orientation, int role) const override;

 private:
  void arrange();
  // By what the rows are sorted. Nothing: they stand in the order in which they were given.
  SortAs sortedAs() const;
  // The value by which a record is sorted. It is worked out once for all comparisons: texts take long to make.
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
  QHash<const void*, int> rows_;  // a QHash, since it lies in one piece of memory: a new row on top changes every entry
  bool locked_ = false;
  bool keepsOrder_ = false;
  int sortColumn_ = -1;
  Qt::SortOrder sortOrder_ = Qt::AscendingOrder;
};
