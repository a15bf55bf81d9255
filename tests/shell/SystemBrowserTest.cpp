#include "shell/frame/SystemBrowser.h"

#include <QLineEdit>

#include "shell/frame/WebPages.h"
#include "support/Dialogs.h"
#include "support/ShellFixture.h"

#ifdef Q_OS_LINUX
namespace {

// Programs that stand first in the path, in a home of their own.
class FakeDesktop {
 protected:
  FakeDesktop() {
    endsWith(0);
    // A minute is over when the test says so.
    write("sleep", "i=0; while [ ! -e \"$HOME/over\" ] && [ $i -lt 500 ]; do i=$((i+1)); /bin/sleep 0.02; done");
    qputenv("PATH", folder_.path().toLocal8Bit() + ':' + path_);
    qputenv("HOME", folder_.path().toLocal8Bit());
  }
  ~FakeDesktop() {
    qputenv("PATH", path_);
    qputenv("HOME", home_);
  }
  void endsWith(int code) { write("xdg-open", "echo \"$*\" >>\"$0.log\"; exit " + QByteArray::number(code)); }
  QStringList opened() const {
    QFile log(folder_.filePath("xdg-open.log"));
    return log.open(QFile::ReadOnly) ? QString(log.readAll()).split(u'\n', Qt::SkipEmptyParts) : QStringList();
  }
  QDir home() const { return folder_.path(); }

 private:
  void write(const char* name, const QByteArray& commands) {
    QFile script(folder_.filePath(name));
    ASSERT_TRUE(script.open(QFile::WriteOnly));
    script.write("#!/bin/sh\n" + commands + '\n');
    script.setPermissions(QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
  }

  QTemporaryDir folder_;
  const QByteArray path_ = qgetenv("PATH"), home_ = qgetenv("HOME");
};

struct SystemBrowserTest : FakeDesktop, ShellFixture {
  std::optional<SystemBrowser> browser{std::in_place};
};

}  // namespace

TEST_F(SystemBrowserTest, TheAddressStandsInAFileForTheClientAloneThatGoesWhenTheMinuteIsOver) {
  openPage(QUrl("https://example.com/easy?token=S3&device=\"32\""));
  ASSERT_TRUE(waitFor([&] { return opened().size() == 1; }));
  const QFileInfo file(QUrl(opened().first()).toLocalFile());
  const auto others = QFile::ReadGroup | QFile::ExeGroup | QFile::ReadOther | QFile::ExeOther;
  EXPECT_FALSE((file.permissions() | QFileInfo(file.path()).permissions()) & others);
  QFile page(file.filePath());
  ASSERT_TRUE(page.open(QFile::ReadOnly));
  EXPECT_TRUE(page.readAll().contains("0; url=https://example.com/easy?token=S3&amp;device=%2232%22\""));

  browser.reset();  // the program ends, the browser has yet to start
  EXPECT_TRUE(file.exists());
  ASSERT_TRUE(QFile(home().filePath("over")).open(QFile::WriteOnly));
  EXPECT_TRUE(waitFor([&] { return !QFileInfo::exists(file.path()); }));
}

TEST_F(SystemBrowserTest, WhatAComputerLeftBehindThatWasSwitchedOffGoesAtTheNextStart) {
  for (const char* name : {"halvex-page-old", "halvex-page-new", "halvex-page-mine"}) {
    ASSERT_TRUE(home().mkdir(name));
    const bool isTheirs = QByteArrayView(name).endsWith("mine");
    ASSERT_TRUE(QFile(home().filePath(name) + (isTheirs ? "/notes" : "/page.html")).open(QFile::WriteOnly));
  }
  for (const char* name : {"halvex-page-old", "halvex-page-mine"})
    ASSERT_EQ(QProcess::execute("touch", {"-d", "2 minutes ago", home().filePath(name)}), 0);
  browser.emplace();
  EXPECT_EQ(home().entryList({"halvex-page-*"}), QStringList({"halvex-page-mine", "halvex-page-new"}));
  EXPECT_TRUE(home().exists("halvex-page-mine/notes"));
}

TEST_F(SystemBrowserTest, WithoutABrowserTheClientGetsTheAddressToCopy) {
  const QUrl page("https://example.com/pay?amount=2000");
  QString offered;
  inNextDialog([&](QWidget& dialog) {
    offered = dialog.findChild<QLineEdit*>()->text();
    dialog.close();
  });
  openPage(page);
  ASSERT_TRUE(waitFor([&] { return opened().size() == 1; }));
  settle();
  EXPECT_EQ(offered, "");
  endsWith(3);
  openPage(page);
  EXPECT_TRUE(waitFor([&] { return offered == page.toString(); }));
}
#endif
