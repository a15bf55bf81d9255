#include "controls/list/CMultilineList.h"

#include <QHeaderView>
#include <QMouseEvent>
#include <QPainter>
#include <QStyledItemDelegate>

#include "controls/ZoneColours.h"

namespace {

constexpr int kPadding = 5;
constexpr int kAbove = 6;  // pixels above a cell's text: then it is level with the words on buttons
constexpr int kNoteRole = Qt::AccessibleDescriptionRole;

}  // namespace

class CMultilineList::Cells : public QStyledItemDelegate {
 public:
  explicit Cells(CMultilineList* list) : QStyledItemDelegate(list), list_(*list) {}

  QSize sizeHint(const QStyleOptionViewItem& option, const QModelIndex& index) const override {
    const QFontMetrics metrics(list_.font());
    if (list_.columns_[index.column()].kind != Text) return {0, metrics.height() + 2 * kAbove};
    const int text = heightOf(index.data().toString(), fontOf(index), option.rect);
    const int note = heightOf(index.data(kNoteRole).toString(), list_.font(), option.rect);
    return {0, std::max(metrics.height(), text + note) + 2 * kAbove};
  }

  // The part of a cell that can be clicked: the button, or the option with its word.
  QRect activePart(const QRect& cell, const QModelIndex& index) const {
    const QFontMetrics metrics(list_.font());
    QRect part(cell.left() + 3, cell.top() + 2, cell.width() - 7, metrics.height() + 2 * kAbove - 4);
    if (list_.columns_[index.column()].kind == Option) {
      const int wide = indicator() + 4 + metrics.horizontalAdvance(index.data().toString());
      part.adjust((part.width() - wide) / 2, 0, -(part.width() - wide) / 2, 0);
    }
    return part;
  }

  void paint(QPainter* p, const QStyleOptionViewItem& option, const QModelIndex& index) const override {
    const Column& column = list_.columns_[index.column()];
    const QString text = index.data().toString();
    const bool chosen = option.state & QStyle::State_Selected;
    const bool marked = list_.hasFocus() && index == list_.currentIndex();
    p->fillRect(option.rect, list_.ground(index.row()));
    p->setFont(list_.font());
    p->setPen(chosen ? look::kPaper : look::kInk);
    if (column.kind == Text || text.isEmpty()) {
      const QRect lines = option.rect.adjusted(kPadding, kAbove, -kPadding, 0);
      p->drawText(lines.adjusted(0, heightOf(text, fontOf(index), option.rect), 0, 0), Qt::TextWordWrap,
                  index.data(kNoteRole).toString());
      p->setFont(fontOf(index));
      p->drawText(lines, Qt::TextWordWrap, text);
      if (marked) p->drawRect(option.rect.adjusted(1, 1, -2, -2));
      return;
    }

    QRect part = activePart(option.rect, index);
    QStyleOptionButton button;
    button.initFrom(&list_);
    button.state = QStyle::State_Enabled | (marked ? QStyle::State_HasFocus : QStyle::State_None);
    if (index == list_.pressed_) button.state |= QStyle::State_Sunken;
    button.rect = part;
    if (column.kind == Button) {
      button.palette.setColor(QPalette::Button, column.buttons.isValid() ? column.buttons : look::kButton);
      list_.style()->drawPrimitive(QStyle::PE_PanelButtonCommand, &button, p, &list_);
      p->setPen(look::kInk);
      p->drawText(part, Qt::AlignCenter | Qt::TextSingleLine, text);
      return;
    }
    button.state |= list_.GetItemCheck(index.column(), index.row()) ? QStyle::State_On : QStyle::State_Off;
    const int side = indicator();
    button.rect = QRect(part.left(), part.top() + (part.height() - side) / 2, side, side);
    list_.style()->drawPrimitive(QStyle::PE_IndicatorRadioButton, &button, p, &list_);
    part.setLeft(part.left() + side + 4);
    p->drawText(part.adjusted(0, 0, 2, 0), Qt::AlignLeft | Qt::AlignVCenter | Qt::TextSingleLine, text);
  }

 private:
  int indicator() const { return look::kSizes[list_.zoom_].icon - 2; }

  QFont fontOf(const QModelIndex& index) const {
    QFont font = list_.font();
    if (index.data(kNoteRole).isValid()) font.setWeight(QFont::Medium);
    return font;
  }

  static int heightOf(const QString& text, const QFont& font, const QRect& cell) {
    const QRect lines(0, 0, std::max(1, cell.width() - 2 * kPadding), 1 << 20);
    return text.isEmpty() ? 0 : QFontMetrics(font).boundingRect(lines, Qt::TextWordWrap, text).height();
  }

  CMultilineList& list_;
};

CMultilineList::CMultilineList(QWidget* parent) : QTableWidget(parent) {
  setItemDelegate(new Cells(this));
  setFrameShape(NoFrame);
  setShowGrid(false);
  setTabKeyNavigation(false);
  setEditTriggers(NoEditTriggers);
  setSelectionBehavior(SelectRows);
  setSelectionMode(SingleSelection);
  setVerticalScrollMode(ScrollPerPixel);
  setHorizontalScrollMode(ScrollPerPixel);
  verticalHeader()->hide();
  verticalHeader()->setMinimumSectionSize(1);
  QHeaderView* heads = horizontalHeader();
  heads->setHighlightSections(false);
  heads->setSectionsClickable(false);
  heads->setMinimumSectionSize(16);
  QPalette quiet = heads->palette();
  quiet.setColor(QPalette::ButtonText, look::kInkSoft);
  heads->setPalette(quiet);
  connect(heads, &QHeaderView::sectionResized, this, &CMultilineList::changed);
  setZoom(0);
}

void CMultilineList::SetSize(int columns, int rows) {
  columns_.resize(columns);
  setColumnCount(columns);
  setRowCount(rows);
  for (int i = 0; i < columns; ++i)
    if (!horizontalHeaderItem(i)) showColumn(i, QString());
  changed();
}

void CMultilineList::SetColumn(int column, const QString& heading, Kind kind, int width, const QColor& buttons) {
  if (column < 0 || column >= columnCount()) return;
  // Owners call this again with every refill. The column then keeps the width that the user has given it.
  if (columns_[column].isSet && horizontalHeaderItem(column)->text() == heading) return;
  columns_[column] = {true, kind, width, buttons};
  showColumn(column, heading);
}

void CMultilineList::showColumn(int column, const QString& heading) {
  auto* head = new QTableWidgetItem(heading);
  head->setTextAlignment((columns_[column].kind == Text ? Qt::AlignLeft : Qt::AlignHCenter) | Qt::AlignVCenter);
  setHorizontalHeaderItem(column, head);
  setColumnWidth(column, columns_[column].width * look::kSizes[zoom_].text / look::kSizes[0].text);
  changed();
}

QTableWidgetItem* CMultilineList::cell(int column, int row) {
  if (column < 0 || column >= columnCount() || row < 0 || row >= rowCount()) return nullptr;
  if (!item(row, column)) setItem(row, column, new QTableWidgetItem);
  return item(row, column);
}

void CMultilineList::SetItemText(int column, int row, const QString& text) {
  QTableWidgetItem* c = cell(column, row);
  if (!c || c->text() == text) return;
  c->setText(text);
  c->setData(Qt::CheckStateRole, columns_[column].kind == Option ? QVariant(Qt::Unchecked) : QVariant());
  changed();
}

void CMultilineList::setItemNote(int column, int row, const QString& note) {
  if (QTableWidgetItem* c = cell(column, row)) c->setData(kNoteRole, note.isNull() ? QVariant() : QVariant(note));
  changed();
}

void CMultilineList::SetItemCheck(int column, int row, bool checked) {
  if (QTableWidgetItem* c = cell(column, row)) c->setData(Qt::CheckStateRole, checked ? Qt::Checked : Qt::Unchecked);
}

bool CMultilineList::GetItemCheck(int column, int row) const {
  const QTableWidgetItem* c = item(row, column);
  return c && c->data(Qt::CheckStateRole).toInt() == Qt::Checked;
}

void CMultilineList::SetItemData(int row, const QVariant& value) {
  if (row >= 0 && row < rowCount()) data_[row] = value;
}

QVariant CMultilineList::GetItemData(int row) const {
  const auto found = data_.find(row);
  return row < rowCount() && found != data_.end() ? found->second : QVariant();
}

void CMultilineList::setZoom(int level) {
  zoom_ = level < 0 || level > 2 ? 0 : level;
  const look::Sizes& sizes = look::kSizes[zoom_];
  QFont type = font();
  type.setPixelSize(sizes.text);
  setFont(type);
  type.setWeight(QFont::Medium);
  horizontalHeader()->setFont(type);
  horizontalHeader()->setFixedHeight(sizes.row + 2);
  for (int i = 0; i < columnCount(); ++i) setColumnWidth(i, columns_[i].width * sizes.text / look::kSizes[0].text);
  changed();
}

void CMultilineList::changed() { scheduleDelayedItemsLayout(); }

void CMultilineList::doItemsLayout() {
  resizeRowsToContents();
  QTableWidget::doItemsLayout();
}

QColor CMultilineList::ground(int row) const {
  return selectionModel()->isRowSelected(row) ? look::kSelect : row % 2 ? look::kWindow : coloursAround(*this).band;
}

// Paints the ground of each row from the last column to the right edge.
void CMultilineList::paintEvent(QPaintEvent* event) {
  QPainter p(viewport());
  const int right = horizontalHeader()->length() - horizontalHeader()->offset();
  for (int row = std::max(0, rowAt(0)); row < rowCount() && rowViewportPosition(row) < viewport()->height(); ++row)
    p.fillRect(right, rowViewportPosition(row), viewport()->width(), rowHeight(row), ground(row));
  p.end();
  QTableWidget::paintEvent(event);
}

bool CMultilineList::isActive(const QModelIndex& index) const {
  return index.isValid() && columns_[index.column()].kind != Text;
}

QModelIndex CMultilineList::HitTest(const QPoint& at) const {
  const QModelIndex index = indexAt(at);
  const bool hits =
      isActive(index) && static_cast<Cells*>(itemDelegate())->activePart(visualRect(index), index).contains(at);
  return hits ? index : QModelIndex();
}

void CMultilineList::mousePressEvent(QMouseEvent* event) {
  if (event->button() == Qt::LeftButton) pressed_ = HitTest(event->position().toPoint());
  QTableWidget::mousePressEvent(event);
  viewport()->update();
}

void CMultilineList::mouseReleaseEvent(QMouseEvent* event) {
  const QModelIndex pressed = std::exchange(pressed_, {});
  QTableWidget::mouseReleaseEvent(event);
  viewport()->update();
  if (pressed.isValid() && pressed == HitTest(event->position().toPoint()))
    emit linkClicked(pressed.row(), pressed.column());
}

void CMultilineList::keyPressEvent(QKeyEvent* event) {
  const QModelIndex index = currentIndex();
  if (event->key() != Qt::Key_Space || !isActive(index)) return QTableWidget::keyPressEvent(event);
  emit linkClicked(index.row(), index.column());
}

// The heads paint a line while the list has the focus.
bool CMultilineList::event(QEvent* event) {
  if (event->type() == QEvent::FocusIn || event->type() == QEvent::FocusOut) horizontalHeader()->viewport()->update();
  return QTableWidget::event(event);
}
