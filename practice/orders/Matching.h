// What an order trades against what the market shows. Nothing here changes anything.
#pragma once

#include <vector>

#include "practice/orders/Order.h"

struct Execution {
  double quantity = 0;
  Price price = 0;
};

// On arrival: from the best level on, as far as the order's price goes.
std::vector<Execution> matchOnArrival(const Order& order);
// While it waits in the queue, when others have traded: through its price it is filled, at its price it gets a share.
Execution matchInQueue(const Order& order, const Quote::Trade& trade);

bool hasReached(Price price, char condition, Price trigger);
// The price that the order is to get when one part of the condition holds; 0 when none does.
Price actionPrice(const PriceCondition& condition, const Instrument& instrument);
