// Files that several programs may write, and that a program may be killed over.
#pragma once

#include <QByteArray>
#include <QString>

#include <chrono>

namespace platform {

// One holder at a time, among all programs. The lock of a program that was killed is free at once.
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

// Writes a file that the user has named: wholly, or not at all, and then the old one stays, as on a full disk. Returns
// what went wrong, or nothing.
QString saveFile(const QString& file, const QByteArray& content);

// Puts a file readable by its owner alone in the place of the old one, as a whole and on disk. Hold a lock: the new
// content waits beside it under a fixed name. Returns what went wrong, or nothing.
QString replaceFile(const QString& file, const QByteArray& content);

// The same in two steps, for files that are too large to pass through memory.
bool flushToDisk(const QString& file);
// `fresh` takes over the name of the old file: at every moment a whole one has it. Returns what went wrong, or nothing.
QString moveOver(const QString& fresh, const QString& file);

}  // namespace platform
