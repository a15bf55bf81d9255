#include "shell/frame/WidgetLanguage.h"

#include <QApplication>
#include <QLibraryInfo>
#include <QLocale>

#include "look/Look.h"

void WidgetLanguage::use(int language) {
  const QLocale locales[] = {{QLocale::English, QLocale::UnitedStates},
                             {QLocale::Chinese, QLocale::Taiwan},
                             {QLocale::Chinese, QLocale::China}};
  const QLocale& locale = locales[language];
  if (texts_ && QLocale() == locale) return;
  QLocale::setDefault(locale);
  QApplication::setFont(look::font(look::kSizes[0].text, QFont::Normal, look::Language(language)));

  // English needs no file, and stands in for languages whose file is missing.
  texts_ = std::make_unique<QTranslator>();
  const QString folder = QLibraryInfo::path(QLibraryInfo::TranslationsPath);
  if (texts_->load(locale, QStringLiteral("qtbase"), QStringLiteral("_"), folder))
    QCoreApplication::installTranslator(texts_.get());
}
