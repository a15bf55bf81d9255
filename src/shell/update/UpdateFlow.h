// Offers a newer version, downloads it while the user goes on trading, asks once more, and starts the program anew:
// that start installs it. The start-up checks wait until the offer is answered.
#pragma once

#include <memory>

#include "platform/Clock.h"
#include "platform/Messages.h"
#include "shell/update/UpdateInfoRecord.h"
#include "shell/update/UpdateSwap.h"

class CAutoUpdater;
class CHalvexClientApp;
class DownloadProgress;

class UpdateFlow {
 public:
  explicit UpdateFlow(CHalvexClientApp& app);
  ~UpdateFlow();

  // True when the version that was waiting has taken this program's place.
  bool install();
  // Tells the user, before the logon, why the waiting version was not installed.
  void reportInstallation();

  // `manual`: the user has asked, and is also told that there is nothing new, or that no answer could be had.
  void StartAutoUpdater(bool manual);
  // Handles WM_APP_AUTO_UPDATE. Each step is a message to the application, so that no dialog runs within a callback of
  // the download.
  void OnUpdateMessage(platform::Message& message);

 private:
  enum Step { Found = 1, NothingNew = 2, Downloaded = 4, NotKnown = 5 };
  void post(Step step, const std::optional<UpdateInfoRecord>& version);
  void offer(const UpdateInfoRecord& version);
  void download(const UpdateInfoRecord& version);
  void upgrade(const UpdateInfoRecord& version);
  void onDeclined(const UpdateInfoRecord& version);
  void goOn();
  void reportProblem(const QString& version, int problem);

  CHalvexClientApp& app_;
  std::unique_ptr<CAutoUpdater> m_pAutoUpdater;
  std::unique_ptr<DownloadProgress> progress_;
  bool haveChecksRun_ = false;
  update::Swap swap_;
  QString notInstalled_;  // the version that has failed to install in this run: the user trades on without it
  platform::Timer calm_;
};
