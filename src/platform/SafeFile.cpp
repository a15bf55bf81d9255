#include "platform/SafeFile.h"

#include <QFile>
#include <QFileInfo>
#include <QSaveFile>
#include <QThread>

#include <cerrno>
#include <filesystem>

#ifdef Q_OS_WIN
#include <fcntl.h>
#include <io.h>
#include <share.h>
#include <sys/stat.h>
#else
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>
#endif

namespace platform {
namespace {

#ifdef Q_OS_WIN
// The open handle is the lock: only one program at a time can open the file.
int openLock(const QString& file) {
  int handle = -1;
  _wsopen_s(&handle, qUtf16Printable(file), _O_CREAT | _O_RDWR, _SH_DENYRW, _S_IREAD | _S_IWRITE);
  return handle;
}
bool lock(int handle) { return handle >= 0; }
bool isInUse() { return _doserrno == 32; }  // a sharing violation
void closeFile(int handle) { _close(handle); }
bool flushToDisk(int handle) { return _commit(handle) == 0; }
#else
int openLock(const QString& file) {
  return ::open(QFile::encodeName(file).constData(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
}
bool lock(int handle) { return handle >= 0 && ::flock(handle, LOCK_EX | LOCK_NB) == 0; }
bool isInUse() { return errno == EWOULDBLOCK; }
// Releases the lock first: a program that is just being started has a copy of the handle, which would keep it.
void closeFile(int handle) {
  ::flock(handle, LOCK_UN);
  ::close(handle);
}
bool flushToDisk(int handle) { return ::fsync(handle) == 0; }
#endif

}  // namespace

FileLock::FileLock(const QString& file, std::chrono::milliseconds atMost) {
  const auto end = std::chrono::steady_clock::now() + atMost;
  for (;;) {
    if (handle_ < 0) handle_ = openLock(file);
    held_ = lock(handle_);
    // Any other error than a lock in use will not go away by waiting.
    if (held_ || !isInUse() || std::chrono::steady_clock::now() >= end) return;
    QThread::msleep(2);
  }
}

FileLock::~FileLock() {
  if (handle_ >= 0) closeFile(handle_);
}

QString saveFile(const QString& file, const QByteArray& content) {
  QSaveFile out(file);
  // Without flush(), a short text stays in a buffer, and commit() reports no error when the disk is full.
  const bool isWritten = out.open(QFile::WriteOnly) && out.write(content) == content.size() && out.flush();
  return isWritten && out.commit() ? QString() : out.errorString();
}

QString replaceFile(const QString& file, const QByteArray& content) {
  const QString fresh = file + QStringLiteral(".new");
  QFile::remove(fresh);  // left behind by a program that was killed
  QFile out(fresh);
  if (!out.open(QFile::WriteOnly | QFile::NewOnly, QFile::ReadOwner | QFile::WriteOwner)) return out.errorString();
  if (out.write(content) != content.size() || !out.flush()) return out.errorString();
  if (!flushToDisk(out.handle())) return QStringLiteral("the disk did not take it");
  out.close();
  return moveOver(fresh, file);
}

bool flushToDisk(const QString& file) {
  QFile written(file);
  return written.open(QFile::ReadWrite | QFile::ExistingOnly) && flushToDisk(written.handle());
}

QString moveOver(const QString& fresh, const QString& file) {
  std::error_code error;
  std::filesystem::rename(fresh.toStdU16String(), file.toStdU16String(), error);
  if (error) return QString::fromStdString(error.message());
#ifndef Q_OS_WIN
  // The file has its new name on disk only when its folder is written, too.
  if (const int folder = ::open(QFile::encodeName(QFileInfo(file).path()).constData(), O_RDONLY); folder >= 0) {
    flushToDisk(folder);
    closeFile(folder);
  }
#endif
  return {};
}

}  // namespace platform
