// Takes files out of a ZIP archive.
#pragma once

#include <QString>

class CUnzipper {
 public:
  CUnzipper() = default;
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

  void* archive_ = nullptr;
};
