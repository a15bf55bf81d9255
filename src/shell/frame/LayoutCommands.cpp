#include "shell/frame/LayoutCommands.h"

#include "core/AppMessages.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/GridProfiles.h"
#include "shell/app/LayoutKeeper.h"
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

// The windows close one after the other, as messages; the opening waits its turn behind them.
void openAnew(CMainFrame& frame) {
  for (platform::MdiFrame* child : frame.desktop().frames()) child->postClose();
  platform::post(theApp().targetId(), WM_APP_OPEN_LAYOUT, 0, 1);
}

}  // namespace

void saveDesktop(CMainFrame& frame) {
  SettingsSync& settings = theApp().m_mainStorage.settings;
  QStringList windows;
  for (platform::MdiFrame* child : frame.desktop().frames()) {
    const auto* childFrame = qobject_cast<CChildFrame*>(child);
    const CProcessorView* view = childFrame ? childFrame->GetActiveView() : nullptr;
    if (!view) continue;
    if (!view->windowKey.isEmpty()) windows << view->windowKey;
    for (const auto& [name, value] : view->GetLayoutEntries(*child)) settings.SetPendingSetting(name, value);
  }
  windows << theApp().layout().keptKeys();
  settings.SetPendingSetting(QStringLiteral("HV_W_Wnd"),
                      windows.join(u',') + QLatin1String(frame.IsLayoutUnlocked() ? ";Y" : ";N"));
  settings.SetPendingSetting(QStringLiteral("HV_POS_MnFrm"), placeOf(frame));
}

void askToSaveLayout(CMainFrame& frame) {
  if (!CMessageDlg::Ask(1000, 200121)) return;
  frame.SaveLayout();
  theApp().m_mainStorage.settings.FlushSettings();
}

void askToLoadLayout(CMainFrame& frame) {
  if (!CMessageDlg::Ask(1000, 200122)) return;
  theApp().m_bReloadingLayout = true;
  theApp().m_mainStorage.accounts.RestoreLayoutSettings();
  openAnew(frame);
}

void askToLoadDefaultLayout(CMainFrame& frame) {
  if (!CMessageDlg::Ask(1000, 200127)) return;
  theApp().m_bReloadingLayout = true;
  SettingsSync& settings = theApp().m_mainStorage.settings;
  settings.send(BuildAccountSettingsClearRequest(theApp().GetUserID(), QStringLiteral("POS")));
  settings.send(
      {{"HV_COL_OrdBkHK", ""}, {"HV_COL_OrdBkGlobal", ""}, {"HV_COL_InstBal", ""}, {"HV_COL_InstBalGlobal", ""}});
  ResetGridProfiles(theApp().m_mainStorage.accounts);
  ResetBalanceGridProfiles(theApp().m_mainStorage.accounts);
  frame.showMaximized();
  theApp().GetDefaultLayout();
  openAnew(frame);
}
