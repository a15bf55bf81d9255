// What the two answers to a question about cancelling do, as a second line on its buttons: "Cancel" alone could be
// taken for either.
#pragma once

#include "resources/Text.h"

class QPushButton;

struct Outcomes {
  int confirm, cancel;
  size_t count = 0;  // of the orders that are cancelled, shown behind `confirm`; 0: not shown

  constexpr Outcomes counting(size_t orders) const { return {confirm, cancel, orders}; }
};
inline constexpr Outcomes kOrderOutcomes{Text::CancelOrderTitle, Text::KeepOrder},
    kOrdersOutcomes{Text::CancelOrders, Text::KeepOrders}, kVoucherOutcomes{Text::CancelVoucher, Text::KeepVoucher};

void showOutcomes(QPushButton& confirm, QPushButton& cancel, const Outcomes& outcomes);
