// Orders from windows that are no pads go the pads' way: the same checks, confirmation, guard against repeats, and wait
// for the answer.
#pragma once

#include "trading/OrderCounter.h"

class PadCounters : public OrderCounters {
 public:
  std::unique_ptr<OrderCounter> open(CProcessorView& window, QList<const QWidget*> mainFields) override;
};
