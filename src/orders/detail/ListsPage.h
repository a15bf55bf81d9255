// A page of the order detail window with some lists, one below the other, each under its heading.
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

  // Adds a list whose rows are the server's answer to one of the page's questions. `share` is its part of the height.
  template <class Row>
  void addAnswered(int caption, int share, Columns<Row> columns, Request request) {
    using Answers = std::vector<CApiReplyData>;
    addSection<Row>(caption, share, columns, [this, request, shown = Answers()](RecordGrid<const Row>& list) mutable {
      list.explainEmptiness([=, this] { return whyEmpty(request); });
      list.explainGaps([=, this] { return whyIncomplete(request); });
      list.viewport()->update();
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
  // Adds a list whose rows are kept with the stored order.
  template <class Row>
  void addStored(int caption, int share, Columns<Row> columns, std::vector<const Row*> (*stored)(const COrders&)) {
    const auto fill = [this, stored, shown = std::pair<const COrders*, std::vector<const Row*>>()](
                          RecordGrid<const Row>& list) mutable {
      auto& [owner, rows] = shown;
      if (std::exchange(owner, &order()) != &order() || order().isLinked()) {
        rows = stored(order());
        return list.setRecords(rows);
      }
      // The order has left the storage, and its rows with it: copies of the last ones stay on the page.
      std::vector<Row> last;
      for (const Row* row : rows) last.push_back(*row);
      list.setValues(std::move(last));
    };
    addSection<Row>(caption, share, columns, fill);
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
