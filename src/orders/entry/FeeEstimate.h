// What an order would cost: the fees of the client's account, computed here.
#pragma once

#include <QString>

#include "model/records/OrderRecords.h"
#include "model/requests/OrderSide.h"

class CAccountType;

struct FeeEstimate {
  FeeEstimate(const CAccountType& account, OrderSide side, const QString& exchange, const QString& symbol, double price,
              double quantity);

  double consideration;
  COrdersFees fees;  // with their names
  double netAmount;  // that is paid, or received for a sale
};
