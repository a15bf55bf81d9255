#include "core/CLogonInfo.h"

#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "core/CRegistry.h"
#include "core/Deployment.h"

namespace {

class CLogonInfoTest : public testing::Test {
 protected:
  CLogonInfoTest() {
    qputenv("HALVEX_SETTINGS", folder_.filePath("settings.json").toUtf8());
    Deployment::use({.tradingServers = {{"one.example", 443}, {"two.example", 443, "192.0.2.2"}},
                     .localPassPhrase = "phrase"});
  }
  ~CLogonInfoTest() override {
    Deployment::use({});
    qunsetenv("HALVEX_SETTINGS");
  }

  static QStringList serverTexts(const CLogonInfo& info) {
    QStringList texts;
    for (const CServer& server : info.BuildServerList()) texts << server.text;
    return texts;
  }

  static CRegEntry preference(const char* name) { return CRegistry::profile("Logon Preference").GetEntry(name); }
  static CRegEntry network(const char* name) { return CRegistry::profile("Network Setting V2").GetEntry(name); }

  QTemporaryDir folder_;
};

TEST_F(CLogonInfoTest, StartsWithTheDeploymentsServersAndWritesNothing) {
  const CLogonInfo info;
  EXPECT_EQ(serverTexts(info), QStringList({"one.example:443", "two.example:443"}));
  EXPECT_EQ(info.FindServer("two.example:443")->host, "two.example");
  EXPECT_FALSE(info.FindServer("two.example"));
  EXPECT_EQ(info.Language, 1);
  EXPECT_FALSE(QFile::exists(folder_.filePath("settings.json")));
}

TEST_F(CLogonInfoTest, ListsServersThatHaveAnAddressAndAPort) {
  CLogonInfo().SetServer(1, "a.example", 1443);
  CLogonInfo().SetServer(2, "b.example", 0);
  CLogonInfo().SetServer(3, "", 443);
  EXPECT_EQ(serverTexts(CLogonInfo()), QStringList({"a.example:1443"}));
}

TEST_F(CLogonInfoTest, SavingSomeServersKeepsTheDeploymentsOthers) {
  Deployment::use(
      {.tradingServers = {{"one.example"}, {"two.example"}, {"three.example"}, {"four.example"}, {"five.example"}}});
  CLogonInfo().SetServer(2, "own.example", 8443);
  CLogonInfo().SetServer(3, "", 0);
  EXPECT_EQ(serverTexts(CLogonInfo()),
            QStringList({"one.example:443", "own.example:8443", "four.example:443", "five.example:443"}));
}

TEST_F(CLogonInfoTest, MovesSettingsFromAServersFormerAddress) {
  network("Server Address 1").SetString("192.0.2.2");
  network("Server Address 2").SetString("192.0.2.2");
  network("Server Port 2").SetNumber(8443);
  preference("Last Logon Server").SetString("192.0.2.2:443");
  const CLogonInfo info;
  EXPECT_EQ(info.ServerSlot(1).host, "192.0.2.2");
  EXPECT_EQ(info.ServerSlot(2).text, "two.example:8443");
  EXPECT_EQ(network("Server Address 2").GetString(), "two.example");
  EXPECT_EQ(info.LastLogonServer, "two.example:443");
}

TEST_F(CLogonInfoTest, RemembersWhatTheUserPreferredInBothModes) {
  for (const bool singleSignOn : {true, false}) {
    CLogonInfo info(singleSignOn);
    info.KeepLogonID = true;
    info.LastLogonID = QString::fromUtf8("CHAN\u6e2f");
    info.LastLogonServer = "one.example:443";
    info.Language = 2;
    info.SavePreferences();
    const QString stored = preference(singleSignOn ? "SSO Last LoginID" : "Last LoginID").GetString();
    EXPECT_FALSE(stored.isEmpty() || stored.contains("CHAN"));

    CLogonInfo again(singleSignOn);
    EXPECT_EQ(again.LastLogonID, info.LastLogonID);
    EXPECT_EQ(again.LastLogonServer, info.LastLogonServer);
    EXPECT_EQ(again.Language, 2);
    again.KeepLogonID = false;
    again.SavePreferences();
    EXPECT_EQ(CLogonInfo(singleSignOn).LastLogonID, "");
    EXPECT_EQ(preference(singleSignOn ? "SSO Last LoginID" : "Last LoginID").GetString(), "");
  }
}

TEST_F(CLogonInfoTest, TakesOverWhatOlderVersionsKept) {
  preference("Keep Last LogonID").SetNumber(1);
  preference("Last LogonID").SetString("OLD");
  EXPECT_EQ(CLogonInfo().LastLogonID, "OLD");
  EXPECT_EQ(CLogonInfo().LastLogonID, "");

  preference("Last LoginID").SetString("no hex");
  EXPECT_EQ(CLogonInfo().LastLogonID, "no hex");

  preference("Last Langauge").SetNumber(3);
  EXPECT_EQ(CLogonInfo().Language, 0);
}

TEST_F(CLogonInfoTest, KnowsThePinWithoutKeepingIt) {
  CLogonInfo info;
  EXPECT_FALSE(info.IsPin(""));
  info.SetPin("demo1234");
  EXPECT_TRUE(info.IsPin("demo1234"));
  EXPECT_FALSE(info.IsPin("demo1235"));
  EXPECT_EQ(info.PinDigest().size(), 64);
}

TEST_F(CLogonInfoTest, RegistryValuesReadAsTexts) {
  CRegistry key;
  ASSERT_TRUE(key.Open("A\\B"));
  EXPECT_EQ(key.GetEntry("none").GetString(), "");
  key.GetEntry("Number").SetNumber(4294967295u);
  key.GetEntry("Text").SetString("text");
  key.GetEntry("Texts").SetStrings({"a", "b"});
  key.GetEntry("Bytes").SetBinary(QByteArray("a\0b\0\0\0c\0", 8));
  EXPECT_EQ(key.GetEntry("number").GetString(), "4294967295");
  EXPECT_EQ(key.GetEntry("TEXT").GetString(), "text");
  EXPECT_EQ(key.GetEntry("Texts").GetString(), QString("a") + QChar() + "b");
  EXPECT_EQ(key.GetEntry("Bytes").GetString(), "ab");
  ASSERT_TRUE(key.Open("A"));
  EXPECT_EQ(key.GetSubKeyNames(), QStringList("B"));
  EXPECT_TRUE(key.DeleteKey());
  EXPECT_EQ(key.GetSubKeyNames(), QStringList());
}

}  // namespace
