#include "platform/SettingsStore.h"

#include <gmock/gmock.h>

#include <QFile>
#include <QFileInfo>
#include <QProcess>
#include <QTemporaryDir>

#include "platform/SafeFile.h"
#include "tests/support/Wait.h"

using platform::SettingsStore;
using testing::ElementsAre;

namespace {

struct SettingsStoreTest : testing::Test {
  QTemporaryDir folder;
  QString file = folder.filePath("new/settings.json");
};

// What the child of the test below does until it is killed: both values are always equal in a whole file.
void writeForEver(const QString& file) {
  SettingsStore store(file);
  for (quint32 i = 1;; ++i) store.setValues("Run", {{"Texts", QStringList(500, QString::number(i))}, {"Number", i}});
}

}  // namespace

TEST_F(SettingsStoreTest, KeepsEveryKindOfValueUnderNamesOfAnyCase) {
  const QString user = "Software\\Quorvin\\SSO\\ab/cd+Ef==";
  const std::vector<SettingsStore::Value> values = {4294967295u, QString("香港 \"A\" \\ & <b>"), QStringList{"", "b"},
                                                    QByteArray("\0\xff\x01", 3)};
  {
    SettingsStore store(file);
    for (size_t i = 0; i < values.size(); ++i) ASSERT_TRUE(store.setValue(user, QString("Value%1").arg(i), values[i]));
  }
  SettingsStore store(file);
  for (size_t i = 0; i < values.size(); ++i)
    EXPECT_EQ(store.value("SOFTWARE\\quorvin\\sso\\AB/CD+EF==", QString("vALUE%1").arg(i)), values[i]) << i;
  EXPECT_THAT(store.keys("software\\Quorvin\\sso"), ElementsAre("ab/cd+Ef=="));
  EXPECT_EQ(QFile::permissions(file) & ~(QFile::ReadUser | QFile::WriteUser), QFile::ReadOwner | QFile::WriteOwner);

  EXPECT_TRUE(store.removeKey("Software\\Quorvin"));
  EXPECT_THAT(store.keys("Software"), ElementsAre());
  EXPECT_THAT(store.keys(""), ElementsAre("Software"));
  EXPECT_FALSE(store.removeKey(""));
  EXPECT_EQ(store.value("Software", "Value0"), std::nullopt);
}

TEST_F(SettingsStoreTest, TwoProgramsLoseNothingOfEachOther) {
  SettingsStore one(file), other(file);
  one.setValue("A", "x", 1u);
  other.setValue("A", "y", 2u);
  EXPECT_EQ(one.value("A", "y"), SettingsStore::Value(2u));
  EXPECT_EQ(other.value("A", "x"), SettingsStore::Value(1u));
}

TEST_F(SettingsStoreTest, SetsADamagedFileAside) {
  SettingsStore(file).setValue("A", "x", 1u);
  QFile::resize(file, 20);
  SettingsStore store(file);
  EXPECT_EQ(store.value("A", "x"), std::nullopt);
  EXPECT_TRUE(store.setValue("A", "x", 2u));
  const QDir kept = QFileInfo(file).dir();
  ASSERT_EQ(kept.entryList({"settings.json.damaged-*"}, QDir::Files).size(), 1);
  const QString copy = kept.filePath(kept.entryList({"*.damaged-*"}, QDir::Files).first());
  EXPECT_EQ(QFileInfo(copy).size(), 20);
  EXPECT_EQ(store.faults().damagedCopy, copy);
  EXPECT_FALSE(store.faults().isUnusable || store.faults().isUnsaved);
}

TEST_F(SettingsStoreTest, TellsWhatItCannotReadOrWrite) {
  // A folder stands where the file should be.
  ASSERT_TRUE(QDir().mkpath(file));
  SettingsStore store(file);
  EXPECT_TRUE(store.faults().isUnusable);
  EXPECT_FALSE(store.faults().isUnsaved);
  EXPECT_FALSE(store.setValue("A", "x", 1u));
  EXPECT_TRUE(store.faults().isUnsaved);
}

TEST_F(SettingsStoreTest, TakesAFolderItCannotEnterForNoNewComputer) {
  // A link to itself: not even root gets in.
  const QString closed = folder.filePath("closed");
  ASSERT_TRUE(QFile::link(closed, closed));
  EXPECT_TRUE(SettingsStore(closed + "/settings.json").faults().isUnusable);
  EXPECT_FALSE(SettingsStore(folder.filePath("new/settings.json")).faults().isUnusable);
}

TEST_F(SettingsStoreTest, SurvivesWhateverStandsInItsFile) {
  SettingsStore(file).setValue("A", "x", 1u);
  for (const QByteArray& content : {QByteArray(), QByteArray("[]"), QByteArray(100'000, '['), QByteArray(64, '\0'),
                                    QByteArray(R"({"keys": 5, "values": []})"),
                                    QByteArray(R"({"keys": {"A": {"values": {"y": -1e99, "z": {"base64": 1}}}}})")}) {
    ASSERT_EQ(platform::replaceFile(file, content), "");
    SettingsStore store(file);
    EXPECT_EQ(store.value("A", "x"), std::nullopt);
    EXPECT_TRUE(store.setValue("A", "x", 2u)) << content.left(40).data();
    EXPECT_EQ(SettingsStore(file).value("A", "x"), SettingsStore::Value(2u));
  }
}

TEST_F(SettingsStoreTest, WaitsForNoLockThatCannotBeMade) {
  const auto begin = std::chrono::steady_clock::now();
  EXPECT_FALSE(platform::FileLock(folder.filePath("no/such/folder"), std::chrono::seconds(60)));
  EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(30));
}

TEST_F(SettingsStoreTest, IsWholeAfterAKillInTheMiddleOfWriting) {
  if (qEnvironmentVariableIsSet("HALVEX_WRITE_FOR_EVER")) writeForEver(qEnvironmentVariable("HALVEX_WRITE_FOR_EVER"));
  SettingsStore(file).setValues("Run", {{"Texts", QStringList(500, "0")}, {"Number", 0u}});
  int written = 0;
  for (int round = 0; round < 12; ++round) {
    QProcess child;
    auto environment = QProcessEnvironment::systemEnvironment();
    environment.insert("HALVEX_WRITE_FOR_EVER", file);
    child.setProcessEnvironment(environment);
    const QDateTime before = QFileInfo(file).lastModified();
    child.start(QCoreApplication::applicationFilePath(),
                {"--gtest_filter=SettingsStoreTest.IsWholeAfterAKillInTheMiddleOfWriting"});
    ASSERT_TRUE(waitFor([&] { return QFileInfo(file).lastModified() != before; }));
    QThread::usleep(round * 137);
    child.kill();
    child.waitForFinished();

    SettingsStore store(file);
    const auto texts = std::get<QStringList>(store.value("Run", "Texts").value_or(QStringList()));
    ASSERT_EQ(texts.size(), 500);
    EXPECT_EQ(texts.count(texts.first()), 500);
    EXPECT_EQ(store.value("Run", "Number"), SettingsStore::Value(texts.first().toUInt()));
    written += texts.first() != "0";
    ASSERT_TRUE(store.setValue("Run", "After", quint32(round))) << "the dead program still holds the lock";
  }
  EXPECT_GT(written, 0);
  EXPECT_TRUE(QFileInfo(file).dir().entryList({"*.damaged-*"}, QDir::Files).isEmpty());
}
