#include "quotes/oddlot/OddLotBook.h"

#include <algorithm>

namespace {

BookSide oddLotSide(quint16 code) { return code == 0 ? BookSide::Bid : BookSide::Ask; }

bool standsBefore(const COddLotItem* a, const COddLotItem* b) {
  if (a->price == b->price) return a->quantity > b->quantity;
  return a->side == BookSide::Bid ? a->price > b->price : a->price < b->price;
}

}  // namespace

bool OddLotLimits::admit(const COddLotItem& item) const {
  const qint64 limit = priceInThousandths();
  if (limit <= 0 || highestQuantity == 0 || item.price <= 0) return false;
  const bool isPriceGood = item.side == BookSide::Bid ? item.price >= limit : item.price <= limit;
  return isPriceGood && item.quantity >= lowestQuantity && item.quantity <= highestQuantity;
}

void OddLotBook::add(const OddLotOrderRecord& order) {
  const BookSide side = oddLotSide(order.side);
  COddLotItem& item = items_[{order.orderId, side}];
  if (item.isListed) return;
  item = {order.orderId, side, qint32(order.price), order.quantity, order.broker, true};
  Items& items = sides_[size_t(side)];
  items.insert(std::ranges::upper_bound(items, &item, standsBefore), &item);
}

void OddLotBook::remove(const OddLotGoneRecord& gone) {
  const auto found = items_.find({gone.orderId, oddLotSide(gone.side)});
  if (found == items_.end()) return;
  COddLotItem& item = found->second;
  item.isListed = false;
  std::erase(sides_[size_t(item.side)], &item);
}

void OddLotBook::removeAll() {
  for (auto& [key, item] : items_) item.isListed = false;
  sides_ = {};
}

bool OddLotBook::isListed(const COddLotItem& item) const {
  const auto found = items_.find({item.orderId, item.side});
  return found != items_.end() && found->second.isListed;
}

std::vector<COddLotItem> OddLotBook::due(BookSide which, const OddLotLimits& limits) const {
  std::vector<COddLotItem> due;
  for (const COddLotItem* item : side(which))
    if (limits.admit(*item) && !isSent(*item)) due.push_back(*item);
  return due;
}
