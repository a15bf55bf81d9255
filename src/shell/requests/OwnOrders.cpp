#include "shell/requests/OwnOrders.h"

#include <algorithm>

#include "core/XmlNode.h"
#include "platform/Clock.h"
#include "shell/app/CHalvexClientApp.h"

namespace {
const std::vector<COrders*>& ordersOf(Zone zone) { return theModel().orders.GetZoneOrders(zone); }
}  // namespace

qint64 numberOf(const COrders* order) { return order->OrderNo.toLongLong(); }

bool OwnOrder::is(const COrders& order) const {
  return !number.isEmpty() && (order.OrderNo == number || order.ROrderNo == number);
}

void OwnOrders::sent(qintptr tag, const QString& request) {
  const XmlNode order = XmlNode::parse(request);
  const Zone zone = theApp().GetZone();
  qint64 newest = 0;
  for (const COrders* before : ordersOf(zone)) newest = std::max(newest, numberOf(before));
  orders_.push_back({.tag = tag,
                     .zone = zone,
                     .symbol = order.attr("Symbol"),
                     .isBuy = order.attr("BuySell") == u"B",
                     .newestBefore = newest,
                     .request = request});
}

void OwnOrders::answered(qintptr tag, const QString& number) {
  for (OwnOrder& own : orders_) {
    const bool isAnswered = own.tag == tag, hasNumber = !number.isEmpty() && own.number == number;
    if (isAnswered && number.isEmpty()) own.refusedAt = platform::steadyNow();
    if (isAnswered == hasNumber) continue;
    own.number = isAnswered ? number : QString();  // before the answer, an equal order may have been given this number
    own.hasCome = false;
  }
}

void OwnOrders::givenUp(qintptr tag) {
  for (OwnOrder& own : orders_)
    if (own.tag == tag) own.isUnanswered = true;
}

void OwnOrders::cancelled(const QString& number) {
  for (OwnOrder& own : orders_)
    if (own.number == number) own.isFateKnown = true;
}

// Looks for the older orders first: if one of two equal orders has come, it counts as the older one.
bool OwnOrders::hasCome(qintptr tag) {
  for (OwnOrder& own : orders_) {
    if (!own.hasCome) lookFor(own);
    if (own.tag == tag) return own.hasCome;
  }
  return false;
}

OwnOrders::Fate OwnOrders::fateOf(const QString& request) {
  Fate fate = Fate::Answered;
  for (const OwnOrder& own : orders_)
    if (own.request == request && own.isUnanswered && !own.refusedAt)
      fate = std::max(fate, hasCome(own.tag) ? Fate::Listed : Fate::Unknown);
  return fate;
}

std::vector<OwnOrder*> OwnOrders::latestFirst(Zone zone) {
  std::vector<OwnOrder*> found;
  for (OwnOrder& own : orders_) {
    if (own.zone != zone) continue;
    if (!own.hasCome) lookFor(own);
    found.insert(found.begin(), &own);
  }
  return found;
}

void OwnOrders::lookFor(OwnOrder& own) const {
  if (own.refusedAt) return;
  const auto mayBeOwn = [&](const COrders* order) {
    const bool isAlike = own.symbol.isEmpty() || (own.symbol == order->Symbol && own.isBuy == order->IsBuy);
    return isAlike && numberOf(order) > own.newestBefore &&
           std::ranges::none_of(orders_, [order](const OwnOrder& other) { return other.is(*order); });
  };
  const auto isOwn = [&](const COrders* order) { return own.number.isEmpty() ? mayBeOwn(order) : own.is(*order); };
  const auto& orders = ordersOf(own.zone);
  const auto come = std::ranges::find_if(orders, isOwn);
  own.hasCome = come != orders.end();
  if (own.hasCome && own.number.isEmpty()) own.number = (*come)->OrderNo;
}
