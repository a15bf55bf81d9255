#include "orders/book/OrderChoice.h"

#include <QScopedValueRollback>

#include <ranges>

#include "platform/UsersTurn.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/CurrentOptions.h"
#include "shell/frame/CMainFrame.h"
#include "shell/requests/RequestWatch.h"

OrderChoice::OrderChoice(const QWidget& view, const BookDescription& book, CGridOrderBook& grid)
    : view_(view), book_(book), grid_(grid), remembered_(book.tabs.size()) {}

void OrderChoice::beginList() {
  takesFirst_ = true;
  if (!grid_.isChosenByUser()) grid_.clearSelection();
}

void OrderChoice::followList(int tab) {
  if (grid_.isEmpty()) return beginList();
  showNewOrder();
  if (!grid_.selectedRows().empty()) return;
  const QScopedValueRollback goesOnWaiting(doneWith_);
  if (takesFirst_ && !chosen_) return grid_.chooseFirstIfNone();
  std::vector<int> rows;
  for (const QString& number : remembered_[size_t(tab)]) {
    const COrders* order = theApp().m_mainStorage.orders.GetDisplayOrder(number);
    if (order && grid_.rowOf(*order) >= 0) rows.push_back(grid_.rowOf(*order));
  }
  const QScopedValueRollback notByUser(chosen_);
  if (!rows.empty()) grid_.chooseAsBefore(rows);
}

const OwnOrder* OrderChoice::lastSent() const {
  const std::vector<OwnOrder*> own = theApp().mainFrame().requestWatch().ownOrders().latestFirst(book_.zone);
  return own.empty() || own.front()->tag <= doneWith_ ? nullptr : own.front();
}

const COrders* OrderChoice::newOrder() const {
  const OwnOrder* own = lastSent();
  if (!own || !own->hasCome) return nullptr;
  for (const COrders* order : theApp().m_mainStorage.orders.GetZoneOrders(book_.zone) | std::views::reverse)
    if (own->is(*order)) return order;
  return nullptr;
}

bool OrderChoice::selectsNewOrder() const {
  return book_.heedsListOptions && currentOptions().ordBookNewOrderHighlight;
}

bool OrderChoice::awaitsNewOrder() const {
  const OwnOrder* own = selectsNewOrder() ? lastSent() : nullptr;
  return own && !own->isFateKnown;
}

void OrderChoice::turnToSelected() {
  if (const OwnOrder* own = lastSent()) doneWith_ = own->tag;
}

// While the user is at work here, the next key is for the order that they have chosen.
void OrderChoice::showNewOrder() {
  const COrders* order = newOrder();
  const int row = order ? grid_.rowOf(*order) : -1;
  if (row < 0) return;  // it may come to this tab a moment later
  turnToSelected();
  if (view_.isAncestorOf(view_.window()->focusWidget())) return;
  selectsNewOrder() ? grid_.choose(row) : grid_.scrollTo(grid_.model()->index(row, 0));
}

void OrderChoice::selectionMoved(int tab) {
  const auto selected = grid_.selectedRecords();
  if (selected.empty()) return;
  takesFirst_ = false;
  if (selected.front() != latest_.order) latest_ = {};
  if (!grid_.isChosenByUser()) return;
  QStringList numbers;
  const COrders* current = grid_.record(grid_.currentIndex().row());
  for (const COrders* order : selected)
    order == current ? numbers.prepend(order->OrderNo) : numbers.append(order->OrderNo);
  chosen_ = numbers[0];
  const bool isAnother = std::exchange(remembered_[size_t(tab)], numbers).value(0) != numbers[0];
  if (isAnother && platform::isUserActing()) turnToSelected();
}

void OrderChoice::chooseLatest(int tab) {
  const MeantOrder last = lastOrder(book_.zone, &COrders::CanCancel);
  const int row = last.order ? grid_.rowOf(*last.order) : -1;
  if (row < 0) {
    chosen_ = QString();
    remembered_[size_t(tab)].clear();
    return grid_.clearSelection();
  }
  grid_.choose(row);
  turnToSelected();
  grid_.trustChoice();
  latest_ = last;
}

// An order of an earlier visit to this tab may be selected here, while the user thinks of one that has gone.
bool OrderChoice::isChosenLast() const {
  const auto selected = grid_.selectedRecords();
  const auto isChosen = [this](const COrders* order) { return order->OrderNo == *chosen_; };
  return !chosen_ || selected.empty() || std::ranges::any_of(selected, isChosen);
}

void OrderChoice::trust() {
  if (latest_.order) noteMeant(std::exchange(latest_, {}));
  if (const auto selected = grid_.selectedRecords(); !selected.empty()) chosen_ = selected.front()->OrderNo;
  turnToSelected();
  grid_.trustChoice();
}
