#include "controls/grid/orders/COrderBookList.h"

#include <algorithm>

int COrderBookList::GetColumnAt(int position) const {
  return position < 1 || position > int(columns.size()) ? -1 : columns[position - 1];
}

int COrderBookList::FindColumn(int id) const {
  const auto found = std::find(columns.begin(), columns.end(), id);
  return found == columns.end() ? 0 : int(found - columns.begin()) + 1;
}
