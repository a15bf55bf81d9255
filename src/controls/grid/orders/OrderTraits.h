// How the columns of order lists look and sort.
#pragma once

#include "controls/grid/ColumnSpec.h"

class AIOrderRecord;
class COrders;

// For texts or numbers. The column can have its own colours.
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

// For the side of an order. Sells sort before buys. With `keepsColours`, the cell looks the same when its row is
// selected; else it has the colour of its side then.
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

// Keeps its colours when its row is selected.
struct CGridColumnOrderSymbolTrail {
  void operator()(const auto&, CellLook& cell) const { cell.keepsColours = true; }
};
struct CGridColumnOrderOrderNoTrail {
  void operator()(const COrders& order, CellLook& cell) const;
};

// Buttons for an order. A button that can't be used for this order now is painted without its face.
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
