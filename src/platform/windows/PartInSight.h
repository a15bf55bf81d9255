// Finds the part of a frame that the user can see: what neither other frames, dialogs nor the edge of the desktop hide.
// In the coordinates of the frame.
#pragma once

#include <QRegion>

namespace platform {

class MdiFrame;

QRegion partInSight(const MdiFrame& frame);
// The part that would be in sight if no dialog lay over the frame.
QRegion partOnDesktop(const MdiFrame& frame);
// The part that was in sight when the user last pressed a key or button. A click brings its frame to the top, and so
// shows more.
QRegion partSeenAtPress(const MdiFrame& frame);

}  // namespace platform
