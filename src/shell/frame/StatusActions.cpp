#include "shell/frame/StatusActions.h"

#include "shell/app/CHalvexClientApp.h"
#include "shell/app/LogonChain.h"
#include "shell/frame/CCertificateDlg.h"
#include "shell/frame/CMainFrame.h"
#include "shell/windows/Command.h"

namespace {

void OnClockPaneClick(CMainFrame& frame) {
  if (frame.IsLayoutUnlocked()) theApp().OpenWindow(WindowKind::ClockView);
}

void OnServicesPaneClick(CMainFrame&) { theApp().m_commands.run(opening(WindowKind::AdditionalServicesView)); }

void OnHotPickPaneClick(CMainFrame& frame) {
  if (frame.IsLayoutUnlocked()) theApp().OpenHotPickList(true);
}

void OnAlertPaneClick(CMainFrame& frame) { frame.ShowPriceAlerts(); }

// These act only while something waits.
constexpr void (*kNoticeClicks[StatusBar::NoticeCount])(CMainFrame&) = {OnServicesPaneClick, OnHotPickPaneClick,
                                                                        OnAlertPaneClick};

void OnSecurePaneDblClick() {
  if (const auto certificate = theApp().serverCertificate()) CCertificateDlg(*certificate).exec();
}

void OnBmpDisclaimerClick() { theApp().m_commands.run(Command::BasicPriceNotice); }
void OnNorthboundDisclaimerClick() { theApp().m_commands.run(Command::NorthboundNotice); }

}  // namespace

void connectStatusBar(CMainFrame& frame) {
  StatusBar& bar = frame.statusPanes();
  QObject::connect(&bar, &StatusBar::clockClicked, &frame, [&] { OnClockPaneClick(frame); });
  QObject::connect(&bar, &StatusBar::noticeClicked, &frame, [&](StatusBar::Notice notice) {
    if (bar.isWaiting(notice)) kNoticeClicks[notice](frame);
  });
  QObject::connect(&bar, &StatusBar::missingDataClicked, &frame,
                   [] { theApp().logon().missingData().offerToAskAgain(); });
  QObject::connect(&bar, &StatusBar::certificateWanted, &frame, OnSecurePaneDblClick);
  QObject::connect(&bar, &StatusBar::basicPricePageWanted, &frame, OnBmpDisclaimerClick);
  QObject::connect(&bar, &StatusBar::northboundPageWanted, &frame, OnNorthboundDisclaimerClick);
}
