// Fetches what the update server has: release notes and packages. Works beside the user, who goes on trading.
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
  // Which release notes are meant for this user.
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

  // A moment later, whether the server's version information names a newer version (with `anyVersion`, any) whose
  // release notes can be read. They are on this computer then.
  void CheckForUpdate(const QString& info, bool anyVersion, Reader reader, std::function<void(const Search&)> answer);
  // The release notes of the version that the information names, newer or not.
  void DownloadReleaseNotes(const QString& info, Reader reader, Answer answer);
  // The package of a version, downloaded, unpacked and found genuine: the record then has its path.
  void DownloadInstaller(const UpdateInfoRecord& version, Answer answer);

  // While a package comes.
  std::function<void(qint64 received, qint64 all)> onProgress;

 private:
  void fetch(const QUrl& address, const QString& file, qint64 atMost, std::function<void(bool)> done);
  void fetchText(const QUrl& address, const QString& file, std::function<void(bool)> done);
  void unpack(const UpdateInfoRecord& version, const QString& archive, const QString& program, Answer answer);

  QNetworkAccessManager web_;
  platform::Timer pause_;
  std::unique_ptr<DownloadToFile> download_;
  QThreadPool worker_;  // the last one: it waits for its work before the rest goes
};
