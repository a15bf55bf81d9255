// Shows HTML where there is no engine. It runs and fetches nothing; links open in the system's browser.
#pragma once

#include <QDesktopServices>
#include <QTextBrowser>

#include "web/WebAddress.h"

class PlainPage : public QTextBrowser {
 public:
  PlainPage() {
    setFrameShape(QFrame::NoFrame);
    setOpenLinks(false);
    document()->setDocumentMargin(8);
    connect(this, &QTextBrowser::anchorClicked, this, [](const QUrl& link) {
      if (isWebAddress(link)) QDesktopServices::openUrl(link);
    });
  }

 protected:
  // Not null: Qt would then look for a file of that name itself.
  QVariant loadResource(int, const QUrl&) override { return QByteArray(""); }
};
