// What an order would cost: the fees of the client's account, computed here.
#pragma once

#include "model/records/OrderRecords.h"
#include "model/requests/OrderRequestRecord.h"

struct FeeEstimate {
  explicit FeeEstimate(const OrderRequestRecord& order);

  double consideration;
  COrdersFees fees;  // with their names
  double netAmount;  // that is paid, or received for a sale

  // "N/A" while the fees have not been loaded: zeros would say that there are none.
  QString totalText() const;
  QString netText(const QString& currency = {}) const;  // "CNY " comes before an amount

 private:
  QString textOfSum(const QString& currency, double sum) const;
};
