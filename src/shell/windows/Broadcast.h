// Tells every window on the desktop something.
#pragma once

#include <QtGlobal>

namespace platform {
class MdiArea;
}

// Posts the message to each child frame, hidden ones included; the frame hands it to its page or pages. When the zone
// has changed, its windows are on screen before they hear of it.
void broadcastToChildren(const platform::MdiArea& desktop, int message, qintptr wParam = 0, qintptr lParam = 0);
