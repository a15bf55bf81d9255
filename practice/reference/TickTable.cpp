#include "practice/reference/TickTable.h"

#include <algorithm>
#include <map>

#include "practice/reference/DataTable.h"

const TickTable& TickTable::get(const QString& exchange, const QString& code) {
  static const std::map<QString, TickTable> tables = [] {
    std::map<QString, TickTable> made;
    for (const DataRow& row : DataTable::get("spreads").rows()) {
      made[row.text("Exchange") + u'/' + row.text("SpreadTableCode")].bands_.push_back(
          {toPrice(row.text("FromPrice")), toPrice(row.text("ToPrice")), toPrice(row.text("SpreadValue"))});
    }
    return made;
  }();
  const auto at = tables.find(exchange + u'/' + code);
  if (at == tables.end()) qFatal("There is no spread table %s of %s", qPrintable(code), qPrintable(exchange));
  return at->second;
}

bool TickTable::isValid(Price price) const {
  if (price == bands_.back().to) return true;
  for (const Band& band : bands_) {
    if (price >= band.from && price < band.to) return price % band.step == 0;
  }
  return false;
}

Price TickTable::oneUp(Price price) const {
  if (price < bands_.front().from) return bands_.front().from;
  for (const Band& band : bands_) {
    if (price < band.to) return std::min((price / band.step + 1) * band.step, band.to);
  }
  return bands_.back().to;
}

Price TickTable::oneDown(Price price) const {
  if (price > bands_.back().to) return bands_.back().to;
  for (auto band = bands_.rbegin(); band != bands_.rend(); ++band) {
    if (price > band->from) return std::max((price - 1) / band->step * band->step, band->from);
  }
  return bands_.front().from;
}

Price TickTable::up(Price price, int steps) const {
  while (steps-- > 0) price = oneUp(price);
  return price;
}

Price TickTable::down(Price price, int steps) const {
  while (steps-- > 0) price = oneDown(price);
  return price;
}

int TickTable::stepsBetween(Price a, Price b, int limit) const {
  int steps = 0;
  for (Price at = std::min(a, b); at < std::max(a, b) && steps < limit; ++steps) at = oneUp(at);
  return steps;
}
