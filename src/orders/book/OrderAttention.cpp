#include "orders/book/OrderAttention.h"

#include "model/records/WholeOrder.h"
#include "orders/change/ChangeRequests.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/requests/WatchedRequests.h"

namespace {

std::vector<COrders*> withItsParts(COrders& order) {
  std::vector<COrders*> whole{&order};
  if (const CombinedOrder* group = theModel().orders.GetOrderGroup(order)) {
    whole.push_back(group->Summary);
    whole.insert(whole.end(), group->Children.begin(), group->Children.end());
  }
  return whole;
}

// Marks the orders as noted, and tells the windows that show them. False when there was nothing to note.
bool noteAll(const std::vector<COrders*>& orders) {
  CMainStorage& model = theModel();
  bool any = false;
  for (COrders* order : orders) {
    if (!order->NeedsAttention || order->AttentionNoted) continue;
    any = order->AttentionNoted = true;
    model.changes.orders.push_back(order);
  }
  if (any) model.tellChanges();
  return any;
}

}  // namespace

bool noteOrder(COrders& order) { return noteAll(withItsParts(order)); }

void hideOrders(const std::vector<COrders*>& orders, bool hidden) {
  if (orders.empty()) return;
  std::vector<COrders*> noted;
  for (COrders* order : orders) {
    const std::vector<COrders*> whole = isEndedAsOne(wholeOf(*order)) ? withItsParts(*order) : std::vector{order};
    noted.insert(noted.end(), whole.begin(), whole.end());
  }
  noteAll(noted);
  sendHide(orders, hidden);
}

// Sent for the main window, since a list of orders may close with its last one.
void sendHide(const std::vector<COrders*>& orders, bool hidden) {
  WatchedRequests(theApp().mainFrame(), RequestSubject::Record).send(hideRequest(orders, hidden));
}
