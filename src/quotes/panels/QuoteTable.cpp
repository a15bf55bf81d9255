#include "quotes/panels/QuoteTable.h"

#include <QKeyEvent>
#include <QPainter>
#include <QtMath>

namespace {

constexpr int kCellPadding = 5;
constexpr int kCellHeight = 17, kLowestCell = 14;
constexpr int kCellIcon = 14;

// A figure that does not fit is shown as "###", since a part of it would read as another figure.
QString fitted(const QString& text, const QFontMetrics& metrics, int room) {
  const bool isFigure = std::ranges::any_of(text, [](QChar c) { return c.isDigit(); });
  return isFigure ? QString(room / metrics.horizontalAdvance(u'#'), u'#')
                  : metrics.elidedText(text, Qt::ElideRight, room);
}

}  // namespace

QuoteTable::QuoteTable(int rows, std::vector<Column> columns)
    : rows_(rows), columns_(std::move(columns)), cells_(size_t(rows) * columns_.size()) {
  for (const Column& column : columns_) edges_.push_back(edges_.back() + column.width);
  setAttribute(Qt::WA_OpaquePaintEvent);
  makeFaces();
}

void QuoteTable::makeFaces() {
  for (const bool isBold : {false, true}) {
    QFont face = font();
    face.setBold(isBold);
    faces_[isBold] = {face, FigureGlyphs(face)};
  }
  baseline_ = fontMetrics().ascent() - fontMetrics().height() / 2;
}

void QuoteTable::changeEvent(QEvent* event) {
  if (event->type() == QEvent::FontChange) makeFaces();
}

QSize QuoteTable::sizeHint() const { return {edges_.back() + 2, rows_ * kCellHeight + 2}; }

QSize QuoteTable::minimumSizeHint() const { return {sizeHint().width(), rows_ * kLowestCell + 2}; }

void QuoteTable::setCell(int row, int column, QuoteCell cell) {
  QuoteCell& shown = cells_[size_t(row * columnCount() + column)];
  if (shown == cell) return;
  shown = std::move(cell);
  update(cellRect(row, column) | cellRect(row, columnCount() - 1));  // up to the row's end, as one rectangle
}

void QuoteTable::setStale(bool isStale) {
  if (std::exchange(isStale_, isStale) != isStale) update();
}

int QuoteTable::edgeOf(int column) const { return 1 + (width() - 2) * edges_[size_t(column)] / edges_.back(); }

QRect QuoteTable::cellRect(int row, int column) const {
  // Cells never get lower than `kLowestCell`: in a window that is too low, the last rows are out of sight.
  const int room = std::max(height() - 2, rows_ * kLowestCell);
  const auto top = [&](int of) { return 1 + room * of / rows_; };
  return {QPoint(edgeOf(column), top(row)), QPoint(edgeOf(column + 1) - 1, top(row + 1) - 1)};
}

int QuoteTable::rowAt(const QPoint& place) const {
  int row = 0;
  while (row + 1 < rows_ && place.y() > cellRect(row, 0).bottom()) ++row;
  return row;
}

void QuoteTable::paintEvent(QPaintEvent* event) {
  QPainter painter(this);
  painter.setPen(isPlain_ ? look::kWindow : look::kHair);
  painter.fillRect(event->rect(), isPlain_ ? look::kWindow : look::kPaper);
  painter.drawRect(QRectF(rect()).adjusted(.5, .5, -.5, -.5));
  for (int row = 0; row < rows_; ++row) {
    if (!event->region().intersects(rowRect(row))) continue;
    for (int column = 0; column < columnCount(); ++column)
      if (const QRect place = cellRect(row, column); place.right() >= event->rect().left())
        paintCell(painter, place, cell(row, column), columns_[size_t(column)].align);
  }
  if (!hasFocus()) return;
  painter.setPen(QPen(look::kFocus, 2));
  painter.drawRect(QRectF(rowRect(marked_)).adjusted(1, 1, -1, -1));
}

void QuoteTable::paintCell(QPainter& painter, QRect place, const QuoteCell& cell, Qt::AlignmentFlag align) const {
  if (cell.ground.isValid()) painter.fillRect(place, isStale_ ? look::kWindow : cell.ground);
  if (cell.text.isEmpty()) return;
  const QColor ink = isStale_ ? look::kInkOff : cell.ink;
  place.adjust(kCellPadding, 0, -kCellPadding, 0);
  if (cell.icon) {
    look::drawIcon(painter, QRectF(place.left(), place.center().y() - kCellIcon / 2 + 1, kCellIcon, kCellIcon),
                   *cell.icon, ink);
    place.setLeft(place.left() + kCellIcon + 2);
  }
  if (painter.pen().color() != ink) painter.setPen(ink);
  paintText(painter, place, cell, align);
}

void QuoteTable::paintText(QPainter& painter, const QRect& place, const QuoteCell& cell,
                           Qt::AlignmentFlag align) const {
  const auto start = [&](qreal width) {
    const int spare = place.width() - qCeil(width);
    const int indent = align == Qt::AlignRight ? spare : align == Qt::AlignHCenter ? spare / 2 : 0;
    return QPointF(place.left() + indent, place.top() + place.height() / 2 + baseline_);
  };
  const int room = place.width() + kCellPadding;
  const auto& [face, figures] = faces_[cell.isBold];
  if (figures.canDraw(cell.text))
    if (const qreal width = figures.widthOf(cell.text); width <= room)
      return figures.draw(painter, start(width), cell.text);
  const QFontMetrics metrics(face);
  const QString text = metrics.horizontalAdvance(cell.text) <= room ? cell.text : fitted(cell.text, metrics, room);
  painter.setFont(face);
  painter.drawText(start(metrics.horizontalAdvance(text)), text);
}

void QuoteTable::mousePressEvent(QMouseEvent* event) {
  if (event->button() == Qt::LeftButton) emit clicked(rowAt(event->position().toPoint()));
}

void QuoteTable::mouseDoubleClickEvent(QMouseEvent* event) {
  if (event->button() == Qt::LeftButton) emit doubleClicked(rowAt(event->position().toPoint()));
}

void QuoteTable::contextMenuEvent(QContextMenuEvent* event) {
  if (event->reason() == QContextMenuEvent::Keyboard)
    emit menuRequested(marked_, mapToGlobal(rowRect(marked_).bottomLeft()));
  else
    emit menuRequested(rowAt(event->pos()), event->globalPos());
}

void QuoteTable::keyPressEvent(QKeyEvent* event) {
  switch (event->key()) {
    case Qt::Key_Up:
    case Qt::Key_Down:
      marked_ = std::clamp(marked_ + (event->key() == Qt::Key_Up ? -1 : 1), 0, rows_ - 1);
      return update();
    case Qt::Key_Space:
    case Qt::Key_Return:
    case Qt::Key_Enter:
      // The key stands for a click and a double click: a window acts on only one of them.
      emit clicked(marked_);
      emit doubleClicked(marked_);
      return;
    default:
      QWidget::keyPressEvent(event);
  }
}
