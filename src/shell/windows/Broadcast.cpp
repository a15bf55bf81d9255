#include "shell/windows/Broadcast.h"

#include "platform/windows/MdiArea.h"

void broadcastToChildren(const platform::MdiArea& desktop, int message, qintptr wParam, qintptr lParam) {
  for (const platform::MdiFrame* frame : desktop.frames()) platform::post(frame->targetId(), message, wParam, lParam);
}
