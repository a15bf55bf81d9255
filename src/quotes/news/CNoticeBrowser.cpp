#include "quotes/news/CNoticeBrowser.h"

#include <QLabel>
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

CNoticeBrowser::CNoticeBrowser() : hint_(new QLabel) {
  setBackgroundRole(QPalette::Base);
  setAutoFillBackground(true);
  (new QVBoxLayout(this))->setContentsMargins(0, 0, 0, 0);
  hint_->setAlignment(Qt::AlignCenter);
  layout()->addWidget(hint_);
}

void CNoticeBrowser::Write(const QString& title, const QString& html) {
  if (!page_) layout()->addWidget(page_ = new WebPage);
  hint_->hide();
  page_->show();
  text_ += html;
  page_->focusProxy()->setAccessibleName(title);
  page_->setHtml("<title>" + title.toHtmlEscaped() + "</title>" + styleOfPane(font()) + text_);
}

void CNoticeBrowser::ClearDocument(const QString& hint) {
  text_.clear();
  hint_->setText(hint);
  hint_->setVisible(!hint.isEmpty());
  if (!page_) return;
  page_->setHtml({});
  page_->setVisible(hint.isEmpty());
}
