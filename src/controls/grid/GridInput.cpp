// What GridView does with the mouse, the keyboard and the focus, and what it paints beside its cells.
#include <QAccessible>
#include <QHeaderView>
#include <QMouseEvent>
#include <QPainter>
#include <QScrollBar>
#include <QToolTip>

#include "controls/grid/ColumnWidths.h"
#include "controls/grid/GridView.h"
#include "platform/UsersTurn.h"

// Moves one of the painter's marks (hovered, pressed, marked) to another cell.
void GridView::highlight(CellRef& which, const CellRef& cell) {
  if (which == cell) return;
  for (const CellRef& changed : {std::exchange(which, cell), cell})
    if (const int row = model_->rowOf(changed.record); row >= 0) update(model_->index(row, changed.column));
}

CellRef GridView::refOf(const QModelIndex& cell) const { return {model_->record(cell.row()), cell.column()}; }

// After rows or columns have moved below the resting mouse.
void GridView::highlightUnderMouse() {
  if (underMouse()) highlight(painter_->hovered, refOf(indexAt(viewport()->mapFromGlobal(QCursor::pos()))));
}

void GridView::clickCell(const CellRef& cell) {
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

void GridView::mousePressEvent(QMouseEvent* event) {
  const QModelIndex at = indexAt(event->position().toPoint());
  const CellRef cell = refOf(at);
  highlight(painter_->marked, {});
  const bool adds = event->modifiers() & (Qt::ControlModifier | Qt::ShiftModifier);
  choice_.click(event->globalPosition().toPoint(), at.row(), adds);
  if (event->button() == Qt::LeftButton) highlight(painter_->pressed, cell);
  setAutoScroll(false);  // else Qt scrolls to a half hidden row half a second later, and moves it away from the mouse
  QTableView::mousePressEvent(event);
  setAutoScroll(true);
}

void GridView::mouseMoveEvent(QMouseEvent* event) {
  if (dragSelects_ || !(event->buttons() & Qt::LeftButton)) QTableView::mouseMoveEvent(event);
}

void GridView::mouseReleaseEvent(QMouseEvent* event) {
  const CellRef pressed = painter_->pressed;
  highlight(painter_->pressed, {});
  QTableView::mouseReleaseEvent(event);
  const QPoint pos = event->position().toPoint();
  if (event->button() != Qt::LeftButton || !pressed || refOf(indexAt(pos)) != pressed) return;
  const bool besideBox = kindOf(pressed) == CellLook::Kind::Tick &&
                         pos.x() - columnViewportPosition(pressed.column) > look::kSizes[zoom()].icon + 6;
  if (besideBox)
    emit cellClicked(model_->rowOf(pressed.record), model_->columns()[pressed.column].id);
  else
    clickCell(pressed);
}

// The second press of a double click presses no button: it would change an order by a second step that the user did not
// mean. Nor does it select another row than the first press, whose row may have gone meanwhile.
void GridView::mouseDoubleClickEvent(QMouseEvent* event) {
  const CellRef cell = refOf(indexAt(event->position().toPoint()));
  const bool isOther = cell && !selectionModel()->isRowSelected(model_->rowOf(cell.record));
  if (isOther && selectionMode() != NoSelection) return choice_.loseClick();
  QTableView::mouseDoubleClickEvent(event);
  highlight(painter_->pressed, {});
  if (event->button() != Qt::LeftButton || model_->rowOf(cell.record) < 0) return;
  const CellLook::Kind kind = kindOf(cell);
  if (kind == CellLook::Kind::Tick)
    highlight(painter_->pressed, cell);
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
  if (event->key() == Qt::Key_Space && painter_->marked) return clickCell(painter_->marked);
  const bool updown = event->key() == Qt::Key_Up || event->key() == Qt::Key_Down;
  const bool hadOtherNeighbours = choice_.hasJustMoved(currentIndex().row());
  if (updown && event->modifiers() == Qt::AltModifier) {
    const int column = currentIndex().column();
    const auto order = event->key() == Qt::Key_Up ? Qt::AscendingOrder : Qt::DescendingOrder;
    if (column >= 0 && canSortBy(column)) sortBy(model_->columns()[column].id, order);
    return;
  }
  if (updown && gap_ && !isEmpty()) {
    // Down selects nothing when the last row has gone: a user who hides one row after the other on the way down does
    // not mean the rows above.
    if (const int next = *gap_ - (event->key() == Qt::Key_Up); model_->record(next)) choose(next);
  } else {
    if (updown) goBackToSelection();
    QTableView::keyPressEvent(event);
  }
  if (updown) choice_.reach(currentIndex().row(), event->modifiers() & Qt::ShiftModifier, hadOtherNeighbours);
  if (sideways) QTableView::scrollTo(currentIndex());
  highlight(painter_->marked, sideways || painter_->marked ? refOf(currentIndex()) : CellRef());
}

// A click with Ctrl takes a row out of the selection, and Qt would go on from there. The arrows go on from a row that
// is still selected.
void GridView::goBackToSelection() {
  const std::vector<int> rows = selectedRows();
  if (rows.empty() || std::ranges::find(rows, currentIndex().row()) != rows.end()) return;
  selectionModel()->setCurrentIndex(model_->index(rows.front(), currentColumn()), QItemSelectionModel::NoUpdate);
}

QModelIndex GridView::moveCursor(CursorAction action, Qt::KeyboardModifiers modifiers) {
  if (action == MoveHome) return model_->index(0, currentColumn());
  if (action == MoveEnd) return model_->index(model_->rowCount() - 1, currentColumn());
  return QTableView::moveCursor(action, modifiers);
}

// Scrolls up and down only. Sideways, a click on a cell that is partly hidden would move it away from the mouse, and a
// change of the rows would move what the user is reading.
void GridView::scrollTo(const QModelIndex& index, ScrollHint hint) {
  if (!isVisible()) return;  // the list has no size yet: resizeEvent scrolls to the current row
  if (model_->keepsOrder() && !platform::isUserActing()) return;
  const int left = horizontalScrollBar()->value();
  // Scrolling by itself moves the rows like a change of them. During such a change, keepingPlace compares them.
  const bool movesRows = isSeen_ && !refilling_ && !platform::isUserActing();
  if (movesRows) choice_.beforeChange();
  QTableView::scrollTo(index, hint);
  if (movesRows) choice_.afterChange();
  horizontalScrollBar()->setValue(left);
}

// A line under the heads shows that the list has the keyboard. In a list without heads, it stands above the first row.
void GridView::updateFocusLine() {
  const QHeaderView* heads = horizontalHeader();
  (heads->isHidden() ? viewport() : heads->viewport())->update();
}

void GridView::scrollContentsBy(int dx, int dy) {
  QTableView::scrollContentsBy(dx, dy);
  if (const auto turn = platform::Turn::now(); turn && turn->whose == platform::Turn::User) choice_.forgetMouse();
  if (hasFocus()) updateFocusLine();
}

// Qt tells screen readers of the list that gets the keyboard, but not of its current row.
static void tellReadersOfRow(QTableView& list) {
  const QModelIndex at = list.currentIndex();
  if (!QAccessible::isActive() || !list.hasFocus() || !at.isValid()) return;
  QAccessibleEvent event(&list, QAccessible::Focus);
  event.setChild((at.row() + 1) * (list.model()->columnCount() + 1) + at.column() + 1);  // with the heads
  QAccessible::updateAccessibility(&event);
}

void GridView::focusInEvent(QFocusEvent* event) {
  QTableView::focusInEvent(event);
  updateFocusLine();
  QMetaObject::invokeMethod(
      this, [this] { tellReadersOfRow(*this); }, Qt::QueuedConnection);  // after Qt's own event
}

void GridView::focusOutEvent(QFocusEvent* event) {
  QTableView::focusOutEvent(event);
  updateFocusLine();
  highlight(painter_->marked, {});
}

void GridView::changeEvent(QEvent* event) {
  QTableView::changeEvent(event);
  if (event->type() == QEvent::ApplicationFontChange) applyFonts();
}

bool GridView::viewportEvent(QEvent* event) {
  if (event->type() == QEvent::HoverMove || event->type() == QEvent::HoverEnter) {
    choice_.followMouse(QCursor::pos());  // when a dialog comes or goes, the event has another place than the mouse
    highlight(painter_->hovered, refOf(indexAt(static_cast<QHoverEvent*>(event)->position().toPoint())));
  } else if (event->type() == QEvent::HoverLeave) {
    highlight(painter_->hovered, {});
    // The event also comes when a dialog opens over the list: the mouse still rests at its place.
    if (!viewport()->rect().contains(viewport()->mapFromGlobal(QCursor::pos()))) choice_.forgetMouse();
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

// QTableView tells screen readers that the user is at the new cell, even when the keyboard is elsewhere. All else is
// done by QAbstractItemView.
void GridView::currentChanged(const QModelIndex& current, const QModelIndex& previous) {
  hasFocus() ? QTableView::currentChanged(current, previous) : QAbstractItemView::currentChanged(current, previous);
}

void GridView::selectionChanged(const QItemSelection& selected, const QItemSelection& deselected) {
  hasFocus() ? QTableView::selectionChanged(selected, deselected)
             : QAbstractItemView::selectionChanged(selected, deselected);
  if (refilling_) return;
  gap_.reset();
  if (!held_.isEmpty()) QMetaObject::invokeMethod(this, &GridView::settleOnceHandHasLeft, Qt::QueuedConnection);
  choice_.setByUser(true);
  emit selectionMoved();
}

void GridView::resizeEvent(QResizeEvent* event) {
  QTableView::resizeEvent(event);
  widths_->arrange();
  // The row may have been selected before the list had its size.
  if (!isSeen_ && currentIndex().isValid()) scrollTo(currentIndex());
}

// In a low list, there is less room above the sentence, so that all of it is seen.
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
    highlightUnderMouse();
    QTableView::paintEvent(event);  // with the new widths, before the cut texts are seen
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
