#include "orders/book/OrderChoice.h"

#include <QScopedValueRollback>

#include <ranges>

#include "model/options/CurrentOptions.h"
#include "orders/book/LastOrder.h"
#include "platform/Clock.h"
#include "platform/UsersTurn.h"
#include "platform/windows/KeyboardPlace.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/requests/RequestWatch.h"

OrderChoice::OrderChoice(const QWidget& view, const BookDescription& book, CGridOrderBook& grid)
    : view_(view), book_(book), grid_(grid), remembered_(book.tabs.size()) {}

void OrderChoice::beginList() {
  if (std::ranges::all_of(remembered_, &QStringList::isEmpty)) last_.reset();
  if (!grid_.choice().isByUser()) grid_.clearSelection();
}

void OrderChoice::followList(int tab) {
  if (grid_.isEmpty()) return beginList();
  showNewOrder();
  if (!grid_.selectedRows().empty()) return;
  if (!last_) return grid_.chooseFirstIfNone();
  std::vector<int> rows;
  for (const QString& number : remembered_[size_t(tab)]) {
    const COrders* order = theModel().orders.GetDisplayOrder(number);
    if (order && grid_.rowOf(*order) >= 0) rows.push_back(grid_.rowOf(*order));
  }
  const QScopedValueRollback notByUser(last_);
  const QScopedValueRollback goesOnWaiting(doneWith_);
  if (!rows.empty()) grid_.chooseAsBefore(rows);
}

void OrderChoice::selectionMoved(int tab) {
  const auto selected = grid_.selectedRecords();
  if (selected.empty()) return;
  if (!grid_.choice().isByUser()) {
    last_ = {selected.front()->OrderNo};
    return;
  }
  const COrders* current = grid_.record(grid_.currentIndex().row());
  QStringList numbers;
  for (const COrders* order : selected)
    order == current ? numbers.prepend(order->OrderNo) : numbers.append(order->OrderNo);
  if (std::exchange(remembered_[size_t(tab)], numbers).value(0) == numbers[0]) return;  // still the same order
  last_ = {numbers[0], platform::isUserActing()};
  if (last_->isByUser) endWaiting();
}

void OrderChoice::turnToSelected() {
  if (const auto selected = grid_.selectedRecords(); !selected.empty()) last_ = {selected.front()->OrderNo, true};
  endWaiting();
}

void OrderChoice::chooseLatest(int tab) {
  const MeantOrder latest = lastOrder(book_.zone, &COrders::CanCancel);
  const int row = latest.order ? grid_.rowOf(*latest.order) : -1;
  if (row < 0) {
    last_ = Chosen();
    remembered_[size_t(tab)] = {QString()};  // not empty: no row is restored or selected instead
    return grid_.clearSelection();
  }
  // The order that was selected last is the user's own choice, or one that this key has selected in its place.
  const COrders* before = last_ && last_->isByUser ? theModel().orders.GetDisplayOrder(last_->number) : nullptr;
  const bool isOther = before == latest.order ? last_->isGuess : before && before->CanCancel;
  grid_.choose(row);
  endWaiting();
  grid_.choice().trust();
  last_ = {latest.order->OrderNo, true, isOther || !latest.isChoiceCertain};
}

// False when the tab has restored an earlier selection: the user may think of the last one, which has gone.
bool OrderChoice::isChosenLast() const {
  const auto selected = grid_.selectedRecords();
  if (!last_ || selected.empty()) return true;
  return !last_->isGuess && std::ranges::count(selected, last_->number, &COrders::OrderNo) > 0;
}

// A user who has refused may still wait for their new order, which is selected when it comes.
bool OrderChoice::ask(const std::function<bool()>& dialog) {
  const auto askedAt = platform::steadyNow();
  const bool hasActed = dialog();
  const auto selected = grid_.selectedRecords();
  if (!selected.empty() && (hasActed || platform::steadyNow() - askedAt >= platform::kTimeToSee)) {
    if (last_ && last_->isGuess) noteKnownResults(*selected.front());
    last_ = {selected.front()->OrderNo, true};
    grid_.choice().trust();
  }
  if (hasActed) endWaiting();
  return hasActed;
}

void OrderChoice::beginVisit() {
  if (last_ && !last_->isByUser) last_ = Chosen();
}

const OwnOrder* OrderChoice::lastSent(bool alsoRefused) const {
  std::vector<OwnOrder*> own = theApp().mainFrame().requestWatch().ownOrders().latestFirst(book_.zone);
  std::erase_if(own, [alsoRefused](const OwnOrder* one) {
    return one->refusedAt && !(alsoRefused && platform::pressedAt() - *one->refusedAt < platform::kTimeToReach);
  });
  return own.empty() || own.front()->tag <= doneWith_ ? nullptr : own.front();
}

const COrders* OrderChoice::newOrder() const {
  const OwnOrder* own = lastSent(false);
  if (!own || !own->hasCome) return nullptr;
  for (const COrders* order : theModel().orders.GetZoneOrders(book_.zone) | std::views::reverse)
    if (own->is(*order)) return order;
  return nullptr;
}

bool OrderChoice::selectsNewOrder() const { return currentOptions().ordBookNewOrderHighlight; }

bool OrderChoice::awaitsNewOrder() const {
  const OwnOrder* own = selectsNewOrder() ? lastSent() : nullptr;
  return own && !own->isFateKnown;
}

void OrderChoice::endWaiting() {
  if (const OwnOrder* own = lastSent()) doneWith_ = own->tag;
}

// Selects the user's new order or scrolls to it. Not while the keyboard is in this book: the next key is then for the
// order that the user has selected.
void OrderChoice::showNewOrder() {
  const COrders* order = newOrder();
  const int row = order ? grid_.rowOf(*order) : -1;
  if (row < 0) return;  // it may come to this tab a moment later
  doneWith_ = lastSent(false)->tag;
  if (view_.isAncestorOf(platform::focusAround(view_))) return;
  selectsNewOrder() ? grid_.choose(row) : grid_.scrollTo(grid_.model()->index(row, 0));
}
