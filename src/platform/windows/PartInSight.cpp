#include "platform/windows/PartInSight.h"

#include "platform/windows/Application.h"
#include "platform/windows/InsideDialog.h"
#include "platform/windows/MdiArea.h"

namespace platform {
namespace {

// The part of the frame that dialogs hide. They always lie above the desktop, and some stay open beside the work.
QRegion underDialogs(const MdiFrame& frame) {
  QRegion covered;
  for (const InsideDialog* dialog : dialogsOf<InsideDialog>(*frame.window()))
    if (dialog->isVisible()) covered += dialog->geometry();
  return covered.translated(frame.mapFrom(frame.window(), QPoint()));
}

}  // namespace

QRegion partInSight(const MdiFrame& frame) { return partOnDesktop(frame) - underDialogs(frame); }

QRegion partOnDesktop(const MdiFrame& frame) {
  if (frame.state() == MdiFrame::State::Minimised || frame.isHidden()) return {};
  QRegion seen = frame.area().viewport()->rect() & frame.geometry();
  for (const MdiFrame* above : frame.area().frames()) {
    if (above == &frame) break;
    if (!above->isHidden()) seen -= above->mask().translated(above->pos());  // without the unseen grip around it
  }
  return seen.translated(-frame.geometry().topLeft());
}

QRegion partSeenAtPress(const MdiFrame& frame) {
  const auto& raised = frame.area().raised();
  return raised.frame == &frame && raised.press == Application::presses() ? raised.seen : partInSight(frame);
}

}  // namespace platform
