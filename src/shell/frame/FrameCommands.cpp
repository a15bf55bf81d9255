#include "shell/frame/FrameCommands.h"

#include "core/Deployment.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAboutDlg.h"
#include "shell/frame/CMainFrame.h"
#include "shell/frame/LayoutCommands.h"
#include "shell/frame/NoticeRequests.h"
#include "shell/frame/WebPages.h"
#include "shell/views/CMdiBackground.h"

namespace {

void switchLanguage(CMainFrame& frame, int language) {
  CLogonInfo& logon = *theApp().m_pLogonInfo;
  if (logon.Language == language) return;
  logon.Language = language;
  logon.SaveLanguage();
  frame.RefreshLanguage();
}

// Returns when the user has unlocked it, or when the session is over: then the window stays hidden, and closes.
void lockScreen(CMainFrame& frame) {
  const bool wasMaximised = frame.isMaximized();
  frame.hide();
  theApp().session().lockScreen();
  if (theApp().m_bForcedOff) return;
  if (wasMaximised)
    frame.showMaximized();
  else
    frame.showNormal();
}

void openUserGuide() {
  openPage(Deployment::current().page("userGuide", theApp().GetLanguage()));
}

struct Row {
  int command;
  void (*run)(CMainFrame&);
};
constexpr Row kRows[] = {
    {32794, [](CMainFrame& f) { switchLanguage(f, 0); }},
    {32797, [](CMainFrame& f) { switchLanguage(f, 1); }},
    {32798, [](CMainFrame& f) { switchLanguage(f, 2); }},
    {32780, askToSaveLayout},
    {32781, askToLoadLayout},
    {32857, askToLoadDefaultLayout},
    {32813, [](CMainFrame& f) { f.ToggleLayoutLock(); }},
    {32784, lockScreen},
    {32800, [](CMainFrame& f) { f.PostClose(); }},
    {32839, [](CMainFrame& f) { f.SwitchZone(); }},
    {57650, [](CMainFrame& f) { f.desktop().cascade(); }},
    {57651, [](CMainFrame& f) { f.desktop().tile(); }},
    {57649, [](CMainFrame& f) { f.desktop().arrangeMinimised(); }},
    {57664, [](CMainFrame&) { CAboutDlg().exec(); }},
    // The window opens with the answer.
    {32803, [](CMainFrame& f) { f.SendRequest(BuildNoticeEffectiveRequest()); }},
    {32880, [](CMainFrame& f) { f.SendRequest(BuildAdsEffectiveRequest()); }},
    {32806, [](CMainFrame&) { openSettingPage("NorlaResearchURL"); }},
    {32837, [](CMainFrame&) { openSettingPage("NorlaFeedbackURL"); }},
    {32929, [](CMainFrame&) { openSettingPage("OrdersAlgoHelpURL"); }},
    {32930, [](CMainFrame&) { openSettingPage("InvestmentEduZoneURL"); }},
    {32866, [](CMainFrame&) { openUserGuide(); }},
};

}  // namespace

void attachFrameCommands(CMainFrame& frame) {
  for (const Row& row : kRows) theApp().m_commands.attach(row.command, [&] { row.run(frame); });
}
