#include "shell/views/CProcessorView.h"

#include <QDebug>

#include "controls/edit/DateEdits.h"
#include "core/AppMessages.h"
#include "platform/UsersTurn.h"
#include "platform/windows/FrameUse.h"
#include "platform/windows/KeyboardStays.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/FormZoom.h"

CProcessorView::CProcessorView() = default;
CProcessorView::~CProcessorView() = default;

CChildFrame* CProcessorView::GetParentFrame() const {
  return qobject_cast<CChildFrame*>(platform::MdiFrame::around(this));
}

void CProcessorView::AttachProcessor(bool subscribe) {
  if (subscribe) theApp().RegisterProcessor(*this);
}

void CProcessorView::ApplyZoom() { zoomForm(*this, zoomType()); }

void CProcessorView::receive(const CApiReplyData& data) {
  const CChildFrame* frame = GetParentFrame();
  if (frame && frame->isClosed()) return;
  const platform::FrameUse use(this);
  CBaseLayout::receive(data);
}

void CProcessorView::hear(const ModelChanges& changes) {
  const CChildFrame* frame = GetParentFrame();
  if (!frame || frame->isClosed()) return;
  const platform::FrameUse use(this);
  const auto running = platform::Turn::now();
  const auto askedAt = running ? running->askedAt : std::chrono::milliseconds();
  const platform::Turn turn(platform::Turn::Others, askedAt);
  const platform::KeyboardStays stays;
  if (changes.days)
    for (DateEdit* date : findChildren<DateEdit*>()) date->followMarketDay();
  try {
    OnModelChanged(changes);
  } catch (const std::exception& error) {
    qWarning() << "A window has failed over a change:" << error.what();
  } catch (...) {
    qWarning() << "A window has failed over a change";
  }
}

qintptr CProcessorView::onMessage(platform::Message& message) {
  switch (message.id) {
    case WM_APP_REFRESH:
      OnRefresh(message.wParam, message.lParam);
      break;
    case WM_APP_LANGUAGE_CHANGED:
      OnLanguageChanged();
      break;
    case WM_APP_LAYOUT_LOCK:
      EnableMoveResize(message.wParam);
      break;
    case WM_APP_ZONE_SWITCH:
      OnZoneSwitch();
      break;
  }
  return 0;
}
