// The whole way of a new version: offered, fetched, checked, and put in the place of the running program.
#include <gtest/gtest.h>

#include <QDir>
#include <QProcess>
#include <QStandardPaths>
#include <QTcpServer>
#include <QTcpSocket>

#include <unistd.h>

#include "core/CRegistry.h"
#include "core/Deployment.h"
#include "core/Version.h"
#include "practice/MarketThread.h"
#include "practice/web/UpdateShelf.h"
#include "resources/Text.h"
#include "shell/update/CAutoUpdater.h"
#include "shell/update/CDownloaderBrowser.h"
#include "shell/update/CUnzipper.h"
#include "shell/update/DownloadToFile.h"
#include "shell/update/UpdatePackage.h"
#include "shell/update/UpdateSwap.h"
#include "support/Files.h"
#include "support/Wait.h"

using namespace Qt::StringLiterals;

namespace {

QByteArray programThatSays(const QByteArray& version) {
  return "#!/bin/sh\necho " + version + '\n' + QByteArray(20000, '\n');
}
const QByteArray newProgram = programThatSays("2.0.0.70");
const QByteArray newPlugin = QByteArray("halvex.WebEnginePlugin/2.0.0.70 ").repeated(500);

// Goes on sending for as long as somebody listens.
class EndlessServer {
 public:
  explicit EndlessServer(const QByteArray& length) {
    server_.listen(QHostAddress::LocalHost);
    QObject::connect(&server_, &QTcpServer::newConnection, [this, length] {
      QTcpSocket* client = server_.nextPendingConnection();
      QObject::connect(client, &QTcpSocket::bytesWritten, [client] { client->write(QByteArray(65536, ' ')); });
      client->write("HTTP/1.1 200 OK\r\n" + length + "\r\n");
    });
  }
  QUrl address() const { return u"http://127.0.0.1:%1/"_s.arg(server_.serverPort()); }

 private:
  QTcpServer server_;
};

class UpdateTest : public testing::Test {
 protected:
  UpdateTest() {
    qputenv("HALVEX_SETTINGS", home.filePath("settings.json").toUtf8());
    qputenv("XDG_STATE_HOME", home.path().toUtf8());
    Deployment::use(Deployment::load(market.deploymentFile()));
    write(running, "the old program");
    write(plugin, "the old plug-in");
    for (const QString& file : {running, plugin}) QFile::setPermissions(file, QFile::ReadOwner | QFile::ExeOwner);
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
  CAutoUpdater::Search search(const QString& info, bool anyVersion = false) {
    std::optional<CAutoUpdater::Search> answer;
    updater.CheckForUpdate(info, anyVersion, {}, [&](const CAutoUpdater::Search& search) { answer = search; });
    clock.advance(std::chrono::seconds(1));
    EXPECT_TRUE(waitFor([&] { return answer.has_value(); }));
    return answer.value_or(CAutoUpdater::Search());
  }
  Version check(const QString& info) { return search(info).found; }
  Version download(const UpdateInfoRecord& version) {
    std::optional<Version> answer;
    updater.DownloadInstaller(version, [&](const Version& ready) { answer = ready; });
    EXPECT_TRUE(waitFor([&] { return answer.has_value(); }));
    return answer.value_or(std::nullopt);
  }
  bool install(const Version& ready) {
    if (ready) update::prepareSwap(ready->version, ready->installerPath);
    return ready && update::swapProgram(running, false).isInstalled();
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
  ASSERT_TRUE(update::swapProgram(running, false).isInstalled());
  EXPECT_EQ(contentOf(running), newProgram);
  EXPECT_EQ(contentOf(home.filePath("program.bak")), "the old program");
  EXPECT_EQ(contentOf(plugin), "the old plug-in") << "the package had none";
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

TEST_F(UpdateTest, WhoeverHasGoneBackToTheOldProgramCanDoSoAgain) {
  const QString built = QCoreApplication::applicationDirPath() + "/../src/halvex_webengine.so";
  const QString former = home.filePath("halvex_webengine.bak");
  ASSERT_TRUE(QFile::copy(built, former));
  ASSERT_TRUE(QFile::remove(plugin));  // only root may write into it
  write(plugin, "that of the version that was given up");
  const Version offered = check(publish({.version = u"2.0.0.70"_s, .program = newProgram, .plugin = newPlugin}));
  ASSERT_TRUE(offered);
  ASSERT_TRUE(install(download(*offered)));
  EXPECT_EQ(contentOf(plugin), newPlugin);
  EXPECT_EQ(contentOf(former), contentOf(built)) << "the old program would show no pages";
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

TEST_F(UpdateTest, AVersionThatDoesNotStartHereIsNotInstalled) {
  const std::pair<const char*, QByteArray> programs[] = {
      {"lacks a library", "#!/no/such/loader\n" + QByteArray(20000, ' ')},
      {"is an old one under a new number", programThatSays("2.0.0.68")},
      {"is an old one that does not know the question", programThatSays("")},
      {"fails", programThatSays("2.0.0.70; exit 1")}};
  for (const auto& [what, program] : programs) {
    const Version ready = download(*check(publish({.version = u"2.0.0.70"_s, .program = program})));
    ASSERT_TRUE(ready);
    update::prepareSwap(ready->version, ready->installerPath);
    EXPECT_EQ(update::swapProgram(running, false).problem, Text::UpdateDoesNotStart) << what;
    expectTheOldFiles();
  }
}

TEST_F(UpdateTest, PackagesOfOtherRunningProgramsStay) {
  const QDir all(QFileInfo(update::folder()).path());
  const QString running = QString::number(getppid()), gone = u"999999999"_s;
  ASSERT_TRUE(all.mkpath(running) && all.mkpath(gone));
  update::prepareSwap(u"2.0.0.70"_s, all.filePath(running) + u"/Setup.exe"_s);
  EXPECT_TRUE(QDir(update::folder()).exists());
  EXPECT_TRUE(all.exists(running));
  EXPECT_FALSE(all.exists(gone));
  update::forgetSwap();
  EXPECT_EQ(update::swapProgram(this->running, false).version, u"2.0.0.70") << "it is the other program's";
}

TEST_F(UpdateTest, NobodyFillsTheDiskBeforeTheyAreKnown) {
  const QString archive = home.filePath("Setup.zip"), unpacked = home.filePath("Setup.exe");
  QNetworkAccessManager web;
  qint64 largest = 0;
  const auto fetches = [&](const QUrl& address) {
    std::optional<bool> isComplete;
    DownloadToFile download(web, address, archive, 100'000, [&](bool complete) { isComplete = complete; });
    EXPECT_TRUE(waitFor([&] {
      largest = std::max(largest, QFileInfo(archive).size());
      return isComplete.has_value();
    }));
    return isComplete.value_or(false);
  };
  for (const char* length : {"Content-Length: 900000000000\r\n", ""}) {
    EndlessServer server(length);
    EXPECT_FALSE(fetches(server.address()));
    EXPECT_LE(largest, 100'000);
    EXPECT_FALSE(QFile::exists(archive));
  }

  publish({.version = u"2.0.0.70"_s, .program = QByteArray(200'000, ' ')});
  ASSERT_TRUE(fetches(Deployment::current().updateServer + u"/Setup.zip"_s));
  qint64 size = 0;
  CUnzipper unzipper(100'000);
  EXPECT_TRUE(unzipper.Open(archive));
  EXPECT_FALSE(unzipper.ExtractFirstFile(size, unpacked));
  EXPECT_LE(QFileInfo(unpacked).size(), 100'000);
}

TEST_F(UpdateTest, WhoeverWaitsForReleaseNotesGoesOnAfterHalfAMinute) {
  QTcpServer slow;
  slow.listen(QHostAddress::LocalHost);
  Deployment deployment = Deployment::current();
  deployment.updateServer = u"http://127.0.0.1:%1"_s.arg(slow.serverPort());
  Deployment::use(deployment);
  std::optional<CAutoUpdater::Search> answer;
  updater.CheckForUpdate(u"2.0.0.70;0;%1;Setup.exe"_s.arg(deployment.updateServer), false, {},
                         [&](const CAutoUpdater::Search& search) { answer = search; });
  clock.advance(std::chrono::seconds(1));
  ASSERT_TRUE(waitFor([&] { return slow.hasPendingConnections(); }));
  clock.advance(std::chrono::seconds(30));
  ASSERT_TRUE(waitFor([&] { return answer.has_value(); }));
  EXPECT_FALSE(answer->isDone) << "nobody knows whether there is a new version";
}

TEST_F(UpdateTest, ReleaseNotesHoldUpNothing) {
  const QString file = home.filePath("notes.html");
  for (const QByteArray& page : {QByteArray("<table><tr><td>").repeated(1000), QByteArray("<ul><li>").repeated(50000),
                                 QByteArray("<img src='file:///dev/zero'>"),
                                 QByteArray("<link rel='stylesheet' type='text/css' href='file:///dev/zero'>")}) {
    write(file, page + "Faster order books");
    CDownloaderBrowser notes;
    QElapsedTimer time;
    time.start();
    ASSERT_TRUE(notes.Navigate(file));
    notes.grab();
    EXPECT_LT(time.elapsed(), 5000) << page.left(30).toStdString();
    EXPECT_TRUE(notes.toPlainText().contains(u"Faster order books"));
  }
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
  EXPECT_FALSE(packs(u"2.0.0.71"_s)) << "the program is of another version";
  ASSERT_TRUE(install(download(*offered)));
  EXPECT_EQ(contentOf(running), newProgram);

  write(built.filePath("halvex_webengine.so"), newPlugin);
  write(built.filePath("halvex"), newProgram + " 2.0.0.7 ");
  EXPECT_FALSE(packs(u"2.0.0.7"_s)) << "the plug-in is of another version";
  write(built.filePath("halvex"), newProgram);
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
  EXPECT_EQ(update::swapProgram(running, false).problem, Text::UpdateNotGenuine);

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
  EXPECT_EQ(update::swapProgram(running, false).problem, Text::UpdateNotGenuine);
  EXPECT_EQ(contentOf(running), "the old program");
  EXPECT_EQ(QDir(home.path()).entryList({u"program*"_s}), QStringList{u"program"_s}) << "left something behind";
}

TEST_F(UpdateTest, OnlyNewerVersionsWithNotesAreOffered) {
  const QString info = publish({.version = GetAppVersionText(), .program = newProgram});
  EXPECT_FALSE(check(info));
  EXPECT_TRUE(search(info).isDone);
  EXPECT_TRUE(search(info, true).found);
  const QString base = Deployment::current().updateServer;
  for (const QString& bad : {u"2.0.0.70;;%1;Setup.exe;1"_s.arg(base), u"2.0.0.71;1;%1;Setup.exe;1"_s.arg(base),
                             u"2.0.0.70;1;%1/../page;Setup.exe;1"_s.arg(base), u"2.0.0.70;1;file:///tmp;Setup.exe;1"_s,
                             u"2.0.0.70;1;%1;../Setup.exe;1"_s.arg(base), u"2.0.1/../1;1;%1;Setup.exe;1"_s.arg(base),
                             u"2.0.0.70;1;http://127.0.0.1:1/update;Setup.exe;1"_s}) {
    const CAutoUpdater::Search answer = search(bad);
    EXPECT_TRUE(!answer.found && !answer.isDone) << "There may be a newer one: " << bad.toStdString();
  }
  EXPECT_TRUE(search({}).isDone);
}
