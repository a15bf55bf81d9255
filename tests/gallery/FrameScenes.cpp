#include <QSslCertificate>
#include <QTemporaryFile>

#include "core/Deployment.h"
#include "gallery/Scenes.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAboutDlg.h"
#include "shell/dialogs/CConnectionDlg.h"
#include "shell/dialogs/CIdleTimeoutDlg.h"
#include "shell/frame/CCertificateDlg.h"
#include "shell/update/CDownloadDlg.h"
#include "shell/update/CUpgradeDlg.h"
#include "shell/update/DownloadProgress.h"

namespace {

UpdateInfoRecord sampleVersion() {
  static QTemporaryFile notes;
  if (!notes.isOpen() && notes.open()) {
    notes.write("<h3>Faster order books</h3><p>And a calmer desktop.</p>");
    notes.flush();
  }
  return {.version = "2.0.0.70", .releaseNotes = notes.fileName()};
}

}  // namespace

std::vector<Scene> frameScenes() {
  return {
      {"about", [] { CAboutDlg().exec(); }},
      {"connection", [] { CConnectionDlg(*theApp().m_pLogonInfo).exec(); }},
      {"idle", [] { CIdleTimeoutDlg(30).exec(); }},
      {"update-offer", [] { CDownloadDlg(sampleVersion()).DoModal(); }},
      {"update-progress",
       [] {
         DownloadProgress progress(sampleVersion());
         progress.setProgress(7'400'000, 21'000'000);
         progress.exec();
       }},
      {"update-ready", [] { CUpgradeDlg(sampleVersion()).DoModal(); }},
      {"certificate",
       [] {
         const auto known = QSslCertificate::fromPath(Deployment::current().certificateAuthority);
         CCertificateDlg(known.value(0)).exec();
       }},
  };
}
