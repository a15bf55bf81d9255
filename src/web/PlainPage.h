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
  // Not null: Qt would then look for a file of that name itself.
  QVariant loadResource(int, const QUrl&) override { return QByteArray(""); }
};
