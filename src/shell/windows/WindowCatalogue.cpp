#include "shell/windows/WindowCatalogue.h"

#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"
#include "shell/views/CProcessorView.h"

namespace {

QString fullKey(const char* family, const char* name) {
  return *name ? QLatin1String(family) + QLatin1String(name) : QString();
}

}  // namespace

void WindowCatalogue::provide(WindowKind kind, ViewFactory view, FrameFactory frame) {
  entries_[size_t(kind)].view = std::move(view);
  entries_[size_t(kind)].frame = std::move(frame);
}

bool WindowCatalogue::isProvided(WindowKind kind) const {
  return entries_[size_t(kind)].view || entries_[size_t(kind)].frame;
}

CChildFrame* WindowCatalogue::open(WindowKind kind, CHalvexClientDoc document) {
  const Entry& entry = entries_[size_t(kind)];
  if (!isProvided(kind)) return nullptr;
  const WindowRow& row = this->row(kind);
  if (!document.side) document.side = row.side;

  platform::MdiArea& desktop = theApp().mainFrame().desktop();
  CChildFrame* frame = entry.frame ? entry.frame(desktop, row) : new CChildFrame(desktop, row);
  if (entry.view) frame->setContent(entry.view());
  for (CProcessorView* page : frame->GetPages()) {
    page->positionKey = fullKey("HV_POS_", row.positionKey);
    page->windowKey = fullKey("HV_W_", row.windowKey);
    page->columnKey = fullKey("HV_COL_", row.columnKey);
    page->instance = document.instance;
    page->SetDocument(document);
    page->OnInitialUpdate();
  }
  frame->fitContent();
  if (CProcessorView* view = frame->GetActiveView()) {
    view->RestoreLayout(*frame);
    view->ApplyZoom();
    if (!frame->isSizable()) frame->fitContent();  // what does not stretch is as large as it must be
    view->RestoreColumns();
  }
  frame->setLocked(!theApp().mainFrame().IsLayoutUnlocked());
  frame->activate();
  return frame;
}

CChildFrame* WindowCatalogue::openOrRaise(WindowKind kind, const CHalvexClientDoc& document) {
  Entry& entry = entries_[size_t(kind)];
  if (entry.single) {
    entry.single->activate();
    return entry.single;
  }
  entry.single = open(kind, document);
  if (entry.single) entry.single->whenClosed([&entry] { entry.single = nullptr; });
  return entry.single;
}

CChildFrame* WindowCatalogue::find(WindowKind kind) const { return entries_[size_t(kind)].single; }
