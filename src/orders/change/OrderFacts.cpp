#include "orders/change/OrderFacts.h"

#include <QHeaderView>

#include "controls/grid/orders/OrderTraits.h"
#include "model/records/COrders.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/FormZoom.h"

namespace {
constexpr int kSmallestWidth = 316;
}

OrderFacts::OrderFacts(const COrders& order) {
  const auto value = [&order](const OrderFact& fact, CellLook& cell) {
    if (fact.isBold) cell.weight = QFont::Bold;
    if (fact.name != OrderFact::kStatus) return;
    CGridColumnTraitOrderStatus()(order, cell);
    cell.icon.reset();  // it would stand far from the word
  };
  setColumns({{.id = 0, .width = 130, .text = [](const OrderFact& fact) { return theApp().GetText(fact.name); }},
              {.id = 1, .width = 160, .align = Qt::AlignRight, .text = &OrderFact::value, .trait = value}});
  setRowColours([face = order.IsBuy ? look::kBuy : look::kSell](const OrderFact&) { return face; });
  setHeaderSorting(false);
  horizontalHeader()->hide();
  setFocusPolicy(Qt::NoFocus);
  setSelectionMode(QAbstractItemView::NoSelection);
  setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
  setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
}

void OrderFacts::show(std::vector<OrderFact> facts) {
  rows_ = int(facts.size());
  setValues(std::move(facts));
  fit();
}

void OrderFacts::fit() {
  setFixedHeight(rows_ * look::kSizes[zoom()].row + 2 * frameWidth());
  setMinimumWidth(zoomedWidth(kSmallestWidth, zoom()));
}

void OrderFacts::resizeEvent(QResizeEvent* event) {
  RecordGrid::resizeEvent(event);
  horizontalHeader()->resizeSection(1, viewport()->width() - horizontalHeader()->sectionSize(0));
}
