#include "core/CFileVersionInfo.h"

#include <QCoreApplication>
#include <QFileInfo>
#include <QLocale>

#include "core/Version.h"

namespace {

constexpr quint16 kEnglish = 0x0409, kTraditional = 0x0404, kSimplified = 0x0804;
constexpr quint16 kLanguages[] = {kEnglish, kTraditional, kSimplified};
constexpr const char* kProductNames[] = {"Halvex Roraderiraza", "Halvex 專業版", "Halvex 专业版"};

}  // namespace

bool CFileVersionInfo::ReadFromModule() { return ReadFromFile(QCoreApplication::applicationFilePath()); }

bool CFileVersionInfo::ReadFromFile(const QString& path, quint16 userLanguage) {
  Reset();
  if (QFileInfo(path) != QFileInfo(QCoreApplication::applicationFilePath())) return false;
  const QString product = QString::fromUtf8(kProductNames[chooseLanguage(kLanguages, userLanguage)]);
  texts_ = {{"CompanyName", "Quorvin"}, {"FileDescription", product}, {"FileVersion", GetAppVersionText()},
            {"InternalName", "halvex"}, {"ProductName", product},     {"ProductVersion", GetAppVersionText()}};
  return true;
}

quint16 CFileVersionInfo::userLanguageId() {
  const QLocale user = QLocale::system();
  if (user.language() != QLocale::Chinese) return kEnglish;
  return user.script() == QLocale::TraditionalHanScript ? kTraditional : kSimplified;
}

size_t CFileVersionInfo::chooseLanguage(std::span<const quint16> offered, quint16 userLanguage) {
  const std::pair<int, int> wishes[] = {{userLanguage, 0xFFFF}, {userLanguage, 0xFF}, {0, 0xFF}, {kEnglish, 0xFF}};
  for (const auto& [wanted, mask] : wishes)
    for (size_t i = 0; i < offered.size(); ++i)
      if ((offered[i] & mask) == (wanted & mask)) return i;
  return 0;
}
