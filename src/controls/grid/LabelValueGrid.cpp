#include "controls/grid/LabelValueGrid.h"

#include <QHeaderView>

#include "controls/grid/GridTraits.h"
#include "model/ModelHost.h"
#include "resources/Text.h"

namespace {

constexpr int kGap = 12;  // between the longest label and its value
constexpr int kShortestLabel = 60;

}  // namespace

void negativeInRed(CellLook& cell) { CGridColumnTraitNum{}(0, cell); }
void inBold(CellLook& cell) { cell.weight = QFont::Bold; }

LabelValueGrid::LabelValueGrid(Qt::AlignmentFlag values, QWidget* parent) : RecordGrid(parent), align_(values) {
  horizontalHeader()->hide();
  horizontalHeader()->setSectionResizeMode(QHeaderView::Fixed);  // this list sets the widths itself, see below
  setHeaderSorting(false);
  setSelectionMode(NoSelection);
  makeColumns(1);
}

void LabelValueGrid::makeColumns(int valueColumns) {
  using Row = LabelValueRow;
  std::vector<ColumnSpec<Row>> columns = {{.text = [](const Row& row) { return row.label.text(); },
                                           .trait = [](const Row&, CellLook& cell) { cell.ink = look::kInkSoft; }}};
  const auto valueLook = [](const Row& row, CellLook& cell) {
    cell.weight = QFont::Medium;
    if (row.look) row.look(cell);
  };
  for (int i = 0; i < valueColumns; ++i)
    columns.push_back(
        {.id = i + 1,
         .align = align_,
         .text = [this, i](const Row& row) { return row.values.isEmpty() ? unknown() : row.values.value(i); },
         .trait = valueLook});
  setColumns(columns);
}

// What stands in place of a value while the records are missing. A blank would look like a value that is empty.
QString LabelValueGrid::unknown() const { return emptinessReason().isEmpty() ? QString() : textOf(Text::NotAvailable); }

void LabelValueGrid::setRows(std::vector<LabelValueRow> rows) {
  int valueColumns = 1;
  for (const LabelValueRow& row : rows) valueColumns = std::max(valueColumns, int(row.values.size()));
  if (valueColumns + 1 != model()->columnCount()) makeColumns(valueColumns);
  setValues(std::move(rows));
  shareWidth();
  updateGeometry();
}

void LabelValueGrid::fitToRows() {
  fitsRows_ = true;
  setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
  setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
  setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
}

int LabelValueGrid::widestValue() const {
  int width = 0;
  for (int column = 1; column < model()->columnCount(); ++column) width = std::max(width, sizeHintForColumn(column));
  return width;
}

int LabelValueGrid::widestFigure() const {
  int width = 0;
  for (int row = 0; row < model()->rowCount(); ++row)
    for (int column = 1; column < model()->columnCount(); ++column)
      if (std::ranges::none_of(record(row)->values.value(column - 1), [](QChar c) { return c.isLetter(); }))
        width = std::max(width, sizeHintForIndex(model()->index(row, column)).width());
  return width;
}

QSize LabelValueGrid::sizeHint() const {
  const int width = sizeHintForColumn(0) + kGap + widestValue() * (model()->columnCount() - 1);
  return QSize(width, model()->rowCount() * look::kSizes[zoom()].row) + 2 * QSize(frameWidth(), frameWidth());
}

QSize LabelValueGrid::minimumSizeHint() const {
  return fitsRows_ ? QSize(2 * kShortestLabel, sizeHint().height()) : RecordGrid::minimumSizeHint();
}

void LabelValueGrid::shareWidth() {
  const int room = viewport()->width(), values = model()->columnCount() - 1;
  const int figure = widestFigure();
  const int label = std::min(sizeHintForColumn(0) + kGap, std::max(kShortestLabel, room - figure * values));
  const int share = (room - label) / values;
  // Values at the right get no more than their width: one with a coloured ground would else colour half the row.
  const int wanted = align_ & Qt::AlignRight ? std::min(share, widestValue() + kGap) : share;
  const int value = std::max(fitsRows_ ? 0 : figure, wanted);
  setColumnWidth(0, std::max(label, room - value * values));
  for (int column = 1; column <= values; ++column) setColumnWidth(column, value);
}

void LabelValueGrid::applyFonts() {
  RecordGrid::applyFonts();
  shareWidth();
  updateGeometry();
}

void LabelValueGrid::resizeEvent(QResizeEvent* event) {
  RecordGrid::resizeEvent(event);
  shareWidth();
}

void LabelValueGrid::focusInEvent(QFocusEvent* event) {
  RecordGrid::focusInEvent(event);
  read(0, 0);
}

// Rows can't be selected here: the arrow keys scroll the list, or the form around it. They also go from cell to cell,
// which nothing shows, but screen readers read out each one.
void LabelValueGrid::keyPressEvent(QKeyEvent* event) {
  if (fitsRows_)
    event->ignore();
  else
    QAbstractScrollArea::keyPressEvent(event);
  const int key = event->key();
  const int down = (key == Qt::Key_Down) - (key == Qt::Key_Up), right = (key == Qt::Key_Right) - (key == Qt::Key_Left);
  if (down || right) read(down, right);
}

void LabelValueGrid::read(int down, int right) {
  if (isEmpty()) return;
  readRow_ = std::clamp(readRow_ + down, 0, model()->rowCount() - 1);
  readColumn_ = std::clamp(readColumn_ + right, 0, model()->columnCount() - 1);
  setAutoScroll(false);
  selectionModel()->clearCurrentIndex();  // Qt goes to the first cell by itself when the list gets the keyboard
  selectionModel()->setCurrentIndex(model()->index(readRow_, readColumn_), QItemSelectionModel::NoUpdate);
  setAutoScroll(true);
}
