// The whole way of a new version: offered, fetched, checked, and put in the place of the running program.
#include <gtest/gtest.h>

#include <QDir>
#include <QProcess>
#include <QStandardPaths>

#include "core/CRegistry.h"
#include "core/Deployment.h"
#include "core/Version.h"
#include "practice/MarketThread.h"
#include "practice/web/UpdateShelf.h"
#include "shell/update/CAutoUpdater.h"
#include "shell/update/UpdatePackage.h"
#include "shell/update/UpdateSwap.h"
#include "support/Wait.h"

using namespace Qt::StringLiterals;

namespace {

const QByteArray newProgram = QByteArray("a new program ").repeated(5000);
const QByteArray newPlugin = QByteArray("halvex.WebEnginePlugin/2.0.0.70 ").repeated(500);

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
    write(plugin, "the old plug-in");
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
  bool install(const Version& ready) {
    if (ready) update::prepareSwap(ready->version, ready->installerPath);
    return ready && update::swapProgram(running, false);
  }
  void expectTheOldFiles() {
    EXPECT_EQ(contentOf(running), "the old program");
    EXPECT_EQ(contentOf(plugin), "the old plug-in");
    EXPECT_EQ(QDir(home.path()).entryList({u"*.new"_s, u"*.bak"_s}, QDir::Files), QStringList());
  }

  platform::TestClock clock;
  MarketThread market;
  QTemporaryDir home;
  const QString running = home.filePath("program"), plugin = home.filePath("halvex_webengine.so");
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
  EXPECT_EQ(contentOf(plugin), "the old plug-in") << "the package had none";
  EXPECT_FALSE(update::swapProgram(running, false)) << "a second start finds nothing to do";
}

TEST_F(UpdateTest, ThePluginComesWithItsProgramEvenWhereThereWasNone) {
  const Version offered = check(publish({.version = u"2.0.0.70"_s, .program = newProgram, .plugin = newPlugin}));
  ASSERT_TRUE(offered);
  for (const bool hadOne : {true, false}) {
    if (!hadOne) QFile::remove(plugin);
    ASSERT_TRUE(install(download(*offered)));
    EXPECT_EQ(contentOf(running), newProgram);
    EXPECT_EQ(contentOf(plugin), newPlugin);
    EXPECT_EQ(QFile::permissions(plugin), QFile::permissions(running));
    EXPECT_EQ(contentOf(home.filePath("halvex_webengine.bak")), hadOne ? "the old plug-in" : "");
    EXPECT_EQ(QDir(update::folder()).entryList({u"Setup*"_s}), QStringList());
  }
}

TEST_F(UpdateTest, APluginIsNeitherChangedNorAddedNorTakenAway) {
  const std::pair<QByteArray, QByteArray> signedAndFound[] = {
      {newPlugin, "an evil plug-in"}, {{}, "an evil plug-in"}, {newPlugin, {}}};
  for (const auto& plugins : signedAndFound) {
    const Version offered = check(publish({.version = u"2.0.0.70"_s, .program = newProgram, .plugin = plugins.first}));
    ASSERT_TRUE(offered);

    // After the download
    const Version ready = download(*offered);
    ASSERT_TRUE(ready);
    const QString waiting = PackageFiles::beside(ready->installerPath).plugin;
    QFile::remove(waiting);
    if (!plugins.second.isEmpty()) write(waiting, plugins.second);
    EXPECT_FALSE(install(ready));
    expectTheOldFiles();

    // On the server
    market.run([&](PracticeMarket& m) { tamperWithUpdate(m, newProgram, plugins.second); });
    EXPECT_FALSE(download(*offered));
    EXPECT_EQ(QDir(update::folder()).entryList({u"Setup*"_s}), QStringList());
  }
}

TEST_F(UpdateTest, AProgramThatCannotBeReplacedKeepsItsPlugin) {
  const Version offered = check(publish({.version = u"2.0.0.70"_s, .program = newProgram, .plugin = newPlugin}));
  ASSERT_TRUE(offered);
  ASSERT_TRUE(QDir(home.path()).mkdir(u"program.bak"_s));  // in the old program's way
  EXPECT_FALSE(install(download(*offered)));
  expectTheOldFiles();
}

TEST_F(UpdateTest, WhatTheBrokeragesScriptPacksIsInstalled) {
  for (const QString& tool : {u"zip"_s, u"openssl"_s})
    if (QStandardPaths::findExecutable(tool).isEmpty()) GTEST_SKIP() << "The script needs " << tool.toStdString();
  const Version offered = check(publish({.version = u"2.0.0.70"_s, .program = "to be replaced on the shelf"}));
  ASSERT_TRUE(offered);
  const QTemporaryDir built;
  const auto packs = [&](const QString& version) {
    return market.run([&](PracticeMarket& m) {
      const QStringList arguments{built.filePath("halvex"), version, m.folder.file("update.key"), built.path()};
      if (QProcess::execute(QStringLiteral(HALVEX_SOURCE_DIR "/scripts/pack_update"), arguments) != 0) return false;
      for (const QString& name : {u"Setup.zip"_s, u"Setup.sig"_s})
        m.web.put(u"/update/"_s + name, contentOf(built.filePath(name)));
      return true;
    });
  };
  write(built.filePath("halvex"), newProgram);
  ASSERT_TRUE(packs(offered->version));
  ASSERT_TRUE(install(download(*offered)));
  EXPECT_EQ(contentOf(running), newProgram);

  write(built.filePath("halvex_webengine.so"), newPlugin);
  EXPECT_FALSE(packs(u"2.0.0.7"_s)) << "the plug-in is of another version";
  ASSERT_TRUE(packs(offered->version));
  ASSERT_TRUE(install(download(*offered)));
  EXPECT_EQ(contentOf(plugin), newPlugin);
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
