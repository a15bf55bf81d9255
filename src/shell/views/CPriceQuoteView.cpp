#include "shell/views/CPriceQuoteView.h"

#include <QVBoxLayout>

#include "web/WebPage.h"

CPriceQuoteView::CPriceQuoteView() : page_(new WebPage) {
  auto* whole = new QVBoxLayout(this);
  whole->setContentsMargins(0, 0, 0, 0);
  whole->addWidget(page_);
}
