#include "orders/book/LastOrder.h"

#include <algorithm>
#include <ranges>

#include "model/options/CurrentOptions.h"
#include "model/records/WholeOrder.h"
#include "orders/change/Dialogs.h"
#include "platform/UsersTurn.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/requests/RequestWatch.h"

namespace {

RequestWatch& sentRequests() { return theApp().mainFrame().requestWatch(); }
const COrderStorage& knownOrders() { return theModel().orders; }

// True once the user has confirmed the cancellation: the next press of the key is then for another order. When nothing
// was asked, it may be a second press for this one.
bool isCancelConfirmed(const COrders& order) {
  return currentOptions().confirmCancel && sentRequests().isCancelling(order);
}

std::vector<COrders*> candidates(Zone zone, bool COrders::*may) {
  std::vector<COrders*> orders = knownOrders().GetZoneOrders(zone);
  std::erase_if(orders, [may](const COrders* order) { return !isAllowed(*order, may) || isCancelConfirmed(*order); });
  // A stop order that waits for its price can be released, too, but would trade at once: the key is not for those.
  if (may == &COrders::CanRelease) std::erase_if(orders, std::not_fn(isHeld));
  return orders;
}

// The user's own orders that were sent after this one; all of them, if it was not sent from this program, or is null.
auto sentAfter(const COrders* order, const std::vector<OwnOrder*>& latestFirst) {
  const auto isThis = [order](const OwnOrder* own) { return order && own->is(*order); };
  return std::ranges::subrange(latestFirst.begin(), std::ranges::find_if(latestFirst, isThis));
}

bool isWorking(const OwnOrder& own) {
  return std::ranges::any_of(knownOrders().GetZoneOrders(own.zone),
                             [&own](const COrders* order) { return order->CanCancel && own.is(*order); });
}

}  // namespace

bool hasListJustChanged() {
  return platform::pressedAt() - knownOrders().lastOrderAddedOrEndedAt() < platform::kTimeToSee;
}

MeantOrder lastOrder(Zone zone, bool COrders::*may) {
  const std::vector<OwnOrder*> own = sentRequests().ownOrders().latestFirst(zone);
  const std::vector<COrders*> orders = candidates(zone, may);
  const auto age = [&](const COrders* order) { return std::pair(sentAfter(order, own).size(), -numberOf(order)); };
  const auto last = std::ranges::min_element(orders, {}, age);
  if (last == orders.end()) return {};

  const auto since = sentAfter(*last, own);
  const auto isFateKnown = [](const OwnOrder* one) { return one->isFateKnown || isWorking(*one); };
  const bool areFatesKnown = std::ranges::all_of(since, isFateKnown) && !sentRequests().isOrderExpected(zone);
  const bool isOwn = since.size() < own.size();
  return {*last, areFatesKnown && (isOwn || !hasListJustChanged()), own.empty() ? 0 : own.front()->tag};
}

void noteKnownResults(const COrders& last) {
  const auto all = sentRequests().ownOrders().latestFirst(*Zone::named(last.Zone));
  for (OwnOrder* own : sentAfter(&last, all)) own->isFateKnown |= !own->isOnItsWay() && !isWorking(*own);
}

MeantOrder firstOrder(Zone zone) {
  const std::vector<COrders*> orders = candidates(zone, &COrders::CanCancel);
  const auto first = std::ranges::min_element(orders, {}, numberOf);
  return first == orders.end() ? MeantOrder() : MeantOrder{*first, !hasListJustChanged()};
}

bool isOrderOnItsWay(Zone zone, const COrders* after) {
  const std::vector<OwnOrder*> own = sentRequests().ownOrders().latestFirst(zone);
  return sentRequests().isOrderExpected(zone) || std::ranges::any_of(sentAfter(after, own), &OwnOrder::isOnItsWay);
}
