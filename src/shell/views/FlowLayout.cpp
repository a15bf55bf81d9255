#include "shell/views/FlowLayout.h"

#include <QWidget>

FlowLayout::~FlowLayout() {
  while (QLayoutItem* item = takeAt(0)) delete item;
}

QLayoutItem* FlowLayout::itemAt(int index) const {
  return index >= 0 && index < count() ? items_[size_t(index)] : nullptr;
}

QLayoutItem* FlowLayout::takeAt(int index) {
  QLayoutItem* item = itemAt(index);
  if (item) items_.erase(items_.begin() + index);
  return item;
}

void FlowLayout::addLayout(QLayout* layout) {
  addChildLayout(layout);
  addItem(layout);
}

void FlowLayout::setGeometry(const QRect& place) {
  QLayout::setGeometry(place);
  arrange(place, true);
}

QSize FlowLayout::sizeHint() const {
  QSize size;
  for (const QLayoutItem* item : items_) {
    if (item->isEmpty()) continue;
    size.rwidth() += item->sizeHint().width() + (size.width() ? spacing() : 0);
    size.setHeight(std::max(size.height(), item->sizeHint().height()));
  }
  size = size.grownBy(contentsMargins());
  return widest_ && size.width() > widest_() ? arrange({0, 0, widest_(), 0}, false) : size;
}

QSize FlowLayout::minimumSize() const {
  QSize size;
  for (const QLayoutItem* item : items_)
    if (!item->isEmpty()) size = size.expandedTo(item->minimumSize());
  return size.grownBy(contentsMargins());
}

QSize FlowLayout::arrange(const QRect& place, bool move) const {
  const QRect inside = place.marginsRemoved(contentsMargins());
  int y = inside.top(), right = 0;
  for (size_t next = 0; next < items_.size();) {
    const size_t first = next;
    int width = -spacing(), height = 0;
    for (; next < items_.size(); ++next) {
      if (items_[next]->isEmpty()) continue;
      const QSize size = items_[next]->sizeHint();
      if (height > 0 && width + spacing() + size.width() > inside.width()) break;
      width += spacing() + size.width();
      height = std::max(height, size.height());
    }
    right = std::max(right, inside.left() + width);
    int x = inside.left();
    for (size_t i = first; move && i < next; ++i) {
      if (items_[i]->isEmpty()) continue;
      QSize size = items_[i]->sizeHint();
      if (items_[i]->layout()) size.setHeight(height);
      items_[i]->setGeometry({QPoint(x, y + (height - size.height()) / 2), size});
      x += size.width() + spacing();
    }
    if (height > 0) y += height + spacing();
  }
  const QMargins margins = contentsMargins();
  return {right - place.left() + margins.right(),
          std::max(inside.top(), y - spacing()) - place.top() + margins.bottom()};
}
