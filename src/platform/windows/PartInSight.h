// What neither other frames nor the edge of the desktop hide of a frame, from its own corner.
#pragma once

#include <QRegion>

namespace platform {

class MdiFrame;

QRegion partInSight(const MdiFrame& frame);

}  // namespace platform
