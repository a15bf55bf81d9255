// The layout of a pad that lies across the desktop. Where the desktop is too narrow, the second half of the columns
// goes on below.
#pragma once

#include <array>

class COrderTicketView;
class QGridLayout;

struct LongPad {
  explicit LongPad(COrderTicketView& pad, int gap);

  std::array<QGridLayout*, 2> halves;
  QGridLayout* whole;  // holds both halves in its first cell
};
