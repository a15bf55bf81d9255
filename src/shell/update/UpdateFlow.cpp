#include "shell/update/UpdateFlow.h"

#include <QApplication>

#include "core/AppMessages.h"
#include "core/Folders.h"
#include "platform/windows/KeyboardPlace.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/StartupChecks.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/dialogs/MessageText.h"
#include "shell/frame/CMainFrame.h"
#include "shell/requests/RequestWatch.h"
#include "shell/update/CAutoUpdater.h"
#include "shell/update/CDownloadDlg.h"
#include "shell/update/CUpgradeDlg.h"
#include "shell/update/DownloadProgress.h"
#include "shell/update/UpdatePackage.h"
#include "shell/update/UpdateTexts.h"
#include "shell/views/UserTyping.h"

using namespace std::chrono_literals;

namespace {

void warnOfUpdate(const QString& sentence) {
  CAlertDlg alert;
  alert.m_nHeadingId = Text::NewSoftwareVersionNoticeTitle;
  alert.SetPlainText(sentence);
  alert.DoModal();
}

}  // namespace

UpdateFlow::UpdateFlow(CHalvexClientApp& app) : app_(app) {}
UpdateFlow::~UpdateFlow() = default;

bool UpdateFlow::install() {
  const platform::FileLock turn = update::swapLock();
  if (isProgramReplaced()) return true;  // another program of this user has been quicker
  swap_ = update::swapProgram(QCoreApplication::applicationFilePath(), app_.m_bReplaceUpdate);
  return swap_.isInstalled();
}

void UpdateFlow::reportInstallation() {
  if (swap_.problem) reportProblem(swap_.version, std::exchange(swap_.problem, 0));
}

void UpdateFlow::reportProblem(const QString& version, int problem) {
  notInstalled_ = version;
  const QString sentence = fillIn(textOf(Text::UpdateNotInstalled), {version, textOf(problem)});
  warnOfUpdate(sentence + QStringLiteral("\n\n") + textOf(Text::CallForEnquiries));
}

void UpdateFlow::StartAutoUpdater(bool manual) {
  if (progress_) return progress_->present();
  const QString info = theModel().system.GetNewVersionInfo();
  if (info.isEmpty() && !manual) return goOn();
  // A search that was under way ends here; this one answers for both.
  m_pAutoUpdater = std::make_unique<CAutoUpdater>();
  const CAutoUpdater::Reader reader{app_.m_nUserLevel, app_.GetLanguage()};
  m_pAutoUpdater->CheckForUpdate(info, app_.m_bReplaceUpdate, reader, [=, this](const CAutoUpdater::Search& search) {
    const bool isWanted = manual || (search.found && search.found->version != notInstalled_);
    if (search.found && search.found->isShown && isWanted)
      post(Found, search.found);
    else if (manual)
      post(search.isDone ? NothingNew : NotKnown, std::nullopt);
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
  const auto step = Step(message.wParam);
  // An upgrade ends the session at once. So it is offered only when all requests are answered, no dialog is open and
  // the user is not typing.
  if (app_.mainFrame().requestWatch().isWaiting() || platform::frontDialog() || isUserTyping())
    return calm_.startOnce(1s, [this, step, version = *version] { post(step, version); });
  switch (step) {
    case Found:
      return offer(*version);
    case NothingNew:
      CInformationDlg::Tell(Text::NewSoftwareVersionNoticeTitle, Text::NoNewVersion);
      break;
    case NotKnown:
      warnOfUpdate(textOf(Text::UpdateNotChecked));
      break;
    case Downloaded:
      if (!version->installerPath.isEmpty()) return upgrade(*version);
      warnOfUpdate(updateText(Text::DownloadFailed, *version));
  }
  goOn();
}

void UpdateFlow::offer(const UpdateInfoRecord& version) {
  if (!CDownloadDlg(version).DoModal()) return onDeclined(version);
  if (update::isFolderOpen(QCoreApplication::applicationFilePath())) return download(version);
  reportProblem(version.version, Text::UpdateFolderClosed);
  onDeclined(version);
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
  if (!CUpgradeDlg(version).DoModal()) {
    PackageFiles::beside(version.installerPath).remove();
    return onDeclined(version);
  }
  update::prepareSwap(version.version, version.installerPath);
  app_.m_bForcedOff = true;
  app_.RestartWith(app_.m_bReplaceUpdate ? QStringList{"-u", "-rep"} : QStringList{"-u"});
}

void UpdateFlow::onDeclined(const UpdateInfoRecord& version) {
  if (!version.isMandatory || version.version == notInstalled_) return goOn();
  app_.m_bForcedOff = true;
  app_.Close();
}

// Runs the start-up checks, once in a run: not again after a search that the user has asked for.
void UpdateFlow::goOn() {
  if (!std::exchange(haveChecksRun_, true)) app_.startupChecks().PostStartupChecks();
}
