#pragma once

#include "look/Look.h"
#include "model/ModelHost.h"
#include "platform/windows/MdiFrame.h"

inline const look::ZoneColours& coloursOf(Zone zone) { return zone.isGlobal() ? look::kZoneB : look::kZoneA; }

// The colours of the window on the desktop in which this part lies. In a dialog, those of the zone that is on screen.
inline look::ZoneColours coloursAround(const QWidget& part) {
  const platform::MdiFrame* frame = platform::MdiFrame::around(&part);
  return frame ? frame->colours() : coloursOf(ModelHost::current().GetZone());
}
