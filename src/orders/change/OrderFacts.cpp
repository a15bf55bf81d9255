#include "orders/change/OrderFacts.h"

#include <QHeaderView>

#include "model/ModelHost.h"
#include "model/records/COrders.h"

OrderFacts::OrderFacts(const COrders& order) {
  const auto value = [](const OrderFact& fact, CellLook& cell) {
    if (fact.isBold) cell.weight = QFont::Bold;
  };
  setColumns({{.id = 0, .width = 130, .text = [](const OrderFact& fact) { return textOf(fact.name); }},
              {.id = 1, .width = 60, .align = Qt::AlignRight, .text = &OrderFact::value, .trait = value}});
  setRowColours([face = order.IsBuy ? look::kBuy : look::kSell](const OrderFact&) { return face; });
  setHeaderSorting(false);
  horizontalHeader()->hide();
  horizontalHeader()->setSectionResizeMode(QHeaderView::Fixed);  // fitValues() sets the widths
  setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
  setFocusPolicy(Qt::NoFocus);
  setSelectionMode(QAbstractItemView::NoSelection);
  setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
}

void OrderFacts::show(std::vector<OrderFact> facts) {
  rows_ = int(facts.size());
  setValues(std::move(facts));
  fit();
}

void OrderFacts::fit() {
  setFixedHeight(rows_ * look::kSizes[zoom()].row + 2 * frameWidth());
  setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
  setColumnWidth(0, sizeHintForColumn(0));
  fitValues();
}

void OrderFacts::shrinkBy(int excess) {
  const int taken = std::min(excess, height() - 3 * look::kSizes[zoom()].row);
  if (taken <= 0) return;
  setFixedHeight(height() - taken);
  setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOn);
}

void OrderFacts::fitValues() { setColumnWidth(1, viewport()->width() - columnWidth(0)); }

void OrderFacts::resizeEvent(QResizeEvent* event) {
  RecordGrid::resizeEvent(event);
  fitValues();
}
