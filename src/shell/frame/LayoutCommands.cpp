#include "shell/frame/LayoutCommands.h"

#include <algorithm>
#include <ranges>

#include "core/AppMessages.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/LayoutKeeper.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"
#include "shell/views/CProcessorView.h"

namespace {

QString placeOf(const QWidget& frame) {
  enum Shown { Normal = 1, Minimised, Maximised };
  const QRect place = frame.isMaximized() || frame.isMinimized() ? frame.normalGeometry() : frame.geometry();
  const Shown shown = frame.isMinimized() ? Minimised : frame.isMaximized() ? Maximised : Normal;
  return QStringLiteral("%1,%2,%3,%4;%5")
      .arg(place.top())
      .arg(place.left())
      .arg(place.top() + place.height())
      .arg(place.left() + place.width())
      .arg(shown);
}

// Closes all windows and opens the layout. Both are messages, so that the layout opens last.
void openAnew(CMainFrame& frame) {
  for (platform::MdiFrame* child : frame.desktop().frames()) child->postClose();
  platform::post(theApp().targetId(), WM_APP_OPEN_LAYOUT, 0, 1);
}

// Topmost first, and minimised windows last: those reopen in full size, and must lie below the others.
std::vector<const CProcessorView*> viewsOf(CMainFrame& frame) {
  std::vector<const CProcessorView*> views;
  for (const platform::MdiFrame* child : frame.desktop().frames())
    if (const auto* window = qobject_cast<const CChildFrame*>(child); window && window->GetActiveView())
      views.push_back(window->GetActiveView());
  std::ranges::stable_partition(views, [](const CProcessorView* view) {
    return view->GetParentFrame()->state() != platform::MdiFrame::State::Minimised;
  });
  return views;
}

// The name under which a window's entry is saved. Windows of one kind reopen from the lowest up, into the first slots,
// so their places are saved for those slots.
QString nameAtReopening(const QString& name, const CProcessorView& view,
                        const std::vector<const CProcessorView*>& all) {
  if (view.instance < 0 || !name.startsWith(view.positionKey + u'_')) return name;
  const auto below = std::ranges::find(all, &view) + 1;
  const auto slot = std::ranges::count(below, all.end(), view.positionKey, &CProcessorView::positionKey);
  return QStringLiteral("%1_%2").arg(view.positionKey).arg(slot);
}

// Makes the present places of all windows their own once a form has grown, with its language or with more parts: at
// their old places, the form would cover its neighbours. Not while a window is enlarged or the desktop is too small for
// the layout: the windows then stand differently only for a time.
void saveGrownForms(const std::vector<const CProcessorView*>& views) {
  const auto hasGrown = [](const CProcessorView* view) {
    const CChildFrame& frame = *view->GetParentFrame();
    return !frame.isSizable() && frame.place().size() != frame.home().size();
  };
  const auto isEnlarged = [](const CProcessorView* view) { return view->zoomType() > 0; };
  const QRect desktop = theApp().mainFrame().desktop().sight();
  const auto isBeyond = [&](const CProcessorView* view) { return !desktop.contains(view->GetParentFrame()->home()); };
  if (std::ranges::none_of(views, hasGrown) || std::ranges::any_of(views, isEnlarged)) return;
  if (std::ranges::any_of(views, isBeyond)) return;
  for (const CProcessorView* view : views)
    if (CChildFrame& frame = *view->GetParentFrame(); !theApp().layout().places().standsAside(frame))
      frame.setPlace(frame.place());
}

}  // namespace

void saveDesktop(CMainFrame& frame) {
  theApp().layout().replaceSaved();
  SettingsSync& settings = theModel().settings;
  const auto views = viewsOf(frame);
  saveGrownForms(views);
  QStringList windows;
  // The topmost view comes last, so that its columns are saved: windows of one kind share a setting for them.
  for (const CProcessorView* view : views | std::views::reverse) {
    if (!view->windowKey.isEmpty()) windows.prepend(view->windowKey);
    for (const auto& [name, value] : view->GetLayoutEntries(*view->GetParentFrame()))
      settings.SetPendingSetting(nameAtReopening(name, *view, views), value);
  }
  const QStringList open = windows;
  for (const QString& key : theApp().layout().keptKeys())
    if (!open.contains(key)) windows << key;  // a kept window may have opened since
  settings.SetPendingSetting(QStringLiteral("HV_W_Wnd"),
                             windows.join(u',') + QLatin1String(frame.IsLayoutUnlocked() ? ";Y" : ";N"));
  settings.SetPendingSetting(QStringLiteral("HV_POS_MnFrm"), placeOf(frame));
}

void askToSaveLayout(CMainFrame& frame) {
  if (!CMessageDlg::Ask(Text::ProductName, Text::ConfirmSaveLayout) || !theApp().layout().isOpen()) return;
  frame.SaveLayout();
  theModel().settings.FlushSettings([](bool taken) {
    // Without a link, the layout is sent with the next one.
    if (!taken && theApp().isConnected()) CAlertDlg::Show(kLayoutNotSaved);
  });
}

void askToLoadLayout(CMainFrame& frame) {
  if (!CMessageDlg::Ask(Text::ProductName, Text::ConfirmLoadLayout) || !frame.desktop().agreesToCloseAll()) return;
  theApp().m_bReloadingLayout = true;
  theApp().layout().loadSaved();
  openAnew(frame);
}

void askToLoadDefaultLayout(CMainFrame& frame) {
  if (!CMessageDlg::Ask(Text::ProductName, Text::ConfirmLoadDefaultLayout) || !frame.desktop().agreesToCloseAll())
    return;
  theApp().m_bReloadingLayout = true;
  frame.showMaximized();
  theApp().layout().loadDefault();
  openAnew(frame);
}
