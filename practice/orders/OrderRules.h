// What the market refuses, and with which words.
#pragma once

#include <optional>

#include "practice/orders/Order.h"

class PracticeMarket;

// Either a number that clients have a text for, or a code for which a service may help.
struct Refusal {
  QString errNo;
  QString code;
  QString description;
};

// Checks a new order.
std::optional<Refusal> refuseOrder(PracticeMarket& market, const Order& order);
// What the order needs beyond the account's buying power, in the account's currency; 0 when it has enough.
double missingMoney(PracticeMarket& market, const Order& order);
// The largest quantity in whole lots that this share of the buying power can pay, fees included.
double affordableShares(PracticeMarket& market, const Account& account, const Instrument& instrument, double price,
                        double ratio = 1);
// Reduces an order to what the account can pay or sell, if the account is set so.
void reduceToPossible(PracticeMarket& market, Order& order);

struct WantedChange {
  double quantity = 0;
  Price price = 0;
  std::optional<Price> triggerPrice, otherPrice, otherTrigger;
};
std::optional<Refusal> refuseChange(PracticeMarket& market, const Order& order, const WantedChange& wanted);
std::optional<Refusal> refuseCancel(const Order& order);
