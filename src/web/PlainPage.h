// Shows HTML where there is no engine. It runs and fetches nothing; its owner opens the links.
#pragma once

#include <QTextBrowser>

class PlainPage : public QTextBrowser {
 public:
  PlainPage() {
    setFrameShape(QFrame::NoFrame);
    setOpenLinks(false);
    document()->setDocumentMargin(8);
  }

 protected:
  // An empty text, not a null value: for that, Qt would look for a file of this name itself.
  QVariant loadResource(int, const QUrl&) override { return QByteArray(""); }
};
