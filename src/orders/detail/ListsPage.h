// A page of the order detail window that is some lists, one below the other, each under its heading.
#pragma once

#include "controls/grid/RecordGrid.h"
#include "model/ModelHost.h"
#include "model/routing/ReplyTable.h"
#include "orders/detail/OrderPage.h"
#include "resources/Text.h"

class ListsPage : public OrderPage {
 protected:
  using OrderPage::OrderPage;

  template <class Row>
  using Columns = std::vector<ColumnSpec<Row>> (*)(const OrderPage& page);

  // `share` is its part of the height. The rows are those of the answer to one of the page's questions…
  template <class Row>
  void addAnswered(int caption, int share, Columns<Row> columns, Request request) {
    using Answers = std::vector<CApiReplyData>;
    addSection<Row>(caption, share, columns, [this, request, shown = Answers()](RecordGrid<const Row>& list) mutable {
      list.explainEmptiness([=, this] { return isAwaited(request) ? textOf(Text::ListLoading) : QString(); });
      const auto element = [](const CApiReplyData& answer) { return answer.element.raw(); };
      const Answers before = std::exchange(shown, answersTo(request));
      if (std::ranges::equal(before, shown, {}, element, element)) return;
      std::vector<Row> rows;
      for (const CApiReplyData& answer : shown)
        if (answer.element.is("ANSWERS"))
          for (const RowOf<Row>& row : rowsOf<Row>(answer)) rows.push_back(*row);
      list.setValues(std::move(rows));
    });
  }
  // …or the stored order's own.
  template <class Row>
  void addStored(int caption, int share, Columns<Row> columns, std::vector<const Row*> (*stored)(const COrders&)) {
    addSection<Row>(caption, share, columns,
                    [this, stored](RecordGrid<const Row>& list) { list.setRecords(stored(order())); });
  }

  void build() override;
  void RefreshPage() override;

 private:
  struct Section {
    int caption;
    int share;
    std::function<GridView*()> make;
    std::function<void(GridView&)> fill;
    GridView* list = nullptr;
  };

  template <class Row, class Fill>
  void addSection(int caption, int share, Columns<Row> columns, Fill fill) {
    const auto make = [this, columns] {
      auto* list = new RecordGrid<const Row>;
      list->setColumns(columns(*this));
      return list;
    };
    sections_.push_back(
        {caption, share, make, [fill](GridView& list) mutable { fill(static_cast<RecordGrid<const Row>&>(list)); }});
  }

  std::vector<Section> sections_;
};
