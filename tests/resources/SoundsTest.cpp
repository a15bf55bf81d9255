#include <gtest/gtest.h>

#include <QFile>
#include <QTemporaryDir>

#include "resources/Sounds.h"
#include "support/Wait.h"

#ifdef Q_OS_LINUX
// Plays through players that only note what they were given, and then "play" as long as there is a file "longSound".
class Sounds : public testing::Test {
 protected:
  void addPlayer(const char* name, int exitCode) {
    QFile player(folder_.filePath(name));
    ASSERT_TRUE(player.open(QIODevice::WriteOnly));
    player.write("#!/bin/sh\nprintf '%s %s %s\\n' \"$(head -c 4 \"$1\")\" \"$1\" \"$0\" >> '" + heard_.toLocal8Bit() +
                 "'\nwhile [ -e '" + longSound_.toLocal8Bit() + "' ]; do sleep 0.1; done\nexit " +
                 QByteArray::number(exitCode));
    player.close();
    player.setPermissions(QFile::ReadOwner | QFile::ExeOwner);
    qputenv("PATH", folder_.path().toLocal8Bit() + ":/usr/bin:/bin");
  }
  void TearDown() override { qputenv("PATH", path_); }

  QByteArrayList heard() const {
    QFile file(heard_);
    return file.open(QIODevice::ReadOnly) ? file.readAll().trimmed().split('\n') : QByteArrayList();
  }

  QTemporaryDir folder_;
  const QString heard_ = folder_.filePath("heard"), longSound_ = folder_.filePath("longSound");
  const QByteArray path_ = qgetenv("PATH");
};

TEST_F(Sounds, PlaysOwnSoundsAndTheUsersFiles) {
  addPlayer("pw-play", 0);
  const QString file = folder_.filePath("my own.wav");
  ASSERT_TRUE(QFile::copy(HALVEX_SOURCE_DIR "/src/resources/sounds/ding.wav", file));
  ASSERT_TRUE(QFile::copy(file, longSound_));

  QStringList sources{"IDR_WAV_ALERT", "IDR_WAV_DING", "IDR_WAV_FEX1", "IDR_WAV_FEX2", "IDR_WAV_PRICE_ALERT", file};
  for (const QString& source : sources + sources) playSound(source);  // a second time while the first still plays
  for (const char* silent : {"", "IDR_WAV_FEX3", "ding.wav", "/no/such/file.wav"}) playSound(silent);

  EXPECT_TRUE(waitFor([&] { return heard().size() >= sources.size(); }));
  EXPECT_EQ(heard().size(), sources.size());
  for (const QByteArray& line : heard()) EXPECT_TRUE(line.startsWith("RIFF /")) << line.toStdString();
}

TEST_F(Sounds, GoToTheNextPlayerWhenOneHasNoServer) {
  addPlayer("pw-play", 1);
  addPlayer("paplay", 0);
  const QString file = folder_.filePath("fill.wav");
  ASSERT_TRUE(QFile::copy(HALVEX_SOURCE_DIR "/src/resources/sounds/fill1.wav", file));
  playSound(file);
  ASSERT_TRUE(waitFor([&] { return heard().size() == 2; }));
  EXPECT_TRUE(heard().last().endsWith("/paplay"));
}

TEST_F(Sounds, AreSilentWithoutAPlayer) {
  qputenv("PATH", "/no/such/folder");
  playSound("IDR_WAV_ALERT");
  EXPECT_TRUE(heard().isEmpty());
}
#endif
