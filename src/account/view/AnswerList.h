// The list of a window that asks a question. It keeps the rows of the last answer, which no storage does.
#pragma once

#include "controls/grid/CGridListCtrlQuorvin.h"
#include "controls/grid/GridCsv.h"
#include "model/routing/ReplyTable.h"

template <class Row>
class AnswerList : public CGridListCtrlQuorvin<const Row> {
 public:
  explicit AnswerList(const std::vector<ColumnSpec<Row>>& columns) { this->setColumns(columns); }

  void showRows(std::vector<RowOf<Row>> rows) {
    std::vector<void*> records;
    records.reserve(rows.size());
    for (const RowOf<Row>& row : rows) records.push_back(row.get());
    GridView::setRecords(std::move(records), nullptr);
    answer_ = std::move(rows);
  }

  // The rows in the order in which they were given. The table keeps them, also when the list is filled anew or closed.
  CsvTable csv() const {
    const std::vector<GridColumn>& columns = this->rows().columns();
    return {csvHeads(columns), answer_.size(),
            [columns, rows = answer_](size_t i) { return csvLine(columns, rows[i].get()); }};
  }

 private:
  std::vector<RowOf<Row>> answer_;
};
