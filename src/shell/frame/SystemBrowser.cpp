#include "shell/frame/SystemBrowser.h"

#include <QDesktopServices>
#include <QDir>
#include <QProcess>
#include <QStandardPaths>
#include <QTemporaryDir>
#include <QUrl>

#include "platform/Clock.h"
#include "shell/frame/WebPages.h"

using namespace Qt::StringLiterals;

namespace {

const QString kOpener = u"xdg-open"_s, kPageSchemes[] = {u"http"_s, u"https"_s};

// Folders in the user's home that are not hidden: browsers that are installed as snaps can read no others.
const QString kFolders = u"halvex-page-"_s, kPage = u"/page.html"_s;
// Long enough for any browser to start. Nothing tells when it has read the file: the desktop reads it first.
constexpr int kSecondsKept = 60;

// Works without scripts, which the user may have switched off.
QByteArray pageThatLeadsTo(const QUrl& url) {
  return uR"(<!DOCTYPE html>
<html><head><meta charset="utf-8"><title>%2</title><meta name="referrer" content="no-referrer">
<meta http-equiv="refresh" content="0; url=%1"></head>
<body><a href="%1">%2</a></body></html>
)"_s.arg(url.toString(QUrl::FullyEncoded).toHtmlEscaped(), url.host().toHtmlEscaped())
      .toUtf8();
}

void removeFolder(const QString& folder) {
  QFile::remove(folder + kPage);
  QDir().rmdir(folder);
}

// A process of its own removes the folder, since this program may end before the browser has read the file.
void removeFolderLater(const QString& folder) {
  const QString script = u"exec <&- >&- 2>&-; sleep %1; rm \"$0%2\"; rmdir \"$0\""_s.arg(kSecondsKept).arg(kPage);
  QProcess::startDetached(u"sh"_s, {u"-c"_s, script, folder});
}

// Removes folders that were left because the computer was switched off within that minute.
void removeForgottenFolders() {
  for (const QFileInfo& folder : QDir::home().entryInfoList({kFolders + u'*'}, QDir::Dirs))
    if (folder.lastModified().secsTo(platform::wallNow()) > kSecondsKept) removeFolder(folder.filePath());
}

// Empty when it can't be written.
QUrl fileThatLeadsTo(const QUrl& url) {
  QTemporaryDir folder(QDir::home().filePath(kFolders + u"XXXXXX"_s));  // for its owner alone
  QFile file(folder.path() + kPage);
  const QByteArray page = pageThatLeadsTo(url);
  if (!folder.isValid() || !file.open(QFile::WriteOnly, QFile::ReadOwner | QFile::WriteOwner)) return {};
  if (file.write(page) != page.size() || !file.flush()) return {};
  folder.setAutoRemove(false);
  removeFolderLater(folder.path());
  return QUrl::fromLocalFile(file.fileName());
}

}  // namespace

SystemBrowser::SystemBrowser() {
  removeForgottenFolders();
  for (const QString& scheme : kPageSchemes) QDesktopServices::setUrlHandler(scheme, this, "open");
}

SystemBrowser::~SystemBrowser() {
  for (const QString& scheme : kPageSchemes) QDesktopServices::unsetUrlHandler(scheme);
}

void SystemBrowser::open(const QUrl& url) {
  const QUrl file = fileThatLeadsTo(url);
  if (file.isEmpty()) return showAddress(url);
  if (QStandardPaths::findExecutable(kOpener).isEmpty()) {
    if (!QDesktopServices::openUrl(file)) showAddress(url);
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
  opener->start(kOpener, {file.toString(QUrl::FullyEncoded)});
}
