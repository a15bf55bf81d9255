#include "shell/frame/SystemBrowser.h"

#include <QLineEdit>
#include <QProcess>

#include "core/Deployment.h"
#include "shell/frame/WebPages.h"
#include "support/Dialogs.h"
#include "support/ShellFixture.h"

#ifdef Q_OS_LINUX
#include <unistd.h>

namespace {

// An opener that stands first in the path, and writes down what it is started with.
class FakeOpener {
 protected:
  FakeOpener() {
    endsWith(0);
    qputenv("PATH", folder_.path().toLocal8Bit() + ':' + path_);
  }
  ~FakeOpener() { qputenv("PATH", path_); }
  void endsWith(int code) {
    QFile script(folder_.filePath("xdg-open"));
    ASSERT_TRUE(script.open(QFile::WriteOnly));
    script.write("#!/bin/sh\necho \"$*\" >>\"$0.log\"; exit " + QByteArray::number(code) + '\n');
    script.setPermissions(QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
  }
  QStringList opened() const {
    QFile log(folder_.filePath("xdg-open.log"));
    return log.open(QFile::ReadOnly) ? QString(log.readAll()).split(u'\n', Qt::SkipEmptyParts) : QStringList();
  }

 private:
  QTemporaryDir folder_;
  const QByteArray path_ = qgetenv("PATH");
};

struct SystemBrowserTest : FakeOpener, ShellFixture {
  platform::TestClock clock;
  SystemBrowser browser;
};

// What a program of this user gets from an address on this computer.
QByteArray answerOf(const QUrl& address, uid_t user) {
  QProcess program;
  program.setChildProcessModifier([user] {
    if (setuid(user) != 0) _exit(1);
  });
  program.start("bash", {"-c", "exec 3<>/dev/tcp/127.0.0.1/$0 && printf 'GET / HTTP/1.1\\r\\n\\r\\n' >&3 && cat <&3",
                         QString::number(address.port())});
  EXPECT_TRUE(waitFor([&] { return program.state() == QProcess::NotRunning; }));
  return program.readAllStandardOutput();
}

}  // namespace

TEST_F(SystemBrowserTest, AnAddressWithATokenIsForTheBrowserOfThisUserAlone) {
  openPage(QUrl("https://example.com/easy?token=S3&device=\"32\""));
  ASSERT_TRUE(waitFor([&] { return opened().size() == 1; }));
  const QUrl link(opened().first());
  EXPECT_EQ(link, QUrl("http://127.0.0.1:" + QString::number(link.port()) + '/'));
  const QByteArray answer = answerOf(link, geteuid());
  EXPECT_TRUE(answer.startsWith("HTTP/1.1 302 ")) << answer.data();
  EXPECT_TRUE(answer.contains("\r\nLocation: https://example.com/easy?token=S3&device=%2232%22\r\n")) << answer.data();
  constexpr uid_t kNobody = 65534;
  if (geteuid() == 0) {
    EXPECT_EQ(answerOf(link, kNobody), "");
  }

  clock.advance(std::chrono::minutes(1));
  settle();
  EXPECT_EQ(answerOf(link, geteuid()), "");
}

TEST_F(SystemBrowserTest, APageOfTheDeploymentOpensAlsoWhenTheProgramEndsAtOnce) {
  const QString guide = "https://example.com/guide?lang=en";
  Deployment::use({.pages = {{"userGuide", guide}}});
  openPage(Deployment::current().page("userGuide"));
  EXPECT_TRUE(waitFor([&] { return opened() == QStringList{guide}; }));
  Deployment::use({});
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
