#include "shell/windows/WindowCatalogue.h"

#include "platform/windows/FrameUse.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/LayoutKeeper.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"
#include "shell/views/CProcessorView.h"

namespace {

// Where a new frame stands until a saved place is found. No saved place is so far out.
constexpr QPoint kNowhere{-40000, -40000};

QString fullKey(const char* family, const char* name) {
  return *name ? QLatin1String(family) + QLatin1String(name) : QString();
}

}  // namespace

void WindowCatalogue::provide(WindowKind kind, ViewFactory view, FrameFactory frame) {
  entries_[kind].view = std::move(view);
  entries_[kind].frame = std::move(frame);
}

void WindowCatalogue::giveKeys(CProcessorView& view, const WindowRow& row) {
  view.positionKey = fullKey("HV_POS_", row.positionKey);
  view.windowKey = fullKey("HV_W_", row.windowKey);
  view.columnKey = fullKey("HV_COL_", row.columnKey);
}

CChildFrame* WindowCatalogue::open(WindowKind kind, CHalvexClientDoc document,
                                   const std::function<void(CChildFrame&)>& created) {
  const Entry& entry = entries_[kind];
  if (!entry.view && !entry.frame) return nullptr;
  const WindowRow& row = this->row(kind);
  if (!document.side) document.side = row.side;

  platform::MdiArea& desktop = theApp().mainFrame().desktop();
  CChildFrame* frame = entry.frame ? entry.frame(desktop, row) : new CChildFrame(desktop, row);
  frame->setPlace({kNowhere, frame->place().size()});
  if (entry.view) frame->setContent(entry.view());
  const platform::FrameUse use(frame);  // a view may open a dialog as it starts, and be closed meanwhile
  if (created) created(*frame);
  for (CProcessorView* page : frame->GetPages()) {
    giveKeys(*page, row);
    page->instance = document.instance;
    page->SetDocument(document);
    page->OnInitialUpdate();
    if (frame->isClosed()) return nullptr;
  }
  frame->fitContent();
  if (CProcessorView* view = frame->GetActiveView()) {
    view->RestoreLayout(*frame);
    frame->applyRestoredZoom();
    view->RestoreColumns();
  }
  WindowPlaces& places = theApp().layout().places();
  frame->place().topLeft() == kNowhere ? places.place(*frame) : places.bringIntoSight(*frame);
  frame->setLocked(!theApp().mainFrame().IsLayoutUnlocked());
  frame->activate();
  return frame;
}

CChildFrame* WindowCatalogue::openOrRaise(WindowKind kind, const CHalvexClientDoc& document) {
  Entry& entry = entries_[kind];
  const platform::MdiFrame* pointed = WindowPlaces::underMouse();
  if (entry.single)
    entry.single->activate();
  else
    open(kind, document, [&entry](CChildFrame& frame) {
      entry.single = &frame;
      frame.whenClosed([&entry] { entry.single = nullptr; });
    });
  if (entry.single) theApp().layout().places().showBesideActive(*entry.single, pointed);
  return entry.single;
}

CChildFrame* WindowCatalogue::find(WindowKind kind) const {
  const auto entry = entries_.find(kind);
  return entry != entries_.end() ? entry->second.single : nullptr;
}
