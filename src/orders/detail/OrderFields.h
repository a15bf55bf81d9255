// The fields of an order on the first page of its detail window.
#pragma once

#include <optional>

#include "controls/grid/LabelValueGrid.h"

class OrderPage;

// Two columns of equal length: what was ordered, and what has been done.
struct OrderFields {
  std::vector<LabelValueRow> left, right;
};
OrderFields orderFields(const OrderPage& page, std::optional<double> totalFees);

// The fields whose values are whole sentences.
std::vector<LabelValueRow> orderInstructions(const OrderPage& page);
