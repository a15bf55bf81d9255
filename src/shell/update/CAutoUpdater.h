// Downloads release notes and packages from the update server, while the user goes on trading.
#pragma once

#include <QNetworkAccessManager>
#include <QThreadPool>

#include <functional>
#include <memory>
#include <optional>

#include "platform/Clock.h"
#include "shell/update/UpdateInfoRecord.h"

class DownloadToFile;

class CAutoUpdater : public QObject {
 public:
  // The release notes differ by the user's level and language.
  struct Reader {
    int level = 0;     // 0 to 2
    int language = 0;  // 0 English, 1 Traditional, 2 Simplified Chinese
  };
  using Answer = std::function<void(std::optional<UpdateInfoRecord>)>;
  struct Search {
    std::optional<UpdateInfoRecord> found;
    bool isDone = true;  // false: there may be a newer version, but nothing could be learnt about it
  };

  CAutoUpdater();
  ~CAutoUpdater() override;

  // Answers after a second or more. It has found a version when `info` (the server's text about the current version)
  // names one that is newer than this program, or any with `anyVersion`, and its release notes could be downloaded.
  void CheckForUpdate(const QString& info, bool anyVersion, Reader reader, std::function<void(const Search&)> answer);
  // Downloads the release notes of the version that `info` names, newer or not.
  void DownloadReleaseNotes(const QString& info, Reader reader, Answer answer);
  // Downloads, unpacks and verifies the version's package. The record that it answers with has the program's path.
  void DownloadInstaller(const UpdateInfoRecord& version, Answer answer);

  // Called while a package is downloaded.
  std::function<void(qint64 received, qint64 all)> onProgress;

 private:
  void fetch(const QUrl& address, const QString& file, qint64 atMost, std::function<void(bool)> done);
  void fetchText(const QUrl& address, const QString& file, std::function<void(bool)> done);
  void unpack(const UpdateInfoRecord& version, const QString& archive, const QString& program, Answer answer);

  QNetworkAccessManager web_;
  platform::Timer pause_;
  std::unique_ptr<DownloadToFile> download_;
  QThreadPool worker_;  // declared last: it ends before what its work uses
};
