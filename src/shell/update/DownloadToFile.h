// One file from the web to this computer. It counts only when all of it has come, and when it is no larger than it may
// be: whoever has sent it is not known yet.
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
  // `done` is called once, never from here; an incomplete file is gone by then.
  DownloadToFile(QNetworkAccessManager& web, const QUrl& address, const QString& file, qint64 atMost,
                 std::function<void(bool complete)> done);
  ~DownloadToFile() override;

  // However slowly it comes, and whatever still does.
  void giveUpAfter(std::chrono::milliseconds time);

  std::function<void(qint64 received, qint64 all)> onProgress;

 private:
  void take();
  void finish();

  QFile file_;
  const qint64 atMost_;
  std::function<void(bool)> done_;
  qint64 expected_ = 0;
  bool isWritten_ = true;
  platform::Timer patience_;
  std::unique_ptr<QNetworkReply, QScopedPointerDeleteLater> reply_;  // which may be the one that reports
};
