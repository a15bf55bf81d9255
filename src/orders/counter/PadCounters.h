// Sends the orders of windows that are no pads like those of the pads: with the same checks, confirmation, guard
// against repeats, and wait for the answer.
#pragma once

#include "trading/OrderCounter.h"

class PadCounters : public OrderCounters {
 public:
  std::unique_ptr<OrderCounter> open(CProcessorView& window, QList<const QWidget*> mainFields) override;
};
