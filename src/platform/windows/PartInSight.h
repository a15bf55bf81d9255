// Which part of a frame the user can see: what neither other frames, dialogs nor the edge of the desktop hide of it,
// from its own corner.
#pragma once

#include <QRegion>

namespace platform {

class MdiFrame;

QRegion partInSight(const MdiFrame& frame);
// The same, whatever dialogs lie over it.
QRegion partOnDesktop(const MdiFrame& frame);
// The same as the user saw it when they last pressed a key or button: a click brings its frame to the top.
QRegion partSeenAtPress(const MdiFrame& frame);

}  // namespace platform
