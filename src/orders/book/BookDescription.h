// What one order book has or does differently from another, as far as values can say it.
#pragma once

#include <chrono>
#include <vector>

#include "model/Zone.h"

struct BookTab {
  static constexpr int Whole = 0;  // all that is not hidden

  int shows;  // Whole, or one of COrders::Tab
  int textId;
};

struct BookDescription {
  Zone zone;
  std::vector<BookTab> tabs;
  // How long the next step waits after one of the price; and whether steps of the quantity take part in that.
  std::chrono::milliseconds stepLock{};
  bool locksLotSteps = false;
};
