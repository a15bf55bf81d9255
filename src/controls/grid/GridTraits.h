// The traits that any list may give its columns.
#pragma once

#include "controls/grid/ColumnSpec.h"

// For numbers: sorts by their value, and paints a zero in a soft colour.
struct NumberTrait {
  static constexpr SortAs sort = SortAs::Number;
  void operator()(const auto&, CellLook& cell) const { quietZero(cell); }
  static void quietZero(CellLook& cell);
};

// For numbers that may be negative. Those are red, which can be read only in bold and on white: the cell gets both.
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

// For gains and losses, which are always shown with their sign. The whole column is white.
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
