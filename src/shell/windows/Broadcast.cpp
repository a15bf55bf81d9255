#include "shell/windows/Broadcast.h"

#include <QPointer>

#include "core/AppMessages.h"
#include "model/ModelHost.h"
#include "platform/windows/MdiArea.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CProcessorView.h"

namespace {

// Keeps the order in which the windows lie on each other. They are hidden from the lowest up: when the active one is
// hidden at last, the topmost of those that stay becomes active.
void showWindowsOfZone(const platform::MdiArea& desktop, Zone zone) {
  const std::vector<platform::MdiFrame*> frames = desktop.frames();
  const auto belongs = [&](const platform::MdiFrame* frame) {
    const auto* window = qobject_cast<const CChildFrame*>(frame);
    return !window || window->row().isInEveryZone() || window->row().isInZone(zone);
  };
  for (platform::MdiFrame* frame : frames)
    if (belongs(frame)) frame->show();
  for (auto frame = frames.rbegin(); frame != frames.rend(); ++frame)
    if (!belongs(*frame)) (*frame)->hide();
  if (desktop.activeFrame()) return;
  for (platform::MdiFrame* frame : frames)
    if (!frame->isHidden() && frame->state() != platform::MdiFrame::State::Minimised) return frame->activate();
}

}  // namespace

void broadcastToChildren(const platform::MdiArea& desktop, int message, qintptr wParam, qintptr lParam) {
  if (message == WM_APP_ZONE_SWITCH) showWindowsOfZone(desktop, ModelHost::current().GetZone());
  for (const platform::MdiFrame* frame : desktop.frames()) platform::post(frame->targetId(), message, wParam, lParam);
}

void broadcastChanges(const platform::MdiArea& desktop, const ModelChanges& changes) {
  std::vector<QPointer<CProcessorView>> pages;  // any of them may close while others are told
  for (const platform::MdiFrame* child : desktop.frames())
    if (const auto* frame = qobject_cast<const CChildFrame*>(child))
      for (CProcessorView* page : frame->GetPages()) pages.emplace_back(page);
  for (const auto& page : pages)
    if (page) page->hear(changes);
}
