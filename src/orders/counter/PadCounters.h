// Places orders from quote windows (odd lots, the grey-market mart) as an order pad does: with the same checks,
// confirmation, guard against repeats, and wait for the answer.
#pragma once

#include "trading/OrderCounter.h"

class PadCounters : public OrderCounters {
 public:
  std::unique_ptr<OrderCounter> open(CProcessorView& window, QList<const QWidget*> mainFields) override;
};
