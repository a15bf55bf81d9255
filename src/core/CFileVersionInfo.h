// What the program says of itself: its version, name and maker, in the language that suits the user best.
#pragma once

#include <QMap>
#include <QString>

#include <span>

class CFileVersionInfo {
 public:
  bool ReadFromModule();
  // The texts are built into the program: false for every other file.
  bool ReadFromFile(const QString& path, quint16 userLanguage = userLanguageId());
  void Reset() { texts_.clear(); }

  QString GetFileVersion() const { return text("FileVersion"); }
  // "CompanyName", "ProductName" and so on; empty when there is none.
  QString text(const char* name) const { return texts_.value(QLatin1String(name)); }

  // Language ids have the language in their low byte and the region above it: 0x0409 is English in the United States.
  static quint16 userLanguageId();
  // The index in `offered` of the user's language; else of the same language in another region, of a neutral one, of
  // English, of the first.
  static size_t chooseLanguage(std::span<const quint16> offered, quint16 userLanguage);

 private:
  QMap<QString, QString> texts_;
};
