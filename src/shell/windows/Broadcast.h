// Tells every window on the desktop something.
#pragma once

#include <QtGlobal>

struct ModelChanges;

namespace platform {
class MdiArea;
}

// Posts the message to each child frame, hidden ones included; the frame hands it to its page or pages. When the zone
// has changed, its windows are on screen before they hear of it.
void broadcastToChildren(const platform::MdiArea& desktop, int message, qintptr wParam = 0, qintptr lParam = 0);

// Each page of each frame hears of them at once: see CProcessorView::OnModelChanged.
void broadcastChanges(const platform::MdiArea& desktop, const ModelChanges& changes);
