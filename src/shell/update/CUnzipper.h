// Takes files out of a ZIP archive that was downloaded. Their size is limited: a small archive can hold files that fill
// the disk.
#pragma once

#include <QString>

class CUnzipper {
 public:
  // A file that is larger than `atMost` bytes is not taken out.
  explicit CUnzipper(qint64 atMost) : atMost_(atMost) {}
  ~CUnzipper() { Close(); }
  CUnzipper(const CUnzipper&) = delete;
  CUnzipper& operator=(const CUnzipper&) = delete;

  bool Open(const QString& archive);
  // False when not all of it could be read and written. `size` is what was written.
  bool ExtractFirstFile(qint64& size, const QString& file);
  bool contains(const char* name);
  bool extract(const char* name, qint64& size, const QString& file);
  void Close();

 private:
  bool extractCurrent(qint64& size, const QString& file);

  const qint64 atMost_;
  void* archive_ = nullptr;
};
