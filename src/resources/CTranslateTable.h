// The texts that the program shows, in its three languages.
#pragma once

#include <QHash>
#include <QString>

#include <array>
#include <unordered_map>

// One text: English, Traditional Chinese, Simplified Chinese.
struct CTranslateItem {
  std::array<QString, 3> text;
};

// Interface texts by number and server error texts by code, all from the tables in resources/texts.
// Complete once it is built, so any thread may read it.
class CTranslateTable {
 public:
  // Some texts tell the client whom to call: "{hotline}" in them becomes this number.
  explicit CTranslateTable(const QString& hotline = {});
  CTranslateTable(const CTranslateTable&) = delete;
  CTranslateTable& operator=(const CTranslateTable&) = delete;

  // language: 0 or 3 English, 1 Traditional Chinese, 2 Simplified Chinese.
  // An unknown id or language gives "Unknown".
  const QString& GetText(unsigned id, int language) const;
  // An unknown code or language gives an empty text.
  const QString& GetErrorText(const QString& code, int language) const;

  void AddText(unsigned id, const QString& english, const QString& traditional, const QString& simplified);
  void AddErrorText(const QString& code, const QString& english, const QString& traditional, const QString& simplified);

 private:
  void LoadTexts();
  void LoadErrorTexts();
  void fillIn(const QString& hotline);

  const QString defaultText_ = QStringLiteral("Unknown");
  const QString emptyText_ = QStringLiteral("");
  std::unordered_map<unsigned, CTranslateItem> texts_;
  std::unordered_map<QString, CTranslateItem> errorTexts_;
};
