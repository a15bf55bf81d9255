#include "shell/views/TabFrame.h"

#include "controls/tab/CTabWnd.h"
#include "core/AppMessages.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/LayoutKeeper.h"

namespace {

QString edgesOf(const QRect& r) {
  return QStringLiteral("%1,%2,%3,%4").arg(r.y()).arg(r.x()).arg(r.y() + r.height()).arg(r.x() + r.width());
}

}  // namespace

bool TabPage::isShown() const { return GetParentFrame() && GetParentFrame()->GetActiveView() == this; }

qintptr TabPage::onMessage(platform::Message& message) {
  if (message.id != WM_USER_TAB_PAGE_ACTIVE) return CProcessorView::onMessage(message);
  if (GetParentFrame()) OnTabPageActive(message.wParam);
  return 0;
}

TabFrame::TabFrame(platform::MdiArea& area, const WindowRow& row, TabFrameSpec description)
    : CChildFrame(area, row), description_(std::move(description)), tabs_(new CTabWnd) {
  for (const TabFrameSpec::Tab& tab : description_.pages) {
    pages_.push_back(tab.make());
    tabs_->AddView(pages_.back(), textOf(tab.name));
  }
  tabs_->SetActiveTab(0);  // before setContent: without a frame, no page gets OnTabPageActive
  setContent(tabs_);
  connect(tabs_, &CTabWnd::activeTabChanged, this, &MdiFrame::updateCaption);
}

CProcessorView* TabFrame::GetActiveView() const { return qobject_cast<CProcessorView*>(tabs_->activePage()); }

QString TabFrame::title() const { return textOf(description_.title); }

std::optional<look::Icon> TabFrame::icon() const { return description_.icon; }

QString TabFrame::positionKey() const { return QLatin1String("HV_POS_") + QLatin1String(row().positionKey); }

bool TabFrame::takeKey(const QKeyEvent& key) {
  if (!description_.closesOnEscape || key.key() != Qt::Key_Escape) return false;
  if (!isLocked()) postClose();
  return true;
}

// Saves the window's place on the desktop, to which it returns, and behind it the place on the screen.
void TabFrame::closed() {
  CChildFrame::closed();
  const QRect onScreen(mapToGlobal(QPoint()), size());
  theApp().layout().note(positionKey(), edgesOf(place()) + u',' + edgesOf(onScreen));
}

qintptr TabFrame::onMessage(platform::Message& message) {
  if (message.id == WM_APP_LANGUAGE_CHANGED)
    for (int i = 0; i < int(pages_.size()); ++i) tabs_->SetTabText(i, textOf(description_.pages[i].name));
  return CChildFrame::onMessage(message);
}
