#include "core/CrashReport.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QTemporaryDir>

#include <csignal>
#include <thread>

#include "core/VersionNumber.h"

namespace {

volatile int depth = 0;
int fillTheStack(int n) {
  volatile char room[4096];
  room[n % 4096] = char(n);
  return depth < 0 ? 0 : fillTheStack(n + 1) + room[0];
}

// Each dies in a process of its own.
class CrashReportDeathTest : public testing::Test {
 protected:
  QByteArray theReport() const {
    const QFileInfoList files = QDir(folder_.filePath("MiniDump")).entryInfoList(QDir::Files);
    if (files.size() != 1) return "not one file but " + QByteArray::number(files.size());
    EXPECT_EQ(files[0].permissions() & (QFile::ReadGroup | QFile::ReadOther), 0);
    QFile file(files[0].filePath());
    return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray("can't be read");
  }

  void install() const {
    // The first folder can't be made: its parent is a file.
    QFile(folder_.filePath("file")).open(QFile::WriteOnly);
    installCrashReports({folder_.filePath("file/MiniDump"), folder_.filePath("MiniDump")});
  }

  QTemporaryDir folder_;
};

TEST_F(CrashReportDeathTest, ASignalLeavesWhereItHappened) {
  EXPECT_EXIT((install(), raise(SIGSEGV)), testing::KilledBySignal(SIGSEGV), "");
  const QByteArray report = theReport();
  EXPECT_TRUE(report.startsWith("Halvex " HALVEX_VERSION ", 20")) << report.data();
  EXPECT_TRUE(report.contains("\nSignal SIGSEGV at 0x")) << report.data();
  EXPECT_GT(report.count("test_core"), 3) << report.data();
}

TEST_F(CrashReportDeathTest, TheTrapByWhichTheWebEngineGivesUpLeavesOneToo) {
  EXPECT_EXIT((install(), raise(SIGTRAP)), testing::KilledBySignal(SIGTRAP), "");
  EXPECT_TRUE(theReport().contains("\nSignal SIGTRAP\n")) << theReport().data();
}

TEST_F(CrashReportDeathTest, AFullStackIsNoObstacle) {
  EXPECT_EXIT((install(), fillTheStack(0)), testing::KilledBySignal(SIGSEGV), "");
  EXPECT_TRUE(theReport().contains("Signal SIGSEGV")) << theReport().data();
}

TEST_F(CrashReportDeathTest, AnExceptionLeavesWhatItSaid) {
  const auto fail = [] { throw std::runtime_error("the market is closed"); };
  EXPECT_EXIT((install(), std::thread(fail).join()), testing::KilledBySignal(SIGABRT), "");
  EXPECT_TRUE(theReport().contains("Exception that nobody caught: the market is closed")) << theReport().data();
}

TEST_F(CrashReportDeathTest, APartThatFailsLeavesOneUnderItsNameAndTheProgramGoesOn) {
  EXPECT_EXIT((install(), std::_Exit(WriteMiniDump("Link", "bad reply") ? 7 : 1)), testing::ExitedWithCode(7), "");
  EXPECT_TRUE(theReport().contains("\nbad reply\n")) << theReport().data();
  EXPECT_EQ(QDir(folder_.filePath("MiniDump")).entryList({"Link_" HALVEX_VERSION "_20????????????.dmp"}).size(), 1);
}

}  // namespace
