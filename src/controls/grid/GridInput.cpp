// What GridView does with the mouse, the keyboard and the focus, and what it paints beside its cells.
#include <QApplication>
#include <QHeaderView>
#include <QMouseEvent>
#include <QPainter>
#include <QScrollBar>
#include <QToolTip>

#include "controls/grid/ColumnWidths.h"
#include "controls/grid/GridView.h"
#include "platform/Clock.h"
#include "platform/UsersTurn.h"

// One of the cells that look different while the user points at them.
void GridView::point(CellRef& which, const CellRef& cell) {
  if (which == cell) return;
  for (const CellRef& changed : {std::exchange(which, cell), cell})
    if (const int row = model_->rowOf(changed.record); row >= 0) update(model_->index(row, changed.column));
}

CellRef GridView::refOf(const QModelIndex& cell) const { return {model_->record(cell.row()), cell.column()}; }

// Rows and columns move by themselves.
void GridView::pointAgain() {
  if (underMouse()) point(painter_->hovered, refOf(indexAt(viewport()->mapFromGlobal(QCursor::pos()))));
}

void GridView::act(const CellRef& cell) {
  const int row = model_->rowOf(cell.record);
  if (!model_->record(row)) return;
  const CellLook look = model_->cell(cell.record, cell.column);
  const int id = model_->columns()[cell.column].id;
  if (look.kind == CellLook::Kind::Tick)
    emit cellTicked(row, id, !look.ticked);
  else if (look.usable)
    emit cellClicked(row, id);
}

CellLook::Kind GridView::kindOf(const CellRef& cell) const {
  return cell ? model_->cell(cell.record, cell.column).kind : CellLook::Kind::Plain;
}

// A hand that rests on the mouse means the row that it has come to rest on, however long ago, and not what has taken
// its place since. A mouse that is gripped again trembles.
void GridView::aim(const QPoint& hand) {
  const QPoint at = viewport()->mapFromGlobal(hand), moved = hand - std::exchange(aim_.hand, hand);
  const bool isAtOtherRow = rowAt(at.y()) != rowAt(at.y() - moved.y());
  const bool isAway = (hand - aim_.spot).manhattanLength() >= QApplication::startDragDistance();
  if (!aim_.record || isAtOtherRow || isAway) aim_ = {hand, hand, model_->record(rowAt(at.y()))};
}

void GridView::mousePressEvent(QMouseEvent* event) {
  const QModelIndex at = indexAt(event->position().toPoint());
  const CellRef cell = refOf(at);
  point(painter_->marked, {});
  aim(event->globalPosition().toPoint());
  const bool isAimedAt = std::exchange(aim_.record, cell.record) == cell.record;
  const bool addsToChoice = event->modifiers() & (Qt::ControlModifier | Qt::ShiftModifier);
  isDoubtful_ = !isAimedAt || hasJustMoved(at.row()) || (addsToChoice && isDoubtful_);
  if (event->button() == Qt::LeftButton) point(painter_->pressed, cell);
  isChosenByUser_ = true;  // also when it was selected before
  setAutoScroll(false);    // or Qt brings the row into full view half a second later, from under the next click
  QTableView::mousePressEvent(event);
  setAutoScroll(true);
}

void GridView::mouseMoveEvent(QMouseEvent* event) {
  if (dragSelects_ || !(event->buttons() & Qt::LeftButton)) QTableView::mouseMoveEvent(event);
}

void GridView::mouseReleaseEvent(QMouseEvent* event) {
  const CellRef pressed = painter_->pressed;
  point(painter_->pressed, {});
  QTableView::mouseReleaseEvent(event);
  const QPoint pos = event->position().toPoint();
  if (event->button() != Qt::LeftButton || !pressed || refOf(indexAt(pos)) != pressed) return;
  const bool besideBox = kindOf(pressed) == CellLook::Kind::Tick &&
                         pos.x() - columnViewportPosition(pressed.column) > look::kSizes[zoom()].icon + 6;
  if (besideBox)
    emit cellClicked(model_->rowOf(pressed.record), model_->columns()[pressed.column].id);
  else
    act(pressed);
}

// The second press of a double click is no press of a button: nobody changes an order by two steps without meaning to.
// Nor does it select another row than the first, which may have gone by it.
void GridView::mouseDoubleClickEvent(QMouseEvent* event) {
  const CellRef cell = refOf(indexAt(event->position().toPoint()));
  const bool isOther = cell && !selectionModel()->isRowSelected(model_->rowOf(cell.record));
  if (isOther && selectionMode() != NoSelection) {
    isDoubtful_ = true;
    return;
  }
  QTableView::mouseDoubleClickEvent(event);
  point(painter_->pressed, {});
  if (event->button() != Qt::LeftButton || model_->rowOf(cell.record) < 0) return;
  const CellLook::Kind kind = kindOf(cell);
  if (kind == CellLook::Kind::Tick)
    point(painter_->pressed, cell);
  else if (kind == CellLook::Kind::Plain)
    emit cellDoubleClicked(model_->rowOf(cell.record), model_->columns()[cell.column].id);
}

void GridView::contextMenuEvent(QContextMenuEvent* event) {
  const bool byKey = event->reason() == QContextMenuEvent::Keyboard;
  if (byKey && event->modifiers() & Qt::ControlModifier) return showColumnMenu({0, horizontalHeader()->height()});
  const QModelIndex cell = byKey ? currentIndex() : indexAt(event->pos());
  if (!model_->record(cell.row())) return;
  const QPoint at = byKey ? viewport()->mapToGlobal(visualRect(cell).bottomLeft()) : event->globalPos();
  emit menuRequested(cell.row(), model_->columns()[cell.column()].id, at);
}

void GridView::keyPressEvent(QKeyEvent* event) {
  const bool sideways = event->key() == Qt::Key_Left || event->key() == Qt::Key_Right;
  if (event->key() == Qt::Key_Space && painter_->marked) {
    if (!event->isAutoRepeat()) act(painter_->marked);
    return;
  }
  const bool updown = event->key() == Qt::Key_Up || event->key() == Qt::Key_Down;
  const bool hasChosenMoved = hasJustMoved(currentIndex().row());  // to other neighbours
  if (updown && event->modifiers() == Qt::AltModifier) {
    const int column = currentIndex().column();
    const auto order = event->key() == Qt::Key_Up ? Qt::AscendingOrder : Qt::DescendingOrder;
    if (column >= 0 && canSortBy(column)) sortBy(model_->columns()[column].id, order);
    return;
  }
  if (updown && gap_ && !isEmpty()) {
    // Past the end there is none: who puts away one after the other on the way down does not mean those above.
    if (const int next = *gap_ - (event->key() == Qt::Key_Up); model_->record(next)) choose(next);
  } else {
    QTableView::keyPressEvent(event);
  }
  if (updown)
    isDoubtful_ =
        hasChosenMoved || hasJustMoved(currentIndex().row()) || (event->modifiers() & Qt::ShiftModifier && isDoubtful_);
  if (sideways) QTableView::scrollTo(currentIndex());
  point(painter_->marked, sideways || painter_->marked ? refOf(currentIndex()) : CellRef());
}

QModelIndex GridView::moveCursor(CursorAction action, Qt::KeyboardModifiers modifiers) {
  if (action == MoveHome) return model_->index(0, currentColumn());
  if (action == MoveEnd) return model_->index(model_->rowCount() - 1, currentColumn());
  return QTableView::moveCursor(action, modifiers);
}

// Only the user moves a list sideways: a click on a cell that is partly hidden must not push it from under the mouse,
// nor a change of the rows take away what is being read.
void GridView::scrollTo(const QModelIndex& index, ScrollHint hint) {
  if (!isVisible()) return;  // it does not know its size yet; the current row is brought into view when it appears
  if (isHeld_ && !platform::isUserActing()) return;
  const int left = horizontalScrollBar()->value();
  QTableView::scrollTo(index, hint);
  horizontalScrollBar()->setValue(left);
}

// The line under the heads shows the focus. Where there are none, it stands above the first row, and does not scroll.
void GridView::updateFocusLine() {
  const QHeaderView* heads = horizontalHeader();
  (heads->isHidden() ? viewport() : heads->viewport())->update();
}

void GridView::scrollContentsBy(int dx, int dy) {
  QTableView::scrollContentsBy(dx, dy);
  if (const auto turn = platform::Turn::now(); turn && turn->whose == platform::Turn::User) aim_.record = nullptr;
  if (hasFocus()) updateFocusLine();
}

void GridView::focusInEvent(QFocusEvent* event) {
  QTableView::focusInEvent(event);
  updateFocusLine();
}

void GridView::focusOutEvent(QFocusEvent* event) {
  QTableView::focusOutEvent(event);
  updateFocusLine();
  point(painter_->marked, {});
}

void GridView::changeEvent(QEvent* event) {
  QTableView::changeEvent(event);
  if (event->type() == QEvent::ApplicationFontChange) applyFonts();
}

bool GridView::viewportEvent(QEvent* event) {
  if (event->type() == QEvent::HoverMove || event->type() == QEvent::HoverEnter) {
    aim(QCursor::pos());  // when a dialog comes or goes, the event names another place
    point(painter_->hovered, refOf(indexAt(static_cast<QHoverEvent*>(event)->position().toPoint())));
  } else if (event->type() == QEvent::HoverLeave) {
    point(painter_->hovered, {});
    // It may only be a dialog that has come up.
    if (!viewport()->rect().contains(viewport()->mapFromGlobal(QCursor::pos()))) aim_.record = nullptr;
  } else if (event->type() == QEvent::ToolTip) {  // the whole text of a cell that is too narrow for it, or what it does
    const auto* help = static_cast<QHelpEvent*>(event);
    const QModelIndex cell = indexAt(help->pos());
    const void* record = model_->record(cell.row());
    const CellLook look = record ? model_->cell(record, cell.column()) : CellLook();
    const QRect place = visualRect(cell);
    const bool isSign = record && look.text.isEmpty();
    const QString tip = isSign                                 ? model_->columns()[cell.column()].tip.text()
                        : painter_->isCut(look, place.width()) ? look.text
                                                               : QString();
    QToolTip::showText(help->globalPos(), look::plainTip(tip), viewport(), place);
    return true;
  }
  return QTableView::viewportEvent(event);
}

void GridView::dataChanged(const QModelIndex& first, const QModelIndex& last, const QList<int>&) {
  const int top = rowViewportPosition(first.row());
  const int bottom = rowViewportPosition(last.row()) + rowHeight(last.row());
  if (bottom > 0 && top < viewport()->height()) viewport()->update(0, top, viewport()->width(), bottom - top);
}

void GridView::selectionChanged(const QItemSelection& selected, const QItemSelection& deselected) {
  QTableView::selectionChanged(selected, deselected);
  if (refilling_) return;
  gap_.reset();
  if (!lingering_.empty()) QMetaObject::invokeMethod(this, &GridView::settleOnceHandHasLeft, Qt::QueuedConnection);
  isChosenByUser_ = true;
  emit selectionMoved();
}

void GridView::resizeEvent(QResizeEvent* event) {
  QTableView::resizeEvent(event);
  widths_->arrange();
  // A row that was chosen before the list had its size is still to be shown.
  if (!isSeen_ && currentIndex().isValid()) scrollTo(currentIndex());
}

// In a low list it has less room above it, and is still whole.
void paintInPlaceOfRows(QPainter& painter, const QRect& room, const QString& sentence) {
  constexpr int margin = 12, flags = Qt::AlignHCenter | Qt::AlignTop | Qt::TextWordWrap;
  const QRect wide = room.adjusted(margin, 0, -margin, 0);
  const int spare = room.height() - painter.boundingRect(wide, flags, sentence).height();
  painter.setPen(look::kInkSoft);
  painter.drawText(wide.adjusted(0, std::clamp(spare / 2, 0, margin), 0, 0), flags, sentence);
}

void GridView::paintEvent(QPaintEvent* event) {
  QTableView::paintEvent(event);
  isSeen_ = true;
  if (!cut_.empty()) {
    for (const int column : std::exchange(cut_, {})) measure(column);
    widths_->arrange();
    pointAgain();
    QTableView::paintEvent(event);  // nobody sees what was cut
    cut_.clear();
  }

  // Rows run on to the right edge, behind the last column.
  const int right = horizontalHeader()->length() - horizontalHeader()->offset();
  bool unlinked = false;
  QPainter p(viewport());
  for (int row = rowAt(event->rect().top()); row >= 0 && row < model_->rowCount(); ++row) {
    const QRect rest(right, rowViewportPosition(row), viewport()->width() - right, rowHeight(row));
    if (rest.top() > event->rect().bottom()) break;
    const void* record = model_->record(row);
    if (!record)
      unlinked = true;
    else if (rest.width() > 0)
      painter_->paintGround(p, rest,
                            selectionModel()->isRowSelected(row) ? look::kSelect : painter_->rowGround(record, row));
  }
  if (hasFocus() && horizontalHeader()->isHidden()) p.fillRect(0, 0, viewport()->width(), 2, look::kFocus);
  if (unlinked) QMetaObject::invokeMethod(this, &GridView::dropUnlinked, Qt::QueuedConnection);
  const QString whyIncomplete = this->whyIncomplete();
  const int last = model_->rowCount() - 1;
  const int end = isEmpty() ? 0 : rowViewportPosition(last) + rowHeight(last);
  QRect room = viewport()->rect().adjusted(0, end, 0, 0);
  if (const int line = 2 * verticalHeader()->defaultSectionSize(); !whyIncomplete.isEmpty() && room.height() < line) {
    room = viewport()->rect().adjusted(0, viewport()->height() - line, 0, 0);  // over the last rows
    p.fillRect(room, look::kPaper);
  }
  QFont font = p.font();
  font.setPixelSize(look::kSizes[painter_->zoom].text);
  p.setFont(font);
  paintInPlaceOfRows(p, room, isEmpty() ? whyEmpty() : whyIncomplete);
}
