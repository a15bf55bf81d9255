// Shows a page with release notes, which may be anybody's. Nothing in it is fetched, read or run.
#pragma once

#include <QTextBrowser>

class CDownloaderBrowser : public QTextBrowser {
 public:
  CDownloaderBrowser();
  // False when the file can't be read.
  bool Navigate(const QString& file);

 protected:
  // Not null: Qt would then look for a file of that name itself.
  QVariant loadResource(int, const QUrl&) override { return QByteArray(""); }
};
