#include "orders/book/OrderFilter.h"

#include "model/records/COrders.h"

QString paddedSymbol(const QString& code) {
  const QString digits = code.trimmed();
  return digits.isEmpty() ? digits : digits.rightJustified(5, u'0');
}

bool OrderFilter::MatchesFilterRow(const COrders& order) const {
  if (subject != Anything && !text.isEmpty()) {
    const QString& subjectText = subject == Exchange ? order.Exchange : subject == Symbol ? order.Symbol : order.Side;
    if ((subjectText == text) == isOther) return false;
  }
  if (figure == None) return true;
  const double shown = figure == Price ? order.Price : order.OrderQty;
  switch (comparison) {
    case Above:
      return shown > value;
    case Below:
      return shown < value;
    case Equal:
      break;
  }
  return value <= 0 || shown == value;
}
