#include "shell/update/DownloadToFile.h"

#include <QDebug>
#include <QNetworkReply>

#include "net/Proxy.h"

namespace {

constexpr int silenceMs = 30'000;
// What waits in memory until it is written.
constexpr qint64 kBuffer = 1024 * 1024;

QNetworkRequest requestFor(const QUrl& address) {
  QNetworkRequest request(address);
  request.setTransferTimeout(silenceMs);
  request.setHeader(QNetworkRequest::UserAgentHeader, QByteArray("AutoUpdateAgent"));
  request.setAttribute(QNetworkRequest::CacheLoadControlAttribute, QNetworkRequest::AlwaysNetwork);
  // A packed transfer would not tell the file's own length.
  request.setRawHeader("Accept-Encoding", "identity");
  return request;
}

}  // namespace

DownloadToFile::DownloadToFile(QNetworkAccessManager& web, const QUrl& address, const QString& file, qint64 atMost,
                               std::function<void(bool)> done)
    : web_(web), address_(address), file_(file), atMost_(atMost), done_(std::move(done)) {
  QFile::remove(file);
  if (!file_.open(QFile::WriteOnly | QFile::NewOnly, QFile::ReadOwner | QFile::WriteOwner)) {
    qWarning() << "No download to" << file << ":" << file_.errorString();
    isWritten_ = false;
  }
  findProxy(address, this, [this](const QNetworkProxy& proxy) { begin(proxy); });
}

DownloadToFile::~DownloadToFile() {
  if (done_) file_.remove();
}

void DownloadToFile::giveUpAfter(std::chrono::milliseconds time) {
  patience_.startOnce(time, [this] { reply_ ? reply_->abort() : finish(); });
}

void DownloadToFile::begin(const QNetworkProxy& proxy) {
  if (!done_) return;
  web_.setProxy(proxy);
  reply_.reset(web_.get(requestFor(address_)));
  reply_->setReadBufferSize(kBuffer);
  connect(reply_.get(), &QNetworkReply::readyRead, this, &DownloadToFile::take);
  connect(reply_.get(), &QNetworkReply::finished, this, &DownloadToFile::finish);
}

void DownloadToFile::take() {
  expected_ = reply_->header(QNetworkRequest::ContentLengthHeader).toLongLong();
  const QByteArray bytes = reply_->readAll();
  const bool fits = std::max(expected_, file_.pos() + bytes.size()) <= atMost_;
  isWritten_ = isWritten_ && fits && file_.write(bytes) == bytes.size();
  if (!isWritten_) return reply_->abort();
  if (onProgress) onProgress(file_.pos(), expected_);
}

void DownloadToFile::finish() {
  patience_.stop();
  if (reply_ && reply_->bytesAvailable() > 0 && isWritten_) take();
  isWritten_ = file_.flush() && isWritten_;
  const auto error = reply_ ? reply_->error() : QNetworkReply::ProxyTimeoutError;
  const bool isComplete = isWritten_ && error == QNetworkReply::NoError && expected_ > 0 && file_.size() == expected_;
  if (isComplete) {
    file_.close();
  } else {
    qWarning() << address_.toString() << "did not come whole:" << file_.size() << "of" << expected_ << "bytes,"
               << error;
    file_.remove();
  }
  std::exchange(done_, nullptr)(isComplete);  // the last statement: the callback may free this object
}
