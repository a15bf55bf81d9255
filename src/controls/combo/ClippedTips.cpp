#include "controls/combo/ClippedTips.h"

#include <QAbstractItemView>
#include <QHelpEvent>
#include <QToolTip>

#include "look/Look.h"

bool ClippedTips::helpEvent(QHelpEvent* event, QAbstractItemView* view, const QStyleOptionViewItem& option,
                            const QModelIndex& index) {
  if (event->type() != QEvent::ToolTip) return QStyledItemDelegate::helpEvent(event, view, option, index);
  const bool cut = index.isValid() && sizeHint(option, index).width() > option.rect.width();
  QToolTip::showText(event->globalPos(), cut ? look::plainTip(index.data().toString()) : QString(), view->viewport(),
                     option.rect);
  return true;
}

QSize ClippedTips::sizeHint(const QStyleOptionViewItem& option, const QModelIndex& index) const {
  return QStyledItemDelegate::sizeHint(option, index) + QSize(0, 4);
}
