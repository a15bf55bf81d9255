// The full order pad: balances beside the fields, and orders that wait for another instrument, an index or a time.
#pragma once

#include "orders/pad/COrderTicketView.h"

class COrderInputHKG : public COrderTicketView {
 public:
  COrderInputHKG();

 protected:
  void RestoreLayoutFields(const QStringList& fields) override;
};
