#include <gtest/gtest.h>

#include <QRegularExpression>

#include "resources/CTranslateTable.h"
#include "resources/TextData.h"

namespace {

QString string(std::u16string_view text) { return QString::fromUtf16(text.data(), qsizetype(text.size())); }

// What a translation must repeat: placeholders in their order, links, line ends and blanks at both ends.
QStringList frameOf(const QString& text) {
  static const QRegularExpression parts("%(?:\\.\\d)?[sdf]|\\{\\w+\\}|</?a>|[\\r\\n]|^ +| +$");
  QStringList found;
  for (auto match = parts.globalMatch(text); match.hasNext();) found << match.next().captured();
  return found;
}

}  // namespace

TEST(Texts, FallBackForUnknownIdsAndLanguages) {
  const CTranslateTable table;
  struct {
    unsigned id;
    int language;
    const char16_t* text;
  } const cases[] = {
      {103810, 0, u"Buy"},
      {103810, 3, u"Buy"},
      {600301, 1, u"輪候中"},
      {600301, 2, u"轮候中"},
      {600301, 4, u"Unknown"},
      {600301, -1, u"Unknown"},
      {600361, 0, u"Unknown"},
      {600361, 1, u"Unknown"},
      {105992, 0, u""},
      {105992, 1, u"時"},
      {105992, 2, u"时"},
      {200220, 1, u""},
      {103586, 0, u"Last Login Date Time : %s  "},
      {200194, 0, u"Change Password Failed.\nPlease try again. "},
      {200074, 0, u"Login ID must not contain SPACE or special character < > & ' // \\ \" or Chinese character"},
  };
  for (const auto& [id, language, text] : cases)
    EXPECT_EQ(table.GetText(id, language), QString::fromUtf16(text)) << id << " in language " << language;

  EXPECT_EQ(table.GetErrorText("50019", 0), "This version is no longer supported");
  for (const char* absent : {"actnobuy", " ACTNOBUY", "1", ""}) EXPECT_EQ(table.GetErrorText(absent, 0), "") << absent;
  EXPECT_EQ(table.GetErrorText("ACTNOBUY", 4), "");
}

TEST(Texts, NameTheHotline) {
  const CTranslateTable table("2100 0000");
  for (int language : {0, 1, 2}) {
    EXPECT_TRUE(table.GetText(200175, language).contains("2100 0000")) << language;
    for (const TextRow& row : kTextRows) EXPECT_FALSE(table.GetText(row.id, language).contains('{')) << row.id;
  }
}

TEST(Texts, AreTranslatedWithoutLosingAPart) {
  EXPECT_GE(kTextRows.size(), 1564u);  // none is lost
  EXPECT_GE(kErrorTextRows.size(), 114u);

  // In Chinese the condition comes before the price that it brings about, and a second statement joins the first.
  const QSet<unsigned> otherOrder{106248}, otherLength{200219}, englishOnly{200220},
      chineseOnly{105858, 105992, 105993};
  const auto check = [&](const QString& key, const auto& text) {
    const unsigned id = key.toUInt();
    for (int language : {1, 2}) {
      if (!englishOnly.contains(id) && !chineseOnly.contains(id)) {
        EXPECT_EQ(text[0].empty(), text[language].empty()) << key.toStdString();
      }
      QStringList expected = frameOf(string(text[0])), found = frameOf(string(text[language]));
      if (otherOrder.contains(id)) expected.sort(), found.sort();
      if (!otherLength.contains(id) && !englishOnly.contains(id)) {
        EXPECT_EQ(expected.join('|').toStdString(), found.join('|').toStdString()) << key.toStdString();
      }
    }
  };
  for (const TextRow& row : kTextRows) check(QString::number(row.id), row.text);
  for (const ErrorTextRow& row : kErrorTextRows) check(string(row.code), row.text);
}

// A character of the one script in a text of the other reads as a slip at once. These are the ones used most.
TEST(Texts, KeepTheirScript) {
  const QString traditional =
      "價買賣單號碼類數條觸發時間開關戶帳賬報錄輪額現啟應網絡與選擇無顯視設確認後個級連線資產證風險";
  const QString simplified =
      "价买卖单号码类数条触发时间开关户帐账报录轮额现启应网络与选择无显视设确认后个级连线资产证风险";
  const auto check = [&](const QString& key, const auto& text) {
    for (qsizetype i = 0; i < traditional.size(); ++i) {
      if (traditional[i] == simplified[i]) continue;
      EXPECT_FALSE(string(text[1]).contains(simplified[i])) << key.toStdString() << " in Traditional Chinese";
      EXPECT_FALSE(string(text[2]).contains(traditional[i])) << key.toStdString() << " in Simplified Chinese";
    }
  };
  for (const TextRow& row : kTextRows) check(QString::number(row.id), row.text);
  for (const ErrorTextRow& row : kErrorTextRows) check(string(row.code), row.text);
}
