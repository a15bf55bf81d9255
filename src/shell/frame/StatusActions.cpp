#include "shell/frame/StatusActions.h"

#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CCertificateDlg.h"
#include "shell/frame/CMainFrame.h"

namespace {

constexpr int kAdditionalServices = 32887;

void onNotice(CMainFrame& frame, StatusBar::Notice notice) {
  if (!frame.statusPanes().isWaiting(notice)) return;
  switch (notice) {
    case StatusBar::Alerts:
      frame.ShowPriceAlerts();
      break;
    case StatusBar::Services:
      frame.RunCommand(kAdditionalServices);
      break;
    case StatusBar::HotPicks:
      if (frame.IsLayoutUnlocked()) theApp().OpenHotPickList(true);
      break;
    case StatusBar::NoticeCount:
      break;
  }
}

void showCertificate() {
  const QSslCertificate certificate = theApp().serverCertificate();
  if (!certificate.isNull()) CCertificateDlg(certificate).exec();
}

}  // namespace

void connectStatusBar(CMainFrame& frame) {
  StatusBar& bar = frame.statusPanes();
  QObject::connect(&bar, &StatusBar::clockClicked, &frame, [&] {
    if (frame.IsLayoutUnlocked()) theApp().OpenWindow(WindowKind::ClockView);
  });
  QObject::connect(&bar, &StatusBar::noticeClicked, &frame, [&](StatusBar::Notice notice) { onNotice(frame, notice); });
  QObject::connect(&bar, &StatusBar::certificateWanted, &frame, showCertificate);
  QObject::connect(&bar, &StatusBar::basicPricePageWanted, &frame, [&] { frame.RunCommand(kBasicPriceNotice); });
  QObject::connect(&bar, &StatusBar::northboundPageWanted, &frame, [&] { frame.RunCommand(kNorthboundNotice); });
}
