// The language of a page's reader.
#pragma once

#include <QStringList>

struct Reader {
  // Tables have their texts in this order: "Title", "Title1", "Title2".
  enum Language { English, Traditional, Simplified };
  Language language = English;

  // Pages use different words for the same language.
  static Reader of(const QString& word) {
    if (QStringList{"tw", "HK", "chi", "tc", "zh_TW"}.contains(word)) return {Traditional};
    if (QStringList{"cn", "chn", "sc", "zh_CN"}.contains(word)) return {Simplified};
    return {English};
  }

  QString text(const QString& english, const QString& traditional, const QString& simplified) const {
    return language == English ? english : language == Traditional ? traditional : simplified;
  }
  QString word() const { return text("en", "tw", "cn"); }
  QString htmlLanguage() const { return text("en", "zh-Hant", "zh-Hans"); }
};
