#include "shell/frame/SystemBrowser.h"

#include <QLineEdit>

#include "shell/frame/WebPages.h"
#include "support/Dialogs.h"
#include "support/ShellFixture.h"

#ifdef Q_OS_LINUX
namespace {

// Stands first in the path, and ends as the test says.
class FakeOpener {
 protected:
  FakeOpener() {
    endsWith(0);
    QFile::setPermissions(file_, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    qputenv("PATH", folder_.path().toLocal8Bit() + ':' + path_);
  }
  ~FakeOpener() { qputenv("PATH", path_); }
  void endsWith(int code) {
    QFile script(file_);
    ASSERT_TRUE(script.open(QFile::WriteOnly));
    script.write("#!/bin/sh\necho \"$1\" >>\"$0.log\"\nexit " + QByteArray::number(code) + '\n');
  }
  int opened() const {
    QFile log(file_ + ".log");
    return log.open(QFile::ReadOnly) ? int(log.readAll().count('\n')) : 0;
  }

 private:
  QTemporaryDir folder_;
  const QString file_ = folder_.filePath("xdg-open");
  const QByteArray path_ = qgetenv("PATH");
};

struct SystemBrowserTest : FakeOpener, ShellFixture {
  SystemBrowser browser;
};

}  // namespace

TEST_F(SystemBrowserTest, WithoutABrowserTheClientGetsTheAddressToCopy) {
  const QUrl page("https://example.com/pay?amount=2000");
  QString offered;
  inNextDialog([&](QWidget& dialog) {
    offered = dialog.findChild<QLineEdit*>()->text();
    dialog.close();
  });
  openPage(page);
  ASSERT_TRUE(waitFor([&] { return opened() == 1; }));
  settle();
  EXPECT_EQ(offered, "");
  endsWith(3);
  openPage(page);
  EXPECT_TRUE(waitFor([&] { return offered == page.toString(); }));
}
#endif
