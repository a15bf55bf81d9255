// What an order would cost: the fees of the client's account, computed here.
#pragma once

#include "model/records/OrderRecords.h"
#include "model/requests/OrderRequestRecord.h"

struct FeeEstimate {
  explicit FeeEstimate(const OrderRequestRecord& order);

  double consideration;
  COrdersFees fees;  // with their names
  double netAmount;  // that is paid, or received for a sale
};
