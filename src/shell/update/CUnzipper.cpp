#include "shell/update/CUnzipper.h"

#include <QFile>

#include <unzip.h>

#include <array>

bool CUnzipper::Open(const QString& archive) {
  Close();
  archive_ = unzOpen64(QFile::encodeName(archive).constData());
  return archive_ != nullptr;
}

bool CUnzipper::ExtractFirstFile(qint64& size, const QString& file) {
  size = 0;
  return archive_ && unzGoToFirstFile(archive_) == UNZ_OK && extractCurrent(size, file);
}

bool CUnzipper::contains(const char* name) {
  constexpr int caseSensitive = 1;
  return archive_ && unzLocateFile(archive_, name, caseSensitive) == UNZ_OK;
}

bool CUnzipper::extract(const char* name, qint64& size, const QString& file) {
  size = 0;
  return contains(name) && extractCurrent(size, file);
}

bool CUnzipper::extractCurrent(qint64& size, const QString& file) {
  QFile::remove(file);
  QFile out(file);
  if (unzOpenCurrentFile(archive_) != UNZ_OK) return false;
  bool isWhole = out.open(QFile::WriteOnly | QFile::NewOnly, QFile::ReadOwner | QFile::WriteOwner);
  std::array<char, 0x5000> chunk;
  int read = 0;
  while (isWhole && (read = unzReadCurrentFile(archive_, chunk.data(), unsigned(chunk.size()))) > 0) {
    size += read;
    isWhole = size <= atMost_ && out.write(chunk.data(), read) == read;
  }
  // Closing tells whether the checksum was right.
  return unzCloseCurrentFile(archive_) == UNZ_OK && read == 0 && isWhole && out.flush();
}

void CUnzipper::Close() {
  if (archive_) unzClose(archive_);
  archive_ = nullptr;
}
