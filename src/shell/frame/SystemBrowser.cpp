#include "shell/frame/SystemBrowser.h"

#include <QDesktopServices>
#include <QProcess>
#include <QStandardPaths>
#include <QUrl>

#include "core/Deployment.h"
#include "shell/frame/PageLink.h"
#include "shell/frame/WebPages.h"

using namespace Qt::StringLiterals;

namespace {

const QString kOpener = u"xdg-open"_s, kPageSchemes[] = {u"http"_s, u"https"_s};

// True for the pages of the deployment file. Any other address may have been made for this client, with a token in it.
bool isSameForAll(const QUrl& url) {
  return std::ranges::any_of(Deployment::current().pages, [&](const QString& page) { return QUrl(page) == url; });
}

}  // namespace

SystemBrowser::SystemBrowser() {
#ifdef Q_OS_LINUX  // other systems hide from one user what another has started, and tell whether there is a browser
  for (const QString& scheme : kPageSchemes) QDesktopServices::setUrlHandler(scheme, this, "open");
#endif
}

SystemBrowser::~SystemBrowser() {
  for (const QString& scheme : kPageSchemes) QDesktopServices::unsetUrlHandler(scheme);
}

void SystemBrowser::open(const QUrl& url) {
  const QUrl address = isSameForAll(url) ? url : (new PageLink(url, this))->address();
  if (address.isEmpty()) return showAddress(url);
  if (QStandardPaths::findExecutable(kOpener).isEmpty()) {
    if (!QDesktopServices::openUrl(address)) showAddress(url);
    return;
  }
  auto* opener = new QProcess;  // without a parent: it may turn into the browser, which outlives this program
  opener->setProcessChannelMode(QProcess::ForwardedChannels);
  opener->setStandardInputFile(QProcess::nullDevice());
  connect(opener, &QProcess::finished, opener, &QObject::deleteLater);
  connect(opener, &QProcess::finished, this, [url](int code, QProcess::ExitStatus status) {
    constexpr int kNoTool = 3, kToolFailed = 4;
    if (status == QProcess::NormalExit && (code == kNoTool || code == kToolFailed)) showAddress(url);
  });
  opener->start(kOpener, {address.toString(QUrl::FullyEncoded)});
}
