// The language of a page's reader.
#pragma once

#include <QLocale>
#include <QStringList>

struct Reader {
  // Tables have their texts in this order: "Title", "Title1", "Title2".
  enum Language { English, Traditional, Simplified };
  Language language = English;

  // `word` is what the address says: pages use different words for the same language. Where it says nothing, the
  // browser's language counts.
  static Reader of(const QString& word, const QString& browserLanguage = {}) {
    if (QStringList{"tw", "HK", "chi", "tc"}.contains(word)) return {Traditional};
    if (QStringList{"cn", "chn", "sc"}.contains(word)) return {Simplified};
    const QLocale::Script script = QLocale(word.isEmpty() ? browserLanguage : word).script();
    return {script == QLocale::TraditionalHanScript  ? Traditional
            : script == QLocale::SimplifiedHanScript ? Simplified
                                                     : English};
  }

  QString text(const QString& english, const QString& traditional, const QString& simplified) const {
    return language == English ? english : language == Traditional ? traditional : simplified;
  }
  QString word() const { return text("en", "tw", "cn"); }
  QString htmlLanguage() const { return text("en", "zh-Hant", "zh-Hans"); }
};
