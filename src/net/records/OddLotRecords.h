// Orders for less than a board lot, which the market shows one by one. Prices are in thousandths.
#pragma once

#include "net/records/RecordFields.h"

struct OddLotOrderRecord {
  static constexpr char Type[] = "2114";
  qint32 code = 0;
  quint64 orderId = 0;
  quint32 price = 0;
  quint32 quantity = 0;
  quint16 broker = 0;
  quint16 side = 0;  // 0: a buyer's order, else a seller's

  static void fields(auto& at, auto& r) {
    at(62, r.code);
    at(66, r.orderId);
    at(74, r.price);
    at(78, r.quantity);
    at(82, r.broker);
    at(84, r.side);
  }
};

// The order has been filled or withdrawn.
struct OddLotGoneRecord {
  static constexpr char Type[] = "2115";
  qint32 code = 0;
  quint64 orderId = 0;
  quint16 side = 0;

  static void fields(auto& at, auto& r) {
    at(62, r.code);
    at(66, r.orderId);
    at(76, r.side);
  }
};

// What the stock costs in whole lots.
struct BoardPricesRecord {
  static constexpr char Type[] = "2118";
  qint32 code = 0;
  quint32 nominal = 0;
  quint32 bid = 0;
  quint32 ask = 0;

  static void fields(auto& at, auto& r) {
    at(52, r.code);
    at(56, r.nominal);
    at(60, r.bid);
    at(72, r.ask);
  }
};
