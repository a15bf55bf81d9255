#include "controls/grid/orders/CGridOrderBook.h"

#include <QMenu>

#include <algorithm>

#include "model/ModelHost.h"
#include "model/Zone.h"
#include "model/records/WholeOrder.h"
#include "resources/Text.h"

CGridOrderBook::CGridOrderBook(COrderBookList& book, QWidget* parent) : RecordGrid(parent), book_(book) {
  setDragSelects(true);
  setRowColours([](const COrders& order) { return order.IsBuy ? look::kBuy : look::kSell; });
  connect(this, &GridView::menuRequested, this, [this](int row, int, const QPoint& at) { showMenu(row, at); });
}

void CGridOrderBook::setColumns(std::vector<ColumnSpec<COrders>> columns) {
  book_.columns.clear();
  for (auto& column : columns) {
    book_.columns.push_back(column.id);
    const int position = int(book_.columns.size());
    if (!column.text)
      column.text = [this, position](const COrders& order) { return book_.GetCellText(order, position); };
  }
  RecordGrid::setColumns(columns);
}

void CGridOrderBook::showMenu(int row, const QPoint& at) {
  const COrders* order = record(row);
  if (!order || !book_.offersMenu) return;
  const bool isOne = selectedRecords().size() == 1;
  const auto may = [order](bool COrders::*action) { return isAllowed(*order, action); };
  const struct {
    int text;
    const char* action;
    look::Icon icon;
    bool enabled;
  } entries[] = {
      {Text::DetailButton, "DETAIL", look::Icon::Detail, isOne},
      {Text::CancelOrderButton, "CANCEL", look::Icon::Cancel, may(&COrders::CanCancel)},
      {Text::ModifyButton, "MODIFYPRICE", look::Icon::Modify, isOne && may(&COrders::CanModify)},
      {Text::ReleaseButton, "RELEASE", look::Icon::Release, may(&COrders::CanRelease)},
      {Text::HiddenButton, "HIDDEN", look::Icon::Hide, may(&COrders::CanHide)},
  };
  auto* menu = new QMenu(this);  // without exec(): the list may be closed while the menu is open
  menu->setAttribute(Qt::WA_DeleteOnClose);
  for (const auto& entry : entries) {
    const QString action = QLatin1String(entry.action);
    const QString key = ModelHost::current().GetZone().keyText(action);
    QAction* item = menu->addAction(look::icon(entry.icon), textOf(entry.text) + u'\t' + key);
    item->setEnabled(entry.enabled);
    connect(item, &QAction::triggered, this, [this, action] { book_.runAction(action); });
  }
  // The entries act on the selected orders. When these change by themselves, the menu closes: it was opened for others.
  connect(this, &GridView::selectionMoved, menu, [this, menu, meant = selectedRecords()] {
    if (!std::ranges::is_permutation(meant, selectedRecords())) menu->close();
  });
  menu->popup(at);
}
