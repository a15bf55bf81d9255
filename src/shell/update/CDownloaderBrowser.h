// Shows a page of release notes, which is outside input: nothing that it names is fetched, read or run.
#pragma once

#include <QTextBrowser>

class CDownloaderBrowser : public QTextBrowser {
 public:
  CDownloaderBrowser();
  // False when the file can't be read.
  bool Navigate(const QString& file);

 protected:
  // An empty text, not a null value: for that, Qt would look for a file of this name itself.
  QVariant loadResource(int, const QUrl&) override { return QByteArray(""); }
};
