#include "shell/frame/SystemBrowser.h"

#include <QDesktopServices>
#include <QProcess>
#include <QStandardPaths>
#include <QUrl>

#include "shell/frame/WebPages.h"

using namespace Qt::StringLiterals;

namespace {

const QString kOpener = u"xdg-open"_s, kPageSchemes[] = {u"http"_s, u"https"_s};

}  // namespace

SystemBrowser::SystemBrowser() {
  if (QStandardPaths::findExecutable(kOpener).isEmpty()) return;
  for (const QString& scheme : kPageSchemes) QDesktopServices::setUrlHandler(scheme, this, "open");
}

SystemBrowser::~SystemBrowser() {
  for (const QString& scheme : kPageSchemes) QDesktopServices::unsetUrlHandler(scheme);
}

void SystemBrowser::open(const QUrl& url) {
  auto* opener = new QProcess;  // without a parent: it may turn into the browser, which outlives this program
  opener->setProcessChannelMode(QProcess::ForwardedChannels);
  opener->setStandardInputFile(QProcess::nullDevice());
  connect(opener, &QProcess::finished, opener, &QObject::deleteLater);
  connect(opener, &QProcess::finished, this, [url](int code, QProcess::ExitStatus status) {
    constexpr int kNoTool = 3, kToolFailed = 4;
    if (status == QProcess::NormalExit && (code == kNoTool || code == kToolFailed)) showAddress(url);
  });
  opener->start(kOpener, {url.toString(QUrl::FullyEncoded)});
}
