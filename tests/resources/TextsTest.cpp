#include <gtest/gtest.h>

#include "resources/CTranslateTable.h"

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
  };
  for (const auto& [id, language, text] : cases)
    EXPECT_EQ(table.GetText(id, language), QString::fromUtf16(text)) << id << " in language " << language;

  EXPECT_EQ(table.GetErrorText("50019", 0), "This version is no longer supported");
  for (const char* absent : {"actnobuy", " ACTNOBUY", "1", ""}) EXPECT_EQ(table.GetErrorText(absent, 0), "") << absent;
  EXPECT_EQ(table.GetErrorText("ACTNOBUY", 4), "");
}

TEST(Texts, AreComplete) {
  const CTranslateTable table;
  EXPECT_EQ(table.textCount(), 1564u);
  EXPECT_EQ(table.errorTextCount(), 114u);
}
