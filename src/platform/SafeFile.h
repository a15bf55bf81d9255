// Writes files that other programs may write at the same time. When a program is killed while it writes, no half of a
// file stays.
#pragma once

#include <QByteArray>
#include <QString>

#include <chrono>

namespace platform {

// A lock that only one program at a time can hold. When that program is killed, the lock is free at once.
class FileLock {
 public:
  FileLock(const QString& file, std::chrono::milliseconds atMost);
  ~FileLock();
  FileLock(const FileLock&) = delete;
  FileLock& operator=(const FileLock&) = delete;
  explicit operator bool() const { return held_; }

 private:
  int handle_ = -1;
  bool held_ = false;
};

// Writes a file that the user has named. When not all of it can be written, as on a full disk, the old file stays as it
// was. Returns the error, or nothing.
QString saveFile(const QString& file, const QByteArray& content);

// Replaces a file by one that only its owner can read, and returns when it is on disk. Hold a lock meanwhile: the new
// content is first written to a file beside it, whose name is always the same. Returns the error, or nothing.
QString replaceFile(const QString& file, const QByteArray& content);

// The two steps of replaceFile(), for files that are too large to pass through memory.
bool flushToDisk(const QString& file);
// Renames `fresh` to the name of the old file, under which there is a whole file at any time. Returns the error, or
// nothing.
QString moveOver(const QString& fresh, const QString& file);

}  // namespace platform
