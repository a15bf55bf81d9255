// The traits that any list may give its columns.
#pragma once

#include "controls/grid/ColumnSpec.h"

// A number: sorts as one, and is quiet while it is zero.
struct NumberTrait {
  static constexpr SortAs sort = SortAs::Number;
  void operator()(const auto&, CellLook& cell) const { quietZero(cell); }
  static void quietZero(CellLook& cell);
};

// A number that may be negative. Red is readable on white and in bold only, so such a cell gets both.
struct CGridColumnTraitNum {
  QColor negative = look::kDown;  // of the text; not set: as the row
  QColor negativeGround = look::kPaper;
  QColor positive;
  QColor positiveGround;

  static constexpr SortAs sort = SortAs::Number;
  void operator()(const auto&, CellLook& cell) const { paint(cell); }

 private:
  void paint(CellLook& cell) const;
};

// Gains and losses: always with their sign, on white in every row of the column.
struct SignedTrait {
  static constexpr SortAs sort = SortAs::Number;
  void operator()(const auto&, CellLook& cell) const { paint(cell); }

 private:
  static void paint(CellLook& cell);
};

// Every cell is a button with its text on it, or three dots where it has none.
struct CGridColumnButtonTrail {
  void operator()(const auto&, CellLook& cell) const {
    cell.kind = CellLook::Kind::Button;
    if (cell.text.isEmpty()) cell.icon = look::Icon::More;
  }
};
