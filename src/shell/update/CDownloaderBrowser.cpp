#include "shell/update/CDownloaderBrowser.h"

#include <QFile>
#include <QStringDecoder>

#include "shell/frame/WebPages.h"

CDownloaderBrowser::CDownloaderBrowser() {
  setOpenLinks(false);
  connect(this, &QTextBrowser::anchorClicked, this, openPage);
}

bool CDownloaderBrowser::Navigate(const QString& file) {
  QFile page(file);
  if (!page.open(QFile::ReadOnly)) return false;
  const QByteArray bytes = page.readAll();
  QStringDecoder decode = QStringDecoder::decoderForHtml(bytes);
  setHtml(decode.isValid() ? QString(decode(bytes)) : QString::fromUtf8(bytes));
  return true;
}
