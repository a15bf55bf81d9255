// Shows a page with release notes. Nothing in it is fetched or run.
#pragma once

#include <QTextBrowser>

class ReleaseNotesPage : public QTextBrowser {
 public:
  ReleaseNotesPage();
  // False when the file can't be read.
  bool show(const QString& file);

 protected:
  QVariant loadResource(int, const QUrl&) override { return {}; }
};
