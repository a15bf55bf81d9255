// The conditions by which the user filters an order list, in addition to its tab.
#pragma once

#include <QString>

class COrders;

struct OrderFilter {
  enum Subject { Anything, Exchange, Symbol, Side };
  Subject subject = Anything;
  bool isOther = false;  // "<>": all but this
  QString text;          // an exchange, a code, or "B" or "S"; empty: no condition

  enum Figure { None, Price, Quantity };
  enum Comparison { Equal, Above, Below };
  Figure figure = None;
  Comparison comparison = Equal;
  double value = 0;

  bool MatchesFilterRow(const COrders& order) const;
  friend bool operator==(const OrderFilter&, const OrderFilter&) = default;
};

// A code as the exchange writes it: 5 is 00005.
QString paddedSymbol(const QString& code);
