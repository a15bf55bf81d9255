// The whole way of a new version: offered, fetched, checked, and put in the place of the running program.
#include <gtest/gtest.h>

#include <QDir>

#include "core/CRegistry.h"
#include "core/Deployment.h"
#include "core/Version.h"
#include "practice/MarketThread.h"
#include "practice/web/UpdateShelf.h"
#include "shell/update/CAutoUpdater.h"
#include "shell/update/UpdateSwap.h"
#include "support/Wait.h"

using namespace Qt::StringLiterals;

namespace {

const QByteArray newProgram = QByteArray("a new program ").repeated(5000);

QByteArray contentOf(const QString& file) {
  QFile source(file);
  return source.open(QFile::ReadOnly) ? source.readAll() : QByteArray();
}

void write(const QString& file, const QByteArray& content) {
  QFile target(file);
  ASSERT_TRUE(target.open(QFile::WriteOnly) && target.write(content) == content.size());
}

class UpdateTest : public testing::Test {
 protected:
  UpdateTest() {
    qputenv("HALVEX_SETTINGS", home.filePath("settings.json").toUtf8());
    qputenv("XDG_STATE_HOME", home.path().toUtf8());
    Deployment::use(Deployment::load(market.deploymentFile()));
    write(running, "the old program");
  }
  ~UpdateTest() override {
    Deployment::use({});
    qunsetenv("HALVEX_SETTINGS");
    qunsetenv("XDG_STATE_HOME");
  }

  QString publish(const PracticeUpdate& update) {
    return market.run([&](PracticeMarket& m) {
      publishUpdate(m, update);
      return m.newVersionInfo;
    });
  }

  using Version = std::optional<UpdateInfoRecord>;
  Version check(const QString& info, bool anyVersion = false) {
    return answerOf([&](auto done) {
      updater.CheckForUpdate(info, anyVersion, {}, done);
      clock.advance(std::chrono::seconds(1));
    });
  }
  Version download(const UpdateInfoRecord& version) {
    return answerOf([&](auto done) { updater.DownloadInstaller(version, done); });
  }

  platform::TestClock clock;
  MarketThread market;
  QTemporaryDir home;
  const QString running = home.filePath("program");
  CAutoUpdater updater;

 private:
  template <class Ask>
  static Version answerOf(Ask ask) {
    std::optional<Version> answer;
    ask([&](Version version) { answer = version; });
    EXPECT_TRUE(waitFor([&] { return answer.has_value(); }));
    return answer.value_or(std::nullopt);
  }
};

}  // namespace

TEST_F(UpdateTest, ANewVersionTakesTheOldOnesPlace) {
  const Version offered = check(publish({.version = u"2.0.0.70"_s, .program = newProgram, .isMandatory = true}));
  ASSERT_TRUE(offered);
  EXPECT_TRUE(offered->isMandatory && offered->isShown);
  EXPECT_TRUE(contentOf(offered->releaseNotes).contains("Faster order books"));

  const Version ready = download(*offered);
  ASSERT_TRUE(ready);
  update::prepareSwap(ready->version, ready->installerPath);
  ASSERT_TRUE(update::swapProgram(running, false));
  EXPECT_EQ(contentOf(running), newProgram);
  EXPECT_EQ(contentOf(home.filePath("program.bak")), "the old program");
  EXPECT_FALSE(update::swapProgram(running, false)) << "a second start finds nothing to do";
}

TEST_F(UpdateTest, WhatIsNotSignedIsRefused) {
  const QString info = publish({.version = u"2.0.0.70"_s, .program = newProgram});
  const Version offered = check(info);
  ASSERT_TRUE(offered);

  // Somebody else's program, after it was downloaded
  const Version ready = download(*offered);
  ASSERT_TRUE(ready);
  write(ready->installerPath, "an evil program");
  update::prepareSwap(ready->version, ready->installerPath);
  EXPECT_FALSE(update::swapProgram(running, false));

  // An old signed program under a new number
  Version renamed = offered;
  renamed->version = u"2.0.0.99"_s;
  EXPECT_FALSE(download(*renamed));

  // Another program in the package, or a package cut short
  const auto onShelf = [&](auto change) { market.run([&](PracticeMarket& m) { change(m.web); }); };
  onShelf([](WebDoor& web) { web.breaksAfter = 100; });
  EXPECT_FALSE(download(*offered));
  onShelf([](WebDoor& web) {
    web.breaksAfter = std::numeric_limits<qint64>::max();
    web.put(u"/update/Setup.sig"_s, "no signature");
  });
  EXPECT_FALSE(download(*offered));

  // A program from another folder, though it is genuine
  write(home.filePath("elsewhere.exe"), newProgram);
  update::prepareSwap(u"2.0.0.70"_s, home.filePath("elsewhere.exe"));
  EXPECT_FALSE(update::swapProgram(running, false));
  EXPECT_EQ(contentOf(running), "the old program");
  EXPECT_EQ(QDir(home.path()).entryList({u"program*"_s}), QStringList{u"program"_s}) << "left something behind";
}

TEST_F(UpdateTest, OnlyNewerVersionsWithNotesAreOffered) {
  const QString info = publish({.version = GetAppVersionText(), .program = newProgram});
  EXPECT_FALSE(check(info));
  EXPECT_TRUE(check(info, true));
  const QString base = Deployment::current().updateServer;
  for (const QString& bad : {u""_s, u"2.0.0.70;;%1;Setup.exe;1"_s.arg(base), u"2.0.0.71;1;%1;Setup.exe;1"_s.arg(base),
                             u"2.0.0.70;1;%1/../page;Setup.exe;1"_s.arg(base), u"2.0.0.70;1;file:///tmp;Setup.exe;1"_s,
                             u"2.0.0.70;1;%1;../Setup.exe;1"_s.arg(base), u"../../70;1;%1;Setup.exe;1"_s.arg(base),
                             u"2.0.0.70;1;http://127.0.0.1:1/update;Setup.exe;1"_s})
    EXPECT_FALSE(check(bad)) << bad.toStdString();
}
