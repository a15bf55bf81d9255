// Puts TimeInForceFields into a pad, as its fields PadField::TimeInForce and PadField::Expiry.
#pragma once

#include "orders/pad/PadPart.h"
#include "orders/parts/TimeInForceFields.h"

class Validity : public PadPart {
 public:
  explicit Validity(COrderTicketView& pad);

 private:
  void cleared() override { fields_.reset(); }
  void exchangeChanged() override { fields_.date->followMarketDay(); }
  void addTo(OrderDraft& order) override { fields_.readInto(order); }

  TimeInForceFields fields_;
};
