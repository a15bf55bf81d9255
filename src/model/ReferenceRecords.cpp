#include "model/ReferenceRecords.h"

ENTITY_SCHEMA(CZone, KEYS(Zone), FIELDS(DepositCutOffTime, WithdrawCutOffTime))
