#include "shell/update/UpdateFlow.h"

#include "core/AppMessages.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/StartupChecks.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/update/CAutoUpdater.h"
#include "shell/update/CDownloadDlg.h"
#include "shell/update/CUpgradeDlg.h"
#include "shell/update/DownloadProgress.h"
#include "shell/update/UpdatePackage.h"
#include "shell/update/UpdateSwap.h"
#include "shell/update/UpdateTexts.h"

UpdateFlow::UpdateFlow(CHalvexClientApp& app) : app_(app) {}
UpdateFlow::~UpdateFlow() = default;

void UpdateFlow::StartAutoUpdater(bool manual) {
  if (progress_) return progress_->present();
  const QString info = app_.m_mainStorage.system.GetNewVersionInfo();
  if (info.isEmpty() && !manual) return goOn();
  // A search that was under way ends here; this one answers for both.
  m_pAutoUpdater = std::make_unique<CAutoUpdater>();
  const CAutoUpdater::Reader reader{app_.m_nUserLevel, app_.GetLanguage()};
  m_pAutoUpdater->CheckForUpdate(info, app_.m_bReplaceUpdate, reader, [=, this](auto found) {
    if (found && found->isShown)
      post(Found, found);
    else if (manual)
      post(NothingNew, std::nullopt);
    else
      goOn();
  });
}

void UpdateFlow::post(Step step, const std::optional<UpdateInfoRecord>& version) {
  platform::post(app_.targetId(), WM_APP_AUTO_UPDATE, step, 0,
                 std::make_unique<UpdateInfoRecord>(version.value_or(UpdateInfoRecord())));
}

void UpdateFlow::OnUpdateMessage(platform::Message& message) {
  if (app_.m_bClosing) return;
  const auto version = message.payload.take<UpdateInfoRecord>();
  switch (message.wParam) {
    case Found:
      return offer(*version);
    case NothingNew: {
      CMessageDlg nothing;
      nothing.SetTitleAndText(Text::NewSoftwareVersionNoticeTitle, textOf(Text::NoNewVersion));
      nothing.DoModal();
      return goOn();
    }
    case Downloaded:
      return upgrade(*version);
  }
}

void UpdateFlow::offer(const UpdateInfoRecord& version) {
  CDownloadDlg(version).DoModal() ? download(version) : onDeclined(version);
}

void UpdateFlow::download(const UpdateInfoRecord& version) {
  progress_ = std::make_unique<DownloadProgress>(version);
  progress_->present();
  m_pAutoUpdater->onProgress = [this](qint64 received, qint64 all) {
    if (progress_) progress_->setProgress(received, all);
  };
  m_pAutoUpdater->DownloadInstaller(version, [=, this](auto ready) {
    progress_.reset();
    post(Downloaded, ready ? ready : version);
  });
}

void UpdateFlow::upgrade(const UpdateInfoRecord& version) {
  if (version.installerPath.isEmpty()) {
    CAlertDlg alert;
    alert.m_nHeadingId = Text::NewSoftwareVersionNoticeTitle;
    alert.SetPlainText(updateText(Text::DownloadFailed, version));
    alert.DoModal();
    return;
  }
  if (!CUpgradeDlg(version).DoModal()) {
    PackageFiles::beside(version.installerPath).remove();
    return onDeclined(version);
  }
  update::prepareSwap(version.version, version.installerPath);
  app_.m_bForcedOff = true;
  app_.RestartWith(app_.m_bReplaceUpdate ? QStringList{"-u", "-rep"} : QStringList{"-u"});
}

void UpdateFlow::onDeclined(const UpdateInfoRecord& version) {
  if (!version.isMandatory) return goOn();
  app_.m_bForcedOff = true;
  app_.Close();
}

// Once in a run: a second search for versions does not ask the user again.
void UpdateFlow::goOn() {
  if (!std::exchange(haveChecksRun_, true)) app_.startupChecks().PostStartupChecks();
}
