// Orders of the user DEMO that are made at the practice market, as if they had placed them somewhere else.
#pragma once

#include "practice/PracticeMarket.h"

inline const QString kDemoAccount = QStringLiteral("880101");

// A limit order that has not been placed yet: `market.orders.place(demoOrder(market, 'B', "00728", 2000, 41))`.
inline Order demoOrder(PracticeMarket& market, char side, const char* symbol, double quantity, double price) {
  Order order;
  order.account = market.accounts.find(kDemoAccount, QStringLiteral("M"));
  order.instrument = market.instruments.find(QStringLiteral("HKG"), QLatin1String(symbol));
  order.isBuy = side == 'B';
  order.type = QStringLiteral("LL");
  order.quantity = quantity;
  order.price = toPrice(price);
  order.set(Order::TriggerCondition, '0');
  return order;
}

// The same in the United States, for the global account.
inline Order demoUsOrder(PracticeMarket& market, char side, const char* symbol, double quantity, double price) {
  Order order = demoOrder(market, side, symbol, quantity, price);
  order.account = market.accounts.find(kDemoAccount, QStringLiteral("MG"));
  order.instrument = market.instruments.find(QStringLiteral("USEX"), QLatin1String(symbol));
  order.type = QStringLiteral("PL");
  return order;
}
