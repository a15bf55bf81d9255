#include "shell/views/InSight.h"

#include <algorithm>

#include "controls/grid/GridView.h"
#include "platform/windows/MdiArea.h"
#include "platform/windows/PartInSight.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"
#include "shell/views/CProcessorView.h"
#include "shell/views/ProgramDialog.h"

namespace {

QRect placeIn(const CChildFrame& frame, const QWidget& part) { return {part.mapTo(&frame, QPoint()), part.size()}; }

// True when enough of the row is in sight to know its order.
bool isReadable(const QRect& row, const QRegion& seen) {
  constexpr int kEnough = 120;  // pixels of a wide row: the list may reach over the edge of the desktop
  return std::ranges::any_of(seen & row, [&](const QRect& part) {
    return part.width() >= std::min(row.width() / 2, kEnough) && GridView::isReadable(part.height(), row.height());
  });
}

QRect placeOfRow(const CChildFrame& frame, const GridView& list, int row) {
  const QRect all = placeIn(frame, *list.viewport());
  return {all.left(), all.top() + list.rowViewportPosition(row), all.width(), list.rowHeight(row)};
}

void bringForward(CChildFrame& frame) {
  frame.activate();
  ProgramDialog::keepClearOf(frame);
}

// Scrolls the desktop to a part of the window, which may reach over the desktop's edge.
void scrollDesktopTo(const CChildFrame& frame, const QRect& part) {
  const QPoint corner = frame.pos() + frame.area().sight().topLeft();
  if (frame.state() == CChildFrame::State::Normal) frame.area().scrollTo(part.translated(corner));
}

// True when some of the window and all of these fields are in sight.
bool isSeen(const CProcessorView& view, const QList<const QWidget*>& fields, const QRegion& seen) {
  constexpr QMargins kBorder(2, 2, 2, 2);  // of a field: it may be covered
  const CChildFrame& frame = *view.GetParentFrame();
  return seen.intersects(placeIn(frame, view)) && std::ranges::all_of(fields, [&](const QWidget* field) {
           return QRegion(placeIn(frame, *field) - kBorder).subtracted(seen).isEmpty();
         });
}

void bringIntoSight(const CProcessorView& view, const QList<const QWidget*>& fields) {
  CChildFrame& frame = *view.GetParentFrame();
  bringForward(frame);
  QRect all;
  for (const QWidget* field : fields) all |= placeIn(frame, *field);
  scrollDesktopTo(frame, all);
}

}  // namespace

bool ensureInSight(const CProcessorView& view, const QList<const QWidget*>& fields) {
  if (isSeen(view, fields, platform::partSeenAtPress(*view.GetParentFrame()))) return true;
  bringIntoSight(view, fields);
  CAlertDlg::Show(Text::PadWasCovered);
  return false;
}

bool isSelectionInSight(const CProcessorView& view, const GridView& list, const QRegion& seen) {
  const CChildFrame& frame = *view.GetParentFrame();
  const QRegion seenOfList = seen & placeIn(frame, *list.viewport());
  const std::vector<int> selected = list.selectedRows();
  return selected.empty() ||
         std::ranges::any_of(selected, [&](int row) { return isReadable(placeOfRow(frame, list, row), seenOfList); });
}

void showSelection(const CProcessorView& view, GridView& list) {
  CChildFrame& frame = *view.GetParentFrame();
  const int row = list.selectedRows().front();
  bringForward(frame);
  list.scrollTo(list.model()->index(row, 0));
  scrollDesktopTo(frame, placeOfRow(frame, list, row));
}

CChildFrame* orderPadInSight(Zone zone) {
  const auto isFirstFieldInSight = [](const CChildFrame& frame) {
    const CProcessorView& pad = *frame.GetActiveView();
    QList<const QWidget*> fields{pad.focusWidget()};
    fields.removeAll(nullptr);
    return isSeen(pad, fields, platform::partOnDesktop(frame));
  };
  std::vector<CChildFrame*> pads;
  for (platform::MdiFrame* child : theApp().mainFrame().desktop().frames()) {
    auto* frame = qobject_cast<CChildFrame*>(child);
    const bool isPad = frame && frame->row().isOrderPad() && frame->row().isInZone(zone);
    if (isPad && isFirstFieldInSight(*frame)) pads.push_back(frame);
  }
  // Usual pads come first, as special ones need more than a code. Then those that lie wholly on the desktop: for
  // another one, the desktop would scroll, and other windows would go out of sight.
  const auto best = std::ranges::max_element(pads, {}, [](const CChildFrame* frame) {
    return std::pair(!frame->row().isSpecialPad, frame->area().sightBesideBars().contains(frame->place()));
  });
  return best == pads.end() ? nullptr : *best;
}
