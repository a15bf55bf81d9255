#include "quotes/news/CNoticeBrowser.h"

#include <QVBoxLayout>

#include "look/Look.h"
#include "web/WebPage.h"

namespace {

// The program's type and colours, unless the text brings its own.
QString styleOfPane(const QFont& font) {
  return QStringLiteral("<style>body { font-family: '%1', sans-serif; font-size: 14px; line-height: 140%; "
                        "color: %2; margin: 12px } a { color: %3 }</style>")
      .arg(font.families().join(u"', '"), look::kInk.name(), look::kFocus.name());
}

}  // namespace

CNoticeBrowser::CNoticeBrowser() {
  setBackgroundRole(QPalette::Base);
  setAutoFillBackground(true);
  (new QVBoxLayout(this))->setContentsMargins(0, 0, 0, 0);
}

void CNoticeBrowser::Write(const QString& html) {
  if (!page_) layout()->addWidget(page_ = new WebPage);
  text_ += html;
  page_->setHtml(styleOfPane(font()) + text_);
}

void CNoticeBrowser::ClearDocument() {
  text_.clear();
  if (page_) page_->setHtml({});
}
