#include "core/CLogFile.h"

#include <gtest/gtest.h>

#include <QTemporaryDir>

#include <thread>

#include "platform/Clock.h"

#include "platform/SafeFile.h"
#include "platform/SettingsStore.h"

namespace {

QByteArrayList linesOf(const QString& name) {
  QFile file(name);
  EXPECT_TRUE(file.open(QFile::ReadOnly | QFile::Text));
  return file.readAll().trimmed().split('\n');
}

TEST(CLogFile, StampsEachLineAndLosesNone) {
  const QTemporaryDir folder;
  const QString name = folder.filePath("a.txt");
  const platform::TestClock clock(QDateTime(QDate(2024, 3, 2), QTime(9, 5, 3, 7)));
  {
    CLogFile log(name);
    log.Write("first");
    log.Write(QString::fromUtf8("caf\u00e9 \u6e2f\nnext"));
    std::thread other([&] {
      for (int i = 0; i < 500; ++i) log.Write("other");
    });
    for (int i = 0; i < 500; ++i) log.Write("this");
    other.join();
  }
  const QByteArrayList lines = linesOf(name);
  ASSERT_EQ(lines.size(), 1002);
  EXPECT_EQ(lines[0], "2024-03-02 09:05:03:007 \tfirst");
  EXPECT_EQ(lines[1], "2024-03-02 09:05:03:007 \tcaf\xe9 \\u6e2f\\nnext");
  for (const QByteArray& line : lines.mid(2))
    ASSERT_TRUE(line.endsWith("\tother") || line.endsWith("\tthis")) << line.data();
}

TEST(CLogFile, IsForTheUserAloneAndGoesOnWhereItStopped) {
  const QTemporaryDir folder;
  const QString name = folder.filePath("a.txt");
  {
    QFile old(name);
    ASSERT_TRUE(old.open(QFile::WriteOnly) && old.write("old\n"));
    old.setPermissions(QFile::ReadOwner | QFile::WriteOwner | QFile::ReadOther);
  }
  CLogFile(name).Write("new");
  EXPECT_EQ(linesOf(name).size(), 2);
  const auto others = QFile::ReadGroup | QFile::WriteGroup | QFile::ReadOther | QFile::WriteOther;
  EXPECT_FALSE(QFile::permissions(name) & others);
}

TEST(CLogFile, LiesBesideTheProgramUnlessThePathIsFull) {
  CLogFile log("no such folder/run.txt");
  EXPECT_EQ(log.path(), QCoreApplication::applicationDirPath() + "/no such folder/run.txt");
  EXPECT_FALSE(log.isOpen());
  log.Write("dropped");
}

TEST(CLogFile, TakesMessagesWhileItStands) {
  const QTemporaryDir folder;
  const QString name = folder.filePath("a.txt");
  {
    CLogFile log(name);
    log.takeMessages();
    qInfo("The link is up.");
  }
  qInfo("Said to nobody.");
  const QByteArrayList lines = linesOf(name);
  ASSERT_EQ(lines.size(), 1);
  EXPECT_TRUE(lines[0].endsWith(" \tThe link is up."));
}

TEST(CLogFile, TellsOfDamagedSettingsThatWereFoundBeforeItWasOpened) {
  const QTemporaryDir folder;
  const QString name = folder.filePath("a.txt"), settings = folder.filePath("settings.json");
  ASSERT_EQ(platform::replaceFile(settings, "{ \"keys\": "), "");
  CLogFile::holdMessages();
  const platform::SettingsStore store(settings);
  CLogFile(name).takeMessages();
  const QByteArrayList lines = linesOf(name);
  ASSERT_EQ(lines.size(), 1);
  EXPECT_TRUE(lines[0].contains("were damaged. They are kept as " + settings.toUtf8() + ".damaged-"))
      << lines[0].data();
}

}  // namespace
