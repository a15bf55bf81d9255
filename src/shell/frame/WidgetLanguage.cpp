#include "shell/frame/WidgetLanguage.h"

#include <QApplication>
#include <QLibraryInfo>
#include <QLocale>

#include <algorithm>
#include <string_view>

#include "look/Look.h"

namespace {

// Qt's texts for the causes of errors, which only go to the log. They stay in English, for whoever reads it.
constexpr std::string_view kCauses[] = {"QFile",     "QFileDevice",   "QIODevice", "QJsonParseError",
                                        "QLibrary",  "QPluginLoader", "QProcess",  "QRegularExpression",
                                        "QSaveFile", "QSslSocket"};

class WidgetTexts : public QTranslator {
 public:
  QString translate(const char* context, const char* text, const char* comment, int n) const override {
    const bool isCause = std::ranges::find(kCauses, std::string_view(context)) != std::end(kCauses);
    return isCause ? QString() : QTranslator::translate(context, text, comment, n);
  }
};

}  // namespace

void WidgetLanguage::use(int language) {
  const QLocale locales[] = {{QLocale::English, QLocale::UnitedStates},
                             {QLocale::Chinese, QLocale::Taiwan},
                             {QLocale::Chinese, QLocale::China}};
  const QLocale& locale = locales[language];
  if (texts_ && QLocale() == locale) return;
  QLocale::setDefault(locale);
  QApplication::setFont(look::font(look::kSizes[0].text, QFont::Normal, look::Language(language)));

  // English needs no file, and stands in for languages whose file is missing.
  texts_ = std::make_unique<WidgetTexts>();
  const QString folder = QLibraryInfo::path(QLibraryInfo::TranslationsPath);
  if (texts_->load(locale, QStringLiteral("qtbase"), QStringLiteral("_"), folder))
    QCoreApplication::installTranslator(texts_.get());
}
