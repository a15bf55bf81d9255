#include "shell/views/CPriceQuoteView.h"

#include <QVBoxLayout>

#include "resources/Text.h"
#include "web/WebPage.h"

CPriceQuoteView::CPriceQuoteView() : page_(new WebPage) {
  captionIcon = look::Icon::Quote;
  texts.title(this, Text::PriceQuoteTitle);
  auto* whole = new QVBoxLayout(this);
  whole->setContentsMargins(0, 0, 0, 0);
  whole->addWidget(page_);
}
