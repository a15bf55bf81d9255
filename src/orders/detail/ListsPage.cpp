#include "orders/detail/ListsPage.h"

#include <QVBoxLayout>

#include "model/ModelHost.h"

void ListsPage::build() {
  auto* column = new QVBoxLayout(this);
  column->setContentsMargins(8, 8, 8, 8);
  column->setSpacing(4);
  for (Section& section : sections_) {
    GridView* list = section.list = section.make();
    list->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Ignored);
    column->addWidget(groupHeading(texts, section.caption));
    column->addWidget(list, section.share);
    texts.add([list, caption = section.caption] {
      list->setAccessibleName(textOf(caption));
      list->retranslate();
    });
  }
}

void ListsPage::RefreshPage() {
  for (const Section& section : sections_) section.fill(*section.list);
}
