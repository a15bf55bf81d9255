#include "orders/detail/ListsPage.h"

#include <QHeaderView>
#include <QVBoxLayout>

#include "controls/ZoneColours.h"
#include "model/ModelHost.h"

namespace {

// Heads differ in length from language to language.
void widenForHeads(GridView& list) {
  for (int column = 0; column < list.model()->columnCount(); ++column)
    list.setColumnWidth(column, std::max(list.columnWidth(column), list.horizontalHeader()->sectionSizeHint(column)));
}

}  // namespace

void ListsPage::build() {
  auto* column = new QVBoxLayout(this);
  column->setContentsMargins(8, 8, 8, 8);
  column->setSpacing(4);
  for (Section& section : sections_) {
    GridView* list = section.list = section.make();
    list->setBands(coloursOf(zone()).band);
    list->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Ignored);
    column->addWidget(groupHeading(texts, section.caption));
    column->addWidget(list, section.share);
    texts.add([list, caption = section.caption] {
      list->setAccessibleName(textOf(caption));
      widenForHeads(*list);
    });
  }
}

void ListsPage::RefreshPage() {
  for (const Section& section : sections_) section.fill(*section.list);
}
