#include <gtest/gtest.h>

#include <QFile>
#include <QTemporaryDir>

#include "core/Computer.h"
#include "core/Crypto.h"
#include "core/Deployment.h"
#include "core/SsoStore.h"

class SsoStoreTest : public testing::Test {
 protected:
  SsoStoreTest() {
    Deployment deployment;
    deployment.localPassPhrase = QStringLiteral("a test's own");
    Deployment::use(deployment);
  }
  ~SsoStoreTest() override { Deployment::use({}); }

  QTemporaryDir folder;
  platform::SettingsStore settings{folder.filePath("settings")};
  SsoStore store{settings};
};

TEST_F(SsoStoreTest, KeepsEachUserUnderOneKeyAndNothingInTheClear) {
  ASSERT_TRUE(store.save({"C/1", "ann", "registered-1", "00-1A", "key"}));
  ASSERT_TRUE(store.save({"C2", "bob", "R2", "00-1A", "key"}));
  ASSERT_TRUE(store.saveIds("C/1", "anna", "00-1A"));
  ASSERT_EQ(store.users().size(), 2);

  const SsoUser ann = store.read(EncryptLocalText("C/1"));
  EXPECT_EQ(ann.clientCode, "C/1");
  EXPECT_EQ(ann.logonId, "anna");
  EXPECT_EQ(ann.registrationId, "registered-1");
  EXPECT_EQ(ann.deviceId, "00-1A");
  EXPECT_EQ(ann.privateKey, "key");

  QFile file(folder.filePath("settings"));
  ASSERT_TRUE(file.open(QFile::ReadOnly));
  const QByteArray stored = file.readAll();
  for (const char* secret : {"anna", "00-1A", "registered-1"}) EXPECT_FALSE(stored.contains(secret)) << secret;
}

TEST_F(SsoStoreTest, RemovesOneUserAndNeverAll) {
  store.save({"C1", "ann", "R1", "d", "key"});
  store.save({"C2", "bob", "R2", "d", "key"});
  store.remove("");
  EXPECT_EQ(store.users().size(), 2);
  store.remove(EncryptLocalText("C1"));
  ASSERT_EQ(store.users().size(), 1);
  EXPECT_EQ(store.read(store.users().first()).logonId, "bob");
}

TEST_F(SsoStoreTest, ReadingAndNamelessUsersCreateNothing) {
  EXPECT_EQ(store.read("unknown").logonId, "");
  EXPECT_EQ(store.lastAccounts("C9").hkAccountId, "");
  EXPECT_FALSE(store.saveIds("", "ann", "d"));
  EXPECT_TRUE(store.users().isEmpty());
}

TEST_F(SsoStoreTest, TakesTheComputersNameOffTheDevice) {
  const struct {
    const char *savedOn, *saved, *readOn, *read;
  } cases[] = {{"desk", "00-1A", "desk", "00-1A"},
               {"desk", "00-desk1A", "desk", "00-1A"},
               {"desk", "00-1A", "lap", "desk00-1A"},
               {"A", "A0-1A", "A", "A0-1A"},
               {"00", "00-1A", "00", "00-1A"}};
  for (const auto& c : cases) {
    SsoStore(settings, c.savedOn).save({"C1", "ann", "R1", c.saved, "key"});
    EXPECT_EQ(SsoStore(settings, c.readOn).read(EncryptLocalText("C1")).deviceId, c.read) << c.savedOn;
  }
}

TEST_F(SsoStoreTest, RemembersTheAccountsChosenLast) {
  store.SaveLastAccounts("C1", {"H1", "M", "G1", "MG"});
  const LastAccounts last = store.lastAccounts("C1");
  EXPECT_EQ(last.hkAccountId + last.hkAccountType + last.globalAccountId + last.globalAccountType, "H1MG1MG");
}

TEST_F(SsoStoreTest, LeavesTheUsersOfAnotherDeploymentAlone) {
  const QString privateKey(1600, u'k');
  store.save({"C1", "ann", "R1", "d", privateKey});
  const QString ann = store.users().value(0);
  Deployment::use({.localPassPhrase = "another's"});
  EXPECT_TRUE(store.users().isEmpty());
  store.save({"C1", "bob", "R2", "d", privateKey});
  ASSERT_EQ(store.users().size(), 1);
  EXPECT_EQ(store.read(store.users().first()).logonId, "bob");
  Deployment::use({.localPassPhrase = "a test's own"});
  EXPECT_EQ(store.users(), QStringList(ann));
  EXPECT_EQ(store.read(ann).logonId, "ann");
}
