#include "shell/update/ReleaseNotesPage.h"

#include <QDesktopServices>
#include <QFile>

ReleaseNotesPage::ReleaseNotesPage() {
  setOpenLinks(false);
  connect(this, &QTextBrowser::anchorClicked, this, [](const QUrl& link) {
    if (link.scheme() == u"https" || link.scheme() == u"http") QDesktopServices::openUrl(link);
  });
}

bool ReleaseNotesPage::show(const QString& file) {
  QFile page(file);
  if (!page.open(QFile::ReadOnly)) return false;
  setHtml(QString::fromUtf8(page.readAll()));
  return true;
}
