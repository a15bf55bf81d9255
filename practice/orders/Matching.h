// The trades of an order in the market's present state. These functions only calculate.
#pragma once

#include <vector>

#include "practice/orders/Order.h"

struct Execution {
  double quantity = 0;
  Price price = 0;
};

// Trades of a new order: from the best level on, up to the order's price.
std::vector<Execution> matchOnArrival(const Order& order);
// Called when others have traded: a waiting order is filled if they went through its price, and gets a share at it.
Execution matchInQueue(const Order& order, const Quote::Trade& trade);

bool hasReached(Price price, char condition, Price trigger);
// The order's new price when one part of the condition is met; 0 when none is.
Price actionPrice(const PriceCondition& condition, const Instrument& instrument);
