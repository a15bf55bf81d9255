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

// A new order, before it is taken.
std::optional<Refusal> refuseOrder(PracticeMarket& market, const Order& order);
// What the order needs beyond the account's buying power, in the account's currency; 0 when it has enough.
double missingMoney(PracticeMarket& market, const Order& order);
// In whole lots, with their fees, for this share of the account's buying power.
double affordableShares(PracticeMarket& market, const Account& account, const Instrument& instrument, double price,
                        double ratio = 1);
// An account may wish that an order for more than it can pay or sell becomes one for as much as it can.
void reduceToPossible(PracticeMarket& market, Order& order);

struct WantedChange {
  double quantity = 0;
  Price price = 0;
  std::optional<Price> triggerPrice, otherPrice, otherTrigger;
};
std::optional<Refusal> refuseChange(PracticeMarket& market, const Order& order, const WantedChange& wanted);
std::optional<Refusal> refuseCancel(const Order& order);
