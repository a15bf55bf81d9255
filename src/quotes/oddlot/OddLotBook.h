// The odd-lot orders that brokers have put up for one stock, and which of them the user has traded against already.
#pragma once

#include <map>
#include <memory>
#include <set>
#include <vector>

#include "net/records/OddLotRecords.h"
#include "quotes/feed/StockQuote.h"

struct COddLotItem {
  quint64 orderId = 0;
  BookSide side = BookSide::Bid;
  qint32 price = 0;  // in thousandths
  quint32 quantity = 0;
  quint16 broker = 0;
  bool isListed = false;  // else it has been filled or withdrawn
};

// What the user is ready to trade: bids at this price or above, offers at it or below. Without a price or a highest
// quantity, nothing.
struct OddLotLimits {
  double price = 0;
  double lowestQuantity = 0, highestQuantity = 0;

  qint64 priceInThousandths() const { return qRound64(price * 1000); }
  bool admit(const COddLotItem& item) const;
};

class OddLotBook {
 public:
  using Items = std::vector<const COddLotItem*>;

  // A repeated record does no harm.
  void add(const OddLotOrderRecord& order);
  void remove(const OddLotGoneRecord& gone);
  // Called for a new connection, which lists all standing orders again. The list of sent orders stays.
  void removeAll();

  // The best price first, and at one price the largest. An item keeps its address as long as the book lives, so a
  // button that is being pressed never comes to stand for another order.
  const Items& side(BookSide side) const { return sides_[size_t(side)]; }
  // The orders within the limits that have not been traded against.
  std::vector<COddLotItem> due(BookSide side, const OddLotLimits& limits) const;

  void markSent(const COddLotItem& item) { sent_->insert(item.orderId); }
  bool isSent(const COddLotItem& item) const { return sent_->contains(item.orderId); }
  bool isListed(const COddLotItem& item) const;  // by now: `item` may be an earlier copy
  // Uses one list of sent orders with another book of the same stock, so that no order is traded against twice.
  void shareSentWith(const OddLotBook& other) { sent_ = other.sent_; }

 private:
  std::map<std::pair<quint64, BookSide>, COddLotItem> items_;
  std::array<Items, 2> sides_;
  std::shared_ptr<std::set<quint64>> sent_ = std::make_shared<std::set<quint64>>();
};
