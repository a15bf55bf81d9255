// Shows a page with release notes. Nothing in it is fetched or run.
#pragma once

#include <QTextBrowser>

class CDownloaderBrowser : public QTextBrowser {
 public:
  CDownloaderBrowser();
  // False when the file can't be read.
  bool Navigate(const QString& file);

 protected:
  QVariant loadResource(int, const QUrl&) override { return {}; }
};
