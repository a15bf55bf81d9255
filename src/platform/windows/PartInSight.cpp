#include "platform/windows/PartInSight.h"

#include "platform/windows/Application.h"
#include "platform/windows/MdiArea.h"

namespace platform {

QRegion partInSight(const MdiFrame& frame) {
  if (frame.state() == MdiFrame::State::Minimised || frame.isHidden()) return {};
  QRegion seen = frame.area().viewport()->rect() & frame.geometry();
  for (const MdiFrame* above : frame.area().frames()) {
    if (above == &frame) break;
    if (!above->isHidden()) seen -= above->geometry();
  }
  return seen.translated(-frame.geometry().topLeft());
}

QRegion partSeenAtPress(const MdiFrame& frame) {
  const auto& raised = frame.area().raised();
  return raised.frame == &frame && raised.press == Application::presses() ? raised.seen : partInSight(frame);
}

}  // namespace platform
