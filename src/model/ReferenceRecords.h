// The lists that hold for everybody: exchanges, currencies, order types, fees and the like.
#pragma once

#include "model/EntitySchema.h"

class CZone : public Entity<CZone> {
 public:
  QString Zone;
  QString DepositCutOffTime, WithdrawCutOffTime;  // as the server writes them

  static const EntitySchema<CZone>& schema();
};
