#include "quotes/alerts/AlertTree.h"

#include <QPainter>
#include <QScrollBar>

#include "controls/grid/GridView.h"
#include "look/Look.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

// What a line stands for: an alert's record, which lives as long as the program, or an instrument's code.
constexpr int kLineKey = Qt::UserRole;
QVariant keyOf(const PriceAlert& alert) {
  return QVariant::fromValue(static_cast<void*>(const_cast<PriceAlert*>(&alert)));
}

// The icon is light in a selected line, whose ground is dark.
QIcon lineIcon(look::Icon icon) {
  return look::paintedIcon([icon](QPainter& painter, const QRect& box, QIcon::Mode mode) {
    look::drawIcon(painter, box, icon, mode == QIcon::Selected ? look::kPaper : look::kInk);
  });
}

}  // namespace

AlertTree::AlertTree(Zone zone) : zone_(zone) {
  setHeaderHidden(true);
  setIndentation(12);
  setUniformRowHeights(true);
  setTextElideMode(Qt::ElideMiddle);  // the price at the end stays in sight
  setContextMenuPolicy(Qt::CustomContextMenu);
  connect(this, &QTreeWidget::itemSelectionChanged, this, [this] {
    if (!selectedItems().isEmpty()) emit chosen(selectedAlert());
  });
}

const PriceAlert* AlertTree::alertOf(const QTreeWidgetItem* item) {
  const auto* alert = item ? static_cast<const PriceAlert*>(item->data(0, kLineKey).value<void*>()) : nullptr;
  return alert && alert->isLinked() ? alert : nullptr;
}

void AlertTree::RebuildAlertTree() {
  const QSignalBlocker quiet(this);
  const QVariant selected = selectedItems().isEmpty() ? awaited_ : selectedItems().front()->data(0, kLineKey);
  const int scrolled = verticalScrollBar()->value();
  clear();
  for (const PriceAlert* alert : alertsOf(zone_)) AddAlertItem(*alert);
  sortItems(0, Qt::AscendingOrder);
  expandAll();
  QTreeWidgetItem* item = selected.isValid() ? findItem(selected) : nullptr;
  if (item) setCurrentItem(item);
  awaited_ = item || theModel().AllLoaded ? QVariant() : selected;
  verticalScrollBar()->setValue(scrolled);
}

QTreeWidgetItem* AlertTree::groupOf(const PriceAlert& alert) {
  const QString key = alert.Exchange + u' ' + alert.Symbol;
  if (QTreeWidgetItem* known = findItem(key)) return known;
  auto* group = new QTreeWidgetItem(this, {(alert.Symbol + u' ' + instrumentName(alert)).trimmed()});
  group->setData(0, kLineKey, key);
  group->setIcon(0, lineIcon(look::Icon::Quote));
  group->setSizeHint(0, {0, look::kSizes[0].row});
  return group;
}

void AlertTree::AddAlertItem(const PriceAlert& alert) {
  auto* item = new QTreeWidgetItem(groupOf(alert), {summaryText(alert, zone_)});
  item->setData(0, kLineKey, keyOf(alert));
  using look::Icon;
  item->setIcon(0, lineIcon(isExpired(alert, zone_) ? Icon::Stopped
                            : isWaiting(alert)      ? Icon::Waiting
                            : isAcknowledged(alert) ? Icon::Noted
                                                    : Icon::Bell));
  if (hasTriggered(alert)) item->setBackground(0, look::kNotice);
}

QTreeWidgetItem* AlertTree::findItem(const QVariant& key) {
  for (QTreeWidgetItemIterator item(this); *item; ++item)
    if ((*item)->data(0, kLineKey) == key) return *item;
  return nullptr;
}

void AlertTree::selectNothing() {
  awaited_ = {};
  clearSelection();
}

void AlertTree::select(const PriceAlert& alert) { setCurrentItem(findItem(keyOf(alert))); }

// Skips the handler of QTreeWidget, which selects a line with the focus: that would empty the form beside the tree.
void AlertTree::focusInEvent(QFocusEvent* event) { QAbstractScrollArea::focusInEvent(event); }

void AlertTree::paintEvent(QPaintEvent* event) {
  QTreeWidget::paintEvent(event);
  if (topLevelItemCount() > 0) return;
  QPainter painter(viewport());
  paintInPlaceOfRows(painter, viewport()->rect(), whyNoAlerts(zone_));
}
