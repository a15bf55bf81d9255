// A new version from the practice market's web server, as the user sees it come: notes, download, and the next start.
#include <QProgressBar>
#include <QTextBrowser>

#include "practice/web/UpdateShelf.h"
#include "program/Journey.h"
#include "resources/Text.h"
#include "session/logon/CSSOLogonDlg.h"
#include "session/pin/CChangePINReminderView.h"
#include "shell/dialogs/CAboutDlg.h"
#include "shell/requests/WatchedRequests.h"
#include "shell/update/CDownloadDlg.h"
#include "shell/update/DownloadProgress.h"
#include "shell/update/UpdateSwap.h"
#include "shell/views/CChildFrame.h"
#include "support/Files.h"
#include "support/Steps.h"

using namespace Qt::StringLiterals;

namespace {

// Long enough to be packed smaller than it is.
const QByteArray newProgram =
    "#!/bin/sh\n[ \"$1\" = --version ] && echo 2.0.0.70 || echo \"the new version, with $*\"\n" +
    QByteArray(20000, '\n');
const QByteArray pluginOfNewProgram = "the new plug-in";

// How far the bar had come when its window went.
struct ProgressWatch : QObject {
  int percent = -1;
  ProgressWatch() { qApp->installEventFilter(this); }
  bool eventFilter(QObject* object, QEvent* event) override {
    if (event->type() == QEvent::Show && dynamic_cast<DownloadProgress*>(object)) {
      const auto* bar = object->findChild<QProgressBar*>();
      connect(bar, &QProgressBar::valueChanged, this, [this, bar](int at) { percent = 100 * at / bar->maximum(); });
    }
    return false;
  }
};

class UpdateJourney : public JourneyFixture {
 protected:
  // The user is due for a new PIN: the reminder shows that the questions of the start go on.
  UpdateJourney() {
    market.run([](PracticeMarket& m) { m.tellsOfHolidays = false; });
    registerFor(u"MEMO"_s);
  }

  void publish(bool isMandatory) {
    market.run([=](PracticeMarket& m) {
      publishUpdate(m, {u"2.0.0.70"_s, newProgram, isMandatory, pluginOfNewProgram});
    });
  }
  static void logOn(Program& program) {
    program.logOn(u"444444"_s);
    program.acceptRisks();
  }
  static void askForNewVersion(Program& program) {
    program.choose(Command::About);
    auto* link = program.await<CAboutDlg>()->findChild<QLabel*>("update");
    Script::act(link, [link] { emit link->linkActivated({}); });
  }
  static QStringList packages() { return QDir(update::folder()).entryList({u"Setup*"_s}); }
};

}  // namespace

TEST_F(UpdateJourney, TheNextStartIsThatOfTheNewVersion) {
  publish(true);
  std::optional<QStringList> restart;
  {
    Program program;
    ProgressWatch progress;
    program.run([&] {
      logOn(program);
      auto& offer = *program.await<CDownloadDlg>();
      EXPECT_TRUE(offer.findChild<QTextBrowser*>()->toPlainText().contains(u"Faster order books"));
      program.press(offer, Text::UpgradeButton);
      EXPECT_TRUE(program.hears().value(0).contains(u"(Ver. 2.0.0.70) has been downloaded"));
      program.awaitEnd();
    });
    EXPECT_EQ(progress.percent, 100);
    restart = program.app().restartArguments();
  }
  ASSERT_EQ(restart, QStringList{u"-u"_s});

  const QString installed = home() + u"/halvex"_s, plugin = home() + u"/halvex_webengine.so"_s;
  const QString formerPlugin = home() + u"/halvex_webengine.bak"_s;
  ASSERT_TRUE(QFile::copy(QStringLiteral(HALVEX_BINARY_DIR "/src/halvex"), installed));
  ASSERT_TRUE(QFile::copy(QStringLiteral(HALVEX_BINARY_DIR "/src/halvex_webengine.so"), plugin));
  const auto size = [](const QString& file) { return QFileInfo(file).size(); };
  const qint64 oldSize = size(installed), oldPluginSize = size(plugin);
  int moments = 0, brokenMoments = 0;
  const auto look = [&] {
    const bool isOld = size(installed) == oldSize, isNew = size(installed) == newProgram.size();
    const bool hasPlugin = isOld ? size(plugin) == oldPluginSize || size(formerPlugin) == oldPluginSize
                                 : size(plugin) == pluginOfNewProgram.size();
    ++moments;
    brokenMoments += !(isOld || isNew) || !hasPlugin;
  };
  qputenv("HALVEX_DEPLOYMENT", market.deploymentFile().toUtf8());
  const int end = watchSteps(installed, *restart, look);
  qunsetenv("HALVEX_DEPLOYMENT");
  EXPECT_EQ(end, 0);
  EXPECT_GT(moments, 1000);
  EXPECT_EQ(brokenMoments, 0) << "Killed there, it would have left no program, or one without its plug-in";
  EXPECT_EQ(contentOf(installed), newProgram);
  EXPECT_EQ(contentOf(plugin), pluginOfNewProgram);
  EXPECT_EQ(size(installed + u".bak"_s), oldSize);
  EXPECT_EQ(packages(), QStringList());
}

TEST_F(UpdateJourney, NobodyLeavesForANewVersionBeforeTheyHearOfTheirOrder) {
  publish(false);
  market.run([](PracticeMarket& m) {
    m.faults.answers.push_back(
        {.request = u"ORDERS_CREATE"_s, .delayMs = 1500, .instead = u"<ERROR ErrNo='59999' />"_s});
  });
  Program program;
  program.run([&] {
    logOn(program);
    auto& offer = *program.await<CDownloadDlg>();
    {
      WatchedRequests orders(program.app().mainFrame(), RequestSubject::NewOrder);
      ASSERT_TRUE(orders.send(u"<ORDERS_CREATE BuySell='B' Symbol='00700' Qty='100' />"_s));
    }
    program.press(offer, Text::UpgradeButton);
    EXPECT_TRUE(program.hears().value(0).startsWith(u"Buy 00700 100"_s));
    EXPECT_TRUE(program.hears().value(0).contains(u"has been downloaded"));
    program.awaitEnd();
  });
}

TEST_F(UpdateJourney, WhoCannotInstallAVersionThatIsAMustTradesOn) {
  publish(true);
  const QString package = update::folder() + u"/Setup.exe"_s;
  write(package, "damaged");
  update::prepareSwap(u"2.0.0.70"_s, package);
  Program program({u"-u"_s});
  program.run([&] {
    EXPECT_TRUE(program.hears().value(0).startsWith(
        u"Version 2.0.0.70 could not be installed: the downloaded files are damaged."_s));
    logOn(program);
    program.press(*program.await<CChangePINReminderView>(), Text::LaterButton);

    askForNewVersion(program);
    program.press(*program.await<CDownloadDlg>(), Text::NotUpgradeButton);
    program.choose(opening(WindowKind::ReleaseHistoryView));
    EXPECT_TRUE(Script::waits([&] { return program.app().m_windows.find(WindowKind::ReleaseHistoryView); }));
    EXPECT_FALSE(program.app().m_bForcedOff);
  });
}

TEST_F(UpdateJourney, APackageThatWasTamperedWithIsRefused) {
  publish(false);
  market.run([](PracticeMarket& m) { tamperWithUpdate(m, newProgram + "echo and more\n", pluginOfNewProgram); });
  Program program;
  program.run([&] {
    logOn(program);
    program.press(*program.await<CDownloadDlg>(), Text::UpgradeButton);
    EXPECT_EQ(program.hears(), QStringList{u"New Halvex Roraderiraza (Ver. 2.0.0.70) download failure."_s});
    program.press(*program.await<CChangePINReminderView>(), Text::LaterButton);
  });
  EXPECT_FALSE(program.app().restartArguments());
  EXPECT_EQ(packages(), QStringList());
  EXPECT_FALSE(logged().filter(u"as signed with the update key"_s).isEmpty());
}

TEST_F(UpdateJourney, WhoDeclinesAVersionThatIsAMustLeaves) {
  publish(true);
  Program program;
  program.run([&] {
    logOn(program);
    program.press(*program.await<CDownloadDlg>(), Text::NotUpgradeButton);
    program.awaitEnd();
  });
  EXPECT_FALSE(program.app().restartArguments());
}

TEST_F(UpdateJourney, WhoIgnoresAVersionGoesOnAndCanAskForItLater) {
  publish(false);
  Program program;
  program.run([&] {
    logOn(program);
    program.press(*program.await<CDownloadDlg>(), Text::IgnoreButton);
    program.press(*program.await<CChangePINReminderView>(), Text::LaterButton);

    program.choose(opening(WindowKind::ReleaseHistoryView));
    EXPECT_TRUE(Script::waits([&] {
      const CChildFrame* history = program.app().m_windows.find(WindowKind::ReleaseHistoryView);
      return history && history->findChild<QTextBrowser*>()->toPlainText().contains(u"Faster order books");
    }));

    program.alerts.confirms = false;
    askForNewVersion(program);
    program.press(*program.await<CDownloadDlg>(), Text::UpgradeButton);
    EXPECT_TRUE(program.hears().value(0).contains(u"has been downloaded"));
    EXPECT_TRUE(Script::waits([] { return packages().isEmpty(); }));
  });
  EXPECT_FALSE(program.app().restartArguments());
  EXPECT_EQ(timesAsked("SSO_NEXTNOTIFY_CHANGEPIN"), 1) << "the user was reminded twice";
}
