// Orders that follow the market: conditions that change an order's price, and orders that the server keeps working.
#pragma once

#include <QString>

class COrdersAlgo;

// Attaches the conditions that are in use; the others are sent empty.
QString BuildOrdersAlgoInsert(const COrdersAlgo& conditions);
// Cancels the condition that the order waits for.
QString BuildOrdersAlgoCancel(const QString& orderNo, const QString& seqNo);

struct AutoAlgoParameters {
  int buySpread = 0, sellSpread = 0;  // in ticks, from the price of the last sale and purchase
  bool partialFill = false, loop = false;
  int maxLoop = 0;
  double bestPrice = 0;    // once the market reaches this price …
  double modifyPrice = 0;  // … the order's price changes to this one
  friend bool operator==(const AutoAlgoParameters&, const AutoAlgoParameters&) = default;
};
QString BuildOrdersModifyAutoAlgo(const QString& orderNo, const AutoAlgoParameters& parameters);
