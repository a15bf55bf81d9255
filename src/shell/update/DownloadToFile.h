// Downloads one file. It fails when the file does not come whole, or is larger than allowed: its sender has not been
// verified yet, and could fill the disk.
#pragma once

#include <QFile>
#include <QNetworkAccessManager>
#include <QScopedPointer>
#include <QUrl>

#include <functional>
#include <memory>

#include "platform/Clock.h"

class DownloadToFile : public QObject {
 public:
  // `done` is called once, after the constructor has returned. An incomplete file has been deleted by then.
  DownloadToFile(QNetworkAccessManager& web, const QUrl& address, const QString& file, qint64 atMost,
                 std::function<void(bool complete)> done);
  ~DownloadToFile() override;

  // Aborts the download after this time, also when data still arrive.
  void giveUpAfter(std::chrono::milliseconds time);

  std::function<void(qint64 received, qint64 all)> onProgress;

 private:
  void begin(const QNetworkProxy& proxy);
  void take();
  void finish();

  QNetworkAccessManager& web_;
  const QUrl address_;
  QFile file_;
  const qint64 atMost_;
  std::function<void(bool)> done_;
  qint64 expected_ = 0;
  bool isWritten_ = true;
  platform::Timer patience_;
  std::unique_ptr<QNetworkReply, QScopedPointerDeleteLater> reply_;  // deleted later: its signal may be running
};
