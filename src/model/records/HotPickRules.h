// Whether a hot pick is to be shown.
#pragma once

#include "model/records/SystemRecords.h"

inline bool isInEffect(const CHotPick& pick, qint64 now) {
  return pick.Status == u"1" && pick.EffectiveFrom <= now && (pick.EffectiveTo == 0 || pick.EffectiveTo >= now);
}
