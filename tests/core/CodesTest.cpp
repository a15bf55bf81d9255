#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "core/CFileVersionInfo.h"
#include "core/ChineseText.h"
#include "core/Computer.h"
#include "core/OptionSymbol.h"
#include "core/Version.h"

TEST(Version, NewerIsDecidedByNumbers) {
  const QString own = "2.0.0.69";
  for (const char* newer :
       {"2.0.0.70", "2.0.1", "2.1", "3", "10.0.0.0", "2..0.0.70", "2.30.0.0", "99999999999.99999999999"})
    EXPECT_TRUE(IsNewerThanAppVersion(QString(newer), own)) << newer;
  for (const char* other : {"", "2.0.0.69", "2.0.0.69.1", "2.0.0.068", "2.0.0.6", "1.99.99.99", "abc", "-3"})
    EXPECT_FALSE(IsNewerThanAppVersion(QString(other), own)) << other;
  EXPECT_FALSE(IsNewerThanAppVersion(GetAppVersionText()));
}

TEST(CFileVersionInfo, SpeaksTheNearestLanguageAndKnowsOnlyThisProgram) {
  const struct {
    std::vector<quint16> offered;
    quint16 user;
    size_t chosen;
  } cases[] = {{{0x0409, 0x0804, 0x0404}, 0x0404, 2},
               {{0x0409, 0x0404}, 0x0C04, 1},
               {{0x0404, 0x0409}, 0x0411, 1},
               {{0x0409, 0x0000}, 0x0411, 1},
               {{0x0404, 0x0407}, 0x0411, 0}};
  for (const auto& c : cases) EXPECT_EQ(CFileVersionInfo::chooseLanguage(c.offered, c.user), c.chosen) << c.user;

  CFileVersionInfo info;
  ASSERT_TRUE(info.ReadFromModule());
  EXPECT_EQ(info.GetFileVersion(), GetAppVersionText());
  EXPECT_FALSE(info.ReadFromFile("/bin/sh"));
  EXPECT_EQ(info.GetFileVersion(), "");
}

TEST(OptionSymbol, NamesTheContract) {
  const struct {
    const char *underlying, *expiry, *side, *strike, *code;
  } cases[] = {
      {"AAPL", "20250117", "C", "150", "AAPL5A17015000"},
      {"BRK.B", "20241220", "P", "412.5", "BRKB4X20041250"},
      {"AAPL", "20250117", "c", "8.2", "AAPL5M17000820"},
      {"AAPL", "20251317", "C", "17.9", "AAPL517001790"},
      {"AAPL", "20250117", "C", "0.35", "AAPL5A17000035"},
      {"GOOGLE", "20250117", "C", "12345.67", "GOOGL5A171234567"},
      {"", "", "", "", "000000"},
  };
  for (const auto& c : cases)
    EXPECT_EQ(BuildOptionSymbolCode(c.underlying, c.expiry, c.side, c.strike).toStdString(), c.code);
}

TEST(ChineseText, ReadsBothCodePages) {
  EXPECT_EQ(Big5ToWide("\xad\xbb\xb4\xe4 1"), QString::fromUtf8("\u9999\u6e2f 1"));
  EXPECT_EQ(Big5ToWide(""), "");
  EXPECT_EQ(GbkToWide("\xcf\xe3\xb8\xdb"), QString::fromUtf8("\u9999\u6e2f"));
  EXPECT_EQ(WideToGbk(QString::fromUtf8("\u9999\u6e2f")), "\xcf\xe3\xb8\xdb");
  // U+532F U+8C50 become U+6C47 U+4E30.
  EXPECT_EQ(GbkToWide(Big5ToSimplifiedGbk("\xb6\xd7\xc2\xd7")), QString::fromUtf8("\u6c47\u4e30"));
  EXPECT_FALSE(Big5ToWide("\xb6").isNull());
}

TEST(Computer, HasAnIdThatStays) {
  const QTemporaryDir folder;
  qputenv("HALVEX_SETTINGS", folder.filePath("settings.json").toUtf8());
  EXPECT_FALSE(GetDeviceId().isEmpty());
  EXPECT_EQ(GetDeviceId(), GetDeviceId());
  EXPECT_EQ(CreateGuidText().size(), 36);
  qunsetenv("HALVEX_SETTINGS");
}
