#include "orders/book/OrderChoice.h"

#include <QScopedValueRollback>

#include <ranges>

#include "orders/book/JustEnded.h"
#include "platform/UsersTurn.h"
#include "resources/Text.h"
#include "shell/app/CurrentOptions.h"

namespace {

// That another order is selected. Who has cancelled the one before waits for its end; nobody waits for a fill.
constexpr std::chrono::milliseconds kGlance{300}, kLook = GridView::kTimeToSee;
constexpr std::chrono::seconds kTimeToNotice(9);  // that an order is not in this list, or no longer
constexpr std::chrono::seconds kTimeToRead(3);    // which one it is, before figures are typed for it

COrderStorage& storage() { return theApp().m_mainStorage.orders; }

}  // namespace

OrderChoice::OrderChoice(const QWidget& view, const BookDescription& book, CGridOrderBook& grid)
    : view_(view), book_(book), grid_(grid), remembered_(book.tabs.size()) {}

bool OrderChoice::isUserHere() const { return view_.isAncestorOf(view_.window()->focusWidget()); }

// Selected or not: who has sent it looks for it, and would send it again if the row that is selected held the list
// back.
void OrderChoice::lookOutForNewOrder(const QSet<COrders*>& changed) {
  const auto isNew = [this](const COrders* order) { return newOrderRef_ > 0 && order->BSOrderRef == newOrderRef_; };
  const auto found = std::ranges::find_if(changed, isNew);
  grid_.lookOutFor(found == changed.end() || isUserHere() ? nullptr : *found);
}

void OrderChoice::followList(int tab) {
  chooseNewOrder();
  chooseRemembered(tab);
}

// Only one that the user has just sent from here, not an automatic one or one from another device. An order that is
// still on its way to the exchange may come to this tab a moment later, and is waited for.
void OrderChoice::chooseNewOrder() {
  const int ref = std::exchange(newOrderRef_, 0);
  if (ref <= 0) return;
  newOrder_ = NewOrder::None;
  if (isUserHere()) return;  // the next key is meant for the order that they have chosen
  for (const COrders* order : storage().GetZoneOrders(book_.zone) | std::views::reverse) {
    if (order->BSOrderRef != ref) continue;
    if (!theApp().mainFrame().requestWatch().mayHavePlaced(*order)) return;
    const bool isWanted = book_.heedsListOptions && currentOptions().ordBookNewOrderHighlight;
    if (const int row = grid_.rowOf(*order); row >= 0) {
      if (!isWanted) return;
      grid_.choose(row);
      newOrder_ = NewOrder::Selected;
      return;
    }
    if (isWanted) newOrder_ = NewOrder::Elsewhere;
    if (orderStatusFamily(order->Status) == OrderStatusFamily::New) newOrderRef_ = ref;
    return;
  }
}

// What the user has selected stays selected, also when it comes back after a reload.
void OrderChoice::chooseRemembered(int tab) {
  if (!grid_.selectedRows().empty()) awaitsLatest_ = false;
  if (grid_.isEmpty() || !grid_.selectedRows().empty()) return;
  const bool isNew = remembered_[size_t(tab)].isEmpty();  // and its first row is about to be another one
  awaitsLatest_ |= isNew && theApp().mainFrame().requestWatch().isOrderOnItsWay(book_.zone);
  if (awaitsLatest_) return chooseLatest();
  // Another tab shows the order that was selected there last; after a reload, all are as they were.
  const QStringList numbers = platform::isUserActing() ? remembered_[size_t(tab)].mid(0, 1) : remembered_[size_t(tab)];
  std::vector<int> rows;
  for (const QString& number : numbers)
    if (const COrders* order = storage().GetDisplayOrder(number); order && grid_.rowOf(*order) >= 0)
      rows.push_back(grid_.rowOf(*order));
  const QScopedValueRollback keepsWaiting(newOrderRef_);
  if (numbers.isEmpty())
    grid_.chooseFirstIfNone();
  else if (!rows.empty())
    grid_.chooseAsBefore(rows);
}

void OrderChoice::chooseLatest() {
  // The user's own, if there is one: another device or an automatic sale may have placed a newer one this moment.
  RequestWatch& sent = theApp().mainFrame().requestWatch();
  awaitsLatest_ = sent.isOrderOnItsWay(book_.zone);
  if (awaitsLatest_) return grid_.clearSelection();  // the next key would be for the order before it
  const bool isAsked = currentOptions().confirmCancel;
  // Who was not asked before an order was cancelled may press the same keys again, since it takes so long.
  const auto mayBeMeant = isAsked ? hasJustEnded : hasJustEndedAnyhow;
  const COrders *chosen = nullptr, *gone = nullptr;
  std::pair<bool, int> latest, ended, elsewhere;
  const auto sentSince = std::max(platform::steadyNow() - kTimeToNotice, toldElsewhereAt_);
  // The latest first, so that hardly any other is looked at closely.
  for (const COrders* order : storage().GetZoneOrders(book_.zone) | std::views::reverse) {
    const std::pair rank(sent.mayHavePlaced(*order), order->BSOrderRef);
    if (rank > ended && mayBeMeant(*order)) {
      ended = rank;
      gone = order;
    }
    if (!order->isLinked() || !order->CanCancel || rank <= latest) continue;
    if (grid_.rowOf(*order) < 0) {
      if (!order->IsGroupChild && sent.hasPlacedSince(sentSince, *order)) elsewhere = std::max(elsewhere, rank);
      continue;
    }
    if (isAsked && sent.isCancelling(*order)) continue;  // whoever has confirmed that means another now
    latest = rank;
    chosen = order;
  }
  if (!grid_.isEmpty()) grid_.choose(chosen ? grid_.rowOf(*chosen) : 0);
  if (chosen && sent.isLost(*chosen)) sent.forgetLostOrder();  // the next key is for what they see
  // Another may be meant: that one is the latest, or was until now, or nobody can have seen this one.
  const bool isUnseen =
      chosen && !latest.first && storage().hasComeSince(platform::steadyNow() - GridView::kTimeToSee, *chosen);
  const bool isDoubtful = storage().isLoading() || newOrder_ == NewOrder::Elsewhere || !platform::isUserActing();
  const bool isInstead = ended > latest, isOwnCancel = isInstead && sent.cancelAskedAt(*gone);
  if (isUnseen || isDoubtful || (isInstead && !isOwnCancel)) grid_.doubtChoice();
  const bool isElsewhere = !isAsked && elsewhere > std::max(latest, ended);
  const bool isBeforeHalf = !isAsked && latest.first && isBeforeOtherHalf(*chosen);
  whyInstead_ = isElsewhere    ? Text::LastOrderNotInList
                : isInstead    ? Text::OrderHasEnded
                : isBeforeHalf ? Text::OrderFromElsewhere
                               : 0;
  insteadOfLatest_ = whyInstead_ ? grid_.selectedRecord() : nullptr;
  isNoticedAt_ = platform::steadyNow() + (isElsewhere ? kTimeToNotice : isOwnCancel ? kGlance : kLook);
  isReadAt_ = isElsewhere || isOwnCancel ? isNoticedAt_ : platform::steadyNow() + kTimeToRead;
}

std::optional<int> OrderChoice::whyOtherThanLatest(bool takesFigures) {
  const COrders* instead = std::exchange(insteadOfLatest_, nullptr);
  const auto now = platform::steadyNow();
  if (!instead || instead != grid_.selectedRecord() || now >= (takesFigures ? isReadAt_ : isNoticedAt_)) return {};
  if (whyInstead_ == Text::LastOrderNotInList) toldElsewhereAt_ = now;
  if (whyInstead_ == Text::OrderHasEnded) storage().forgetEnds();
  return whyInstead_;
}

// By a fill, say: it leaves most lists, as after a cancel.
bool OrderChoice::hasLostChosen(int tab) const {
  const COrders* order = storage().GetDisplayOrder(lastOn(tab));
  return order && grid_.rowOf(*order) < 0 && storage().hasEndedSince(platform::steadyNow() - kTimeToNotice, *order) &&
         !theApp().mainFrame().requestWatch().cancelAskedAt(*order);
}

void OrderChoice::selectionMoved(int tab) {
  if (platform::isUserActing()) newOrder_ = NewOrder::None;
  const auto selected = grid_.selectedRecords();
  const COrders* current = grid_.record(grid_.currentIndex().row());
  if (!selected.empty()) {
    QStringList numbers;
    for (const COrders* order : selected) numbers << order->OrderNo;
    if (const auto last = std::ranges::find(selected, current); last != selected.end())
      numbers.move(last - selected.begin(), 0);
    // The user has turned to another order: a new one that comes late must not take their next key.
    if (std::exchange(remembered_[size_t(tab)], numbers).value(0) != numbers[0]) newOrderRef_ = 0;
  }
}
