// The differences between the order books, as values.
#pragma once

#include <chrono>
#include <vector>

#include "model/Zone.h"

struct BookTab {
  static constexpr int Whole = 0;  // all orders that are not hidden

  int shows;  // Whole, or one of COrders::Tab
  int textId;
};

struct BookDescription {
  Zone zone;
  std::vector<BookTab> tabs;
  // How long a step of the price locks the order's next step, and whether steps of the quantity take part.
  std::chrono::milliseconds stepLock{};
  bool locksLotSteps = false;
};
