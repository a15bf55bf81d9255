#include <QSslCertificate>

#include "core/Deployment.h"
#include "gallery/Scenes.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAboutDlg.h"
#include "shell/frame/CCertificateDlg.h"
#include "shell/dialogs/CConnectionDlg.h"
#include "shell/dialogs/CIdleTimeoutDlg.h"

std::vector<Scene> frameScenes() {
  return {
      {"about", [] { CAboutDlg().exec(); }},
      {"connection", [] { CConnectionDlg(*theApp().m_pLogonInfo).exec(); }},
      {"idle", [] { CIdleTimeoutDlg(30).exec(); }},
      {"certificate",
       [] {
         const auto known = QSslCertificate::fromPath(Deployment::current().certificateAuthority);
         CCertificateDlg(known.value(0)).exec();
       }},
  };
}
