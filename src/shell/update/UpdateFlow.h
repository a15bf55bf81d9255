// Leads the user from a newer version to its start: offers it, downloads it beside their work, asks once more, and
// starts the program anew. That start installs it. The questions of the session's start come behind the offer.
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
  // Before the logon: why it has not.
  void reportInstallation();

  // `manual`: the user has asked, and is also told that there is nothing new, or that nobody knows.
  void StartAutoUpdater(bool manual);
  // WM_APP_AUTO_UPDATE to the application. So every question comes by itself, not from inside a download.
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
