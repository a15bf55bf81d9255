#pragma once

#include "look/Look.h"
#include "model/Zone.h"

inline const look::ZoneColours& coloursOf(Zone zone) { return zone.isGlobal() ? look::kZoneB : look::kZoneA; }
