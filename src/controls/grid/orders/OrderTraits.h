// How the columns of order lists look and sort.
#pragma once

#include "controls/grid/ColumnSpec.h"

class AIOrderRecord;
class COrders;

// Text or numbers, in colours of their own if wanted.
struct CGridColumnTraitOrders {
  SortAs sort = SortAs::Text;  // or Number
  QColor text, background;
  void operator()(const COrders&, CellLook& cell) const;
};

// Sorts by the time behind the text: 28 ordered, 29 put in, 30 expires, 31 last filled.
struct CGridColumnTraitOrdersDateTime {
  int id;
  double key(const COrders& order) const;
  void operator()(const COrders&, CellLook&) const {}
};

struct CGridColumnTraitOrderStatus {
  static constexpr SortAs sort = SortAs::Nothing;
  void operator()(const COrders& order, CellLook& cell) const;
};

// Sells come first. A selected row shows the side's colour, or stays as it is when asked.
struct CGridColumnTraitOrderSide {
  bool keepsColours = false;
  double key(const COrders& order) const;
  void operator()(const COrders& order, CellLook& cell) const;
};
struct CGridColumnAIOrderSideTrait {
  bool keepsColours = true;
  static constexpr SortAs sort = SortAs::Nothing;
  void operator()(const AIOrderRecord& order, CellLook& cell) const;
};

// Stands out from a selected row.
struct CGridColumnOrderSymbolTrail {
  void operator()(const auto&, CellLook& cell) const { cell.keepsColours = true; }
};
struct CGridColumnOrderOrderNoTrail {
  void operator()(const COrders& order, CellLook& cell) const;
};

// Buttons. One that cannot act on its order now is without life.
struct CGridColumnOrderUpDownBtnTrail {
  bool up;
  static constexpr SortAs sort = SortAs::Nothing;
  void operator()(const COrders& order, CellLook& cell) const;
};
struct CGridColumnOrder_X_BtnTrail {
  static constexpr SortAs sort = SortAs::Nothing;
  void operator()(const COrders& order, CellLook& cell) const;
};
struct CGridColumnAIOrderUpDownBtnTrail {
  bool up;
  static constexpr SortAs sort = SortAs::Nothing;
  void operator()(const AIOrderRecord& order, CellLook& cell) const;
};
struct CGridColumnAIOrder_X_BtnTrail {
  static constexpr SortAs sort = SortAs::Nothing;
  void operator()(const AIOrderRecord& order, CellLook& cell) const;
};
struct CGridColumnAIOrderReleaseBtnTrail {
  static constexpr SortAs sort = SortAs::Nothing;
  void operator()(const AIOrderRecord& order, CellLook& cell) const;
};
