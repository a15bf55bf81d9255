// The two lists that the design shows, with records of their own: an order book and a list of holdings.
#pragma once

#include "controls/grid/RecordGrid.h"

struct SampleOrder {
  QString status;
  look::Icon icon;
  QColor colour;
  bool buy;
  QString symbol, name, nameChinese;
  double price, quantity, filled, fillPrice, netAmount;
  int number;
  double trigger;
  QString triggerText, timeInForce;
  bool open;  // can be changed and cancelled
};

struct SampleHolding {
  QString symbol, name;
  double ledger, price, value, profit;
  int mark;
};

void fillOrders(RecordGrid<const SampleOrder>& grid, bool chinese);
void fillHoldings(RecordGrid<const SampleHolding>& grid, bool chinese);
