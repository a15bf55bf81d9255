#include "shell/update/CDownloaderBrowser.h"

#include <QFile>
#include <QRegularExpression>
#include <QStringDecoder>
#include <QTextFrame>

#include "shell/frame/WebPages.h"

namespace {

// Each table within a table doubles the time that Qt takes for a page: twenty would hold up the program for good. Other
// elements take long only when there are very many. Pages beyond that are shown without their tags.
constexpr int kDeepestTable = 8, kMostTags = 5000;

int framesWithin(const QTextFrame& frame) {
  int deepest = 0;
  for (const QTextFrame* child : frame.childFrames()) deepest = std::max(deepest, 1 + framesWithin(*child));
  return deepest;
}

}  // namespace

CDownloaderBrowser::CDownloaderBrowser() {
  setOpenLinks(false);
  connect(this, &QTextBrowser::anchorClicked, this, openPage);
}

bool CDownloaderBrowser::Navigate(const QString& file) {
  QFile page(file);
  if (!page.open(QFile::ReadOnly)) return false;
  const QByteArray bytes = page.readAll();
  QStringDecoder decode = QStringDecoder::decoderForHtml(bytes);
  QString html = decode.isValid() ? QString(decode(bytes)) : QString::fromUtf8(bytes);
  auto* notes = new QTextDocument(this);  // nothing is laid out before it is shown
  notes->setDefaultFont(font());
  if (html.count(u'<') <= kMostTags) notes->setHtml(html);
  if (notes->isEmpty() || framesWithin(*notes->rootFrame()) > kDeepestTable)
    notes->setPlainText(html.remove(QRegularExpression(QStringLiteral("<[^>]*>"))));
  setDocument(notes);
  return true;
}
