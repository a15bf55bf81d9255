// Sends a message or the model's changes to every window on the desktop.
#pragma once

#include <QtGlobal>

struct ModelChanges;

namespace platform {
class MdiArea;
}

// Posts the message to each child frame, hidden ones included; the frame hands it to its page or pages. Before a change
// of the zone is sent, the windows of the zone are shown.
void broadcastToChildren(const platform::MdiArea& desktop, int message, qintptr wParam = 0, qintptr lParam = 0);

// Reports the changes to each page of each frame at once: see CProcessorView::OnModelChanged.
void broadcastChanges(const platform::MdiArea& desktop, const ModelChanges& changes);
