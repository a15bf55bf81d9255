#include "shell/frame/FrameCommands.h"

#include "core/Deployment.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/StartupChecks.h"
#include "shell/dialogs/CAboutDlg.h"
#include "shell/frame/CMainFrame.h"
#include "shell/frame/LayoutCommands.h"
#include "shell/frame/ScreenLock.h"
#include "shell/frame/WebPages.h"
#include "shell/views/CMdiBackground.h"
#include "shell/windows/Command.h"

namespace {

void switchLanguage(CMainFrame& frame, int language) {
  CLogonInfo& logon = *theApp().m_pLogonInfo;
  if (logon.Language == language) return;
  logon.Language = language;
  const bool isSaved = logon.SaveLanguage();
  frame.RefreshLanguage();
  if (!isSaved) StartupChecks::tellUnsavedSettings();
}

// Returns when the user has unlocked the screen, or when the session is over: the main window then stays hidden.
void lockScreen(CMainFrame& frame) {
  frame.screenLock().lock();
  theApp().session().lockScreen();
  frame.screenLock().unlock();
}

struct Row {
  Command command;
  void (*run)(CMainFrame&);
};
constexpr Row kRows[] = {
    {Command::English, [](CMainFrame& f) { switchLanguage(f, 0); }},
    {Command::TraditionalChinese, [](CMainFrame& f) { switchLanguage(f, 1); }},
    {Command::SimplifiedChinese, [](CMainFrame& f) { switchLanguage(f, 2); }},
    {Command::SaveLayout, askToSaveLayout},
    {Command::LoadLayout, askToLoadLayout},
    {Command::LoadDefaultLayout, askToLoadDefaultLayout},
    {Command::ToggleLayoutLock, [](CMainFrame& f) { f.ToggleLayoutLock(); }},
    {Command::LockApplication, lockScreen},
    {Command::Exit, [](CMainFrame& f) { f.PostClose(); }},
    {Command::SwitchZone, [](CMainFrame& f) { f.SwitchZone(); }},
    {Command::Cascade, [](CMainFrame& f) { f.desktop().cascade(); }},
    {Command::Tile, [](CMainFrame& f) { f.desktop().tile(); }},
    {Command::ArrangeIcons, [](CMainFrame& f) { f.desktop().arrangeMinimised(); }},
    {Command::About, [](CMainFrame&) { CAboutDlg().exec(); }},
    {Command::ResearchReport, [](CMainFrame&) { openSettingPage("NorlaResearchURL"); }},
    {Command::CustomerSuggestions, [](CMainFrame&) { openSettingPage("NorlaFeedbackURL"); }},
    {Command::AlgoModifyGuide, [](CMainFrame&) { openSettingPage("OrdersAlgoHelpURL"); }},
    {Command::InvestmentEduZone, [](CMainFrame&) { openSettingPage("InvestmentEduZoneURL"); }},
    {Command::UserGuide,
     [](CMainFrame&) { openPage(Deployment::current().page("userGuide", theApp().GetLanguage())); }},
};

}  // namespace

void attachFrameCommands(CMainFrame& frame) {
  for (const Row& row : kRows) theApp().m_commands.attach(row.command, [&] { row.run(frame); });
}
