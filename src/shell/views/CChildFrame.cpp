#include "shell/views/CChildFrame.h"

#include "core/AppMessages.h"
#include "resources/icons/ResourceIcons.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CProcessorView.h"

CChildFrame::CChildFrame(platform::MdiArea& area, const WindowRow& row) : MdiFrame(area), row_(row) {}

CProcessorView* CChildFrame::GetActiveView() const { return qobject_cast<CProcessorView*>(content()); }

std::vector<CProcessorView*> CChildFrame::GetPages() const {
  CProcessorView* view = GetActiveView();
  return view ? std::vector{view} : std::vector<CProcessorView*>();
}

QWidget* CChildFrame::view() const {
  if (CProcessorView* page = GetActiveView()) return page;
  return MdiFrame::view();
}

std::optional<look::Icon> CChildFrame::icon() const {
  const CProcessorView* view = GetActiveView();
  return view && view->captionIcon ? resourceShape(view->captionIcon) : std::nullopt;
}

look::ZoneColours CChildFrame::colours() const {
  const bool isGlobal = row_.isInEveryZone() ? theApp().GetZone() == u"ZoneB" : row_.isInZone(u"ZoneB");
  return isGlobal ? look::kZoneB : look::kZoneA;
}

platform::MdiFrame::CaptionButtons CChildFrame::captionButtons() const {
  const CProcessorView* view = GetActiveView();
  if (!view) return {};
  const CHalvexClientApp& app = theApp();
  return {view->captionButtons.zoom, view->captionButtons.help, view->zoomType(),
          {app.GetText(104107), app.GetText(104108), app.GetText(104109)}};
}

void CChildFrame::zoomPressed(int level) {
  CProcessorView* view = GetActiveView();
  if (!view) return;
  view->SetZoomType(level);
  view->ApplyZoom();
  if (!isSizable()) fitContent();
  updateCaption();
}

void CChildFrame::helpPressed() {
  if (CProcessorView* view = GetActiveView()) view->ShowHelp();
}

void CChildFrame::activated() { theApp().NoteActiveWindow(*this); }

void CChildFrame::closed() {
  for (CProcessorView* page : GetPages()) page->SaveLayout(*this);
  for (const auto& forget : std::exchange(forget_, {})) forget();
}

qintptr CChildFrame::onMessage(platform::Message& message) {
  switch (message.id) {
    case WM_APP_LAYOUT_LOCK: setLocked(!message.wParam); break;
    case WM_APP_ZONE_SWITCH:
    case WM_APP_LANGUAGE_CHANGED:
    case WM_APP_API_DISCONNECTED:
    case WM_APP_REFRESH: break;
    default: return MdiFrame::onMessage(message);
  }
  for (const CProcessorView* page : GetPages())
    platform::send(page->targetId(), message.id, message.wParam, message.lParam);
  // Words of another language take another room.
  if (message.id == WM_APP_LANGUAGE_CHANGED && !isSizable()) fitContent();
  updateCaption();
  return 0;
}

// A form whose window can't be sized grows with what it has to show, such as a large balance.
bool CChildFrame::event(QEvent* event) {
  if (event->type() == QEvent::LayoutRequest && !isSizable() && content() && !isClosed()) {
    const QSize needed = content()->minimumSizeHint().expandedTo(content()->size());
    if (needed != content()->size() && state() == State::Normal) setContentSize(needed);
  }
  return MdiFrame::event(event);
}
