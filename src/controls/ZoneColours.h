#pragma once

#include "look/Look.h"
#include "model/ModelHost.h"
#include "platform/windows/MdiFrame.h"

inline const look::ZoneColours& coloursOf(Zone zone) { return zone.isGlobal() ? look::kZoneB : look::kZoneA; }

// Those of the window on the desktop that this is a part of; in a dialog, of the zone on screen.
inline look::ZoneColours coloursAround(const QWidget& part) {
  const platform::MdiFrame* frame = platform::MdiFrame::around(&part);
  return frame ? frame->colours() : coloursOf(ModelHost::current().GetZone());
}
