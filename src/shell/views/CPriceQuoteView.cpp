#include "shell/views/CPriceQuoteView.h"

#include <QVBoxLayout>

#include "core/Numbers.h"
#include "resources/Text.h"
#include "web/WebPage.h"

CPriceQuoteView::CPriceQuoteView() : page_(new WebPage) {
  captionIcon = look::Icon::Quote;
  texts.title(this, Text::PriceQuoteTitle);
  auto* whole = new QVBoxLayout(this);
  whole->setContentsMargins(0, 0, 0, 0);
  whole->addWidget(page_);
}

QStringList CPriceQuoteView::GetLayoutFields() const {
  const int percent = qRound(shownPage().zoom() * 100);
  return percent == 100 ? QStringList() : QStringList(QString::number(percent));
}

void CPriceQuoteView::RestoreLayoutFields(const QStringList& fields) {
  if (!fields.isEmpty()) page_->setZoom(std::clamp(leadingInt(fields.first()), 25, 500) / 100.);
}
