#include "controls/grid/GridView.h"

#include <QApplication>
#include <QHeaderView>
#include <QMenu>
#include <QScopedValueRollback>
#include <QScrollBar>

#include "controls/ZoneColours.h"
#include "controls/grid/ColumnLayout.h"
#include "controls/grid/ColumnWidths.h"
#include "controls/grid/GridCsv.h"
#include "model/ModelHost.h"
#include "platform/windows/Application.h"
#include "platform/windows/Hand.h"
#include "resources/Text.h"

namespace {

constexpr int kMeasuredRows = 1000;  // measuring more would take too long

}  // namespace

GridView::GridView(QWidget* parent)
    : QTableView(parent),
      model_(new GridModel(this)),
      painter_(new CellPainter(this, *model_)),
      widths_(new ColumnWidths(*this)),
      choice_(*this, *model_),
      held_(*model_, choice_) {
  setModel(model_);
  setItemDelegate(painter_);
  setFrameShape(NoFrame);
  setShowGrid(false);
  setCornerButtonEnabled(false);
  setTabKeyNavigation(false);
  setEditTriggers(NoEditTriggers);
  setSelectionBehavior(SelectRows);
  setSelectionMode(ExtendedSelection);
  setVerticalScrollMode(ScrollPerItem);
  setHorizontalScrollMode(ScrollPerPixel);
  setWordWrap(false);
  viewport()->setAttribute(Qt::WA_Hover);
  painter_->rowGround = [this](const void*, int row) { return row % 2 ? coloursAround(*this).band : look::kPaper; };

  verticalHeader()->hide();
  verticalHeader()->setSectionResizeMode(QHeaderView::Fixed);
  verticalHeader()->setMinimumSectionSize(1);
  QHeaderView* heads = horizontalHeader();
  heads->setMinimumSectionSize(16);
  heads->setSectionsMovable(true);
  heads->setSectionsClickable(true);
  heads->setHighlightSections(false);
  heads->setContextMenuPolicy(Qt::CustomContextMenu);
  QPalette quiet = heads->palette();
  quiet.setColor(QPalette::ButtonText, look::kInkSoft);
  heads->setPalette(quiet);
  painter_->onCut = [this](int column, const CellLook& cell) {
    const ColumnWidths::Texts& known = widths_->textsOf(column);
    if (painter_->widthOf(cell) > (painter_->canBeCut(cell, column) ? known.words : known.whole)) cut_.insert(column);
  };
  connect(heads, &QHeaderView::sectionClicked, this, &GridView::headClicked);
  connect(heads, &QWidget::customContextMenuRequested, this, &GridView::showColumnMenu);
  const platform::Hand& hand = platform::Application::hand();
  // Queued: the signal comes in the middle of an event, such as a click in another window.
  connect(&hand, &platform::Hand::left, this, &GridView::settleOnceHandHasLeft, Qt::QueuedConnection);
  connect(&hand, &platform::Hand::clickLost, this, [this](const QWidget* there) {
    if (there == viewport()) choice_.loseClick();
  });
  applyFonts();
}

void GridView::setZoom(int level) {
  painter_->zoom = level < 0 || level > 2 ? 0 : level;
  widths_->setLevel(painter_->zoom);
  applyFonts();
}

void GridView::SetFontScale(int cellFontHeight, double) {
  setZoom(cellFontHeight >= 25 ? 2 : cellFontHeight >= 20 ? 1 : 0);
}

void GridView::applyFonts() {
  const look::Sizes& sizes = look::kSizes[painter_->zoom];
  QFont font = QApplication::font();
  font.setPixelSize(sizes.text);
  painter_->setFont(font);
  font.setWeight(QFont::Medium);
  horizontalHeader()->setFont(font);
  horizontalHeader()->setFixedHeight(sizes.row + 2);
  verticalHeader()->setDefaultSectionSize(sizes.row);
  measureHeads();
  updateGeometry();
  viewport()->update();
}

QSize GridView::minimumSizeHint() const {
  const int row = verticalHeader()->defaultSectionSize();
  const int heads = horizontalHeader()->isHidden() ? 0 : horizontalHeader()->minimumHeight();
  return {QTableView::minimumSizeHint().width(), heads + 2 * row + horizontalScrollBar()->sizeHint().height()};
}

void GridView::measureHeads() {
  std::vector<int> heads;
  for (int i = 0; i < model_->columnCount(); ++i) heads.push_back(widthOfHead(i));
  widths_->setHeads(heads);
  widths_->arrange();
}

void GridView::setBands(const QColor& band) {
  painter_->rowGround = [band](const void*, int row) { return row % 2 ? band : look::kPaper; };
  painter_->whiteLines = false;
  viewport()->update();
}

void GridView::setRowColours(std::function<QColor(const void*)> colour) {
  painter_->rowGround = [colour = std::move(colour)](const void* record, int) { return colour(record); };
  painter_->whiteLines = true;
  viewport()->update();
}

void GridView::setColumns(std::vector<GridColumn> columns) {
  const int id = sortId();
  const Qt::SortOrder order = sortOrder();
  keepingPlace([&] { model_->setColumns(std::move(columns)); });
  resetColumns();
  sortBy(id, order);
}

void GridView::sortBy(int id, Qt::SortOrder order) {
  const int column = model_->columnOf(id);
  settle();
  keepingPlace([&] { model_->sort(column, order); });
  horizontalHeader()->setSortIndicatorShown(column >= 0);
  horizontalHeader()->setSortIndicator(column, order);
  measureHeads();
  emit sorted();
}

int GridView::sortId() const {
  const int column = model_->sortColumn();
  return column < 0 ? -1 : model_->columns()[column].id;
}

bool GridView::canSortBy(int column) const {
  return headerSorting_ && model_->columns()[column].sort != SortAs::Nothing;
}

void GridView::headClicked(int section) {
  const bool again = section == model_->sortColumn() && sortOrder() == Qt::AscendingOrder;
  if (!canSortBy(section))  // Qt has moved the arrow to this head already
    return horizontalHeader()->setSortIndicator(model_->sortColumn(), sortOrder());
  sortBy(model_->columns()[section].id, again ? Qt::DescendingOrder : Qt::AscendingOrder);
  scrollToTop();  // the first row in sight is taken for the highest or the lowest one
}

void GridView::retranslate() {
  horizontalHeader()->viewport()->update();
  applyFonts();
}

int GridView::shownColumns() const { return horizontalHeader()->count() - horizontalHeader()->hiddenSectionCount(); }

void GridView::setColumnShown(int id, bool shown) {
  const int column = model_->columnOf(id);
  if (column < 0 || (!shown && (model_->columns()[column].alwaysShown || shownColumns() == 1))) return;
  setColumnHidden(column, !shown);
  widths_->arrange();
}

void GridView::showColumnMenu(const QPoint& pos) {
  auto* menu = new QMenu(this);  // without exec(): the list may be closed while the menu is open
  menu->setAttribute(Qt::WA_DeleteOnClose);
  const auto& columns = model_->columns();
  for (int visual = 0; visual < int(columns.size()); ++visual) {
    const int i = horizontalHeader()->logicalIndex(visual);
    const QString title = columns[i].name();
    if (title.isEmpty()) continue;
    QAction* action = menu->addAction(QString(title).replace(u'&', QStringLiteral("&&")));
    action->setCheckable(true);
    action->setChecked(!isColumnHidden(i));
    action->setEnabled(!columns[i].alwaysShown && (isColumnHidden(i) || shownColumns() > 1));
    connect(action, &QAction::toggled, this, [this, id = columns[i].id](bool on) { setColumnShown(id, on); });
  }
  menu->addSeparator();
  connect(menu->addAction(textOf(Text::ResetColumns)), &QAction::triggered, this, &GridView::resetColumns);
  menu->popup(horizontalHeader()->mapToGlobal(pos));
}

void GridView::resetColumns() {
  QHeaderView* heads = horizontalHeader();
  std::vector<ColumnWidths::Column> widths;
  for (int i = 0; i < heads->count(); ++i) {
    heads->moveSection(heads->visualIndex(i), i);
    heads->showSection(i);
    const GridColumn& column = model_->columns()[i];
    widths.push_back({column.width, widthOfHead(i), column.text && column.align == Qt::AlignLeft});
  }
  widths_->reset(widths);
  widths_->arrange();
}

int GridView::ownWidth(int column) const { return widths_->own(column); }

void GridView::setOwnWidth(int column, int width) {
  widths_->setOwn(column, width);
  widths_->arrange();
}

ColumnLayout GridView::layoutNow() const {
  ColumnLayout layout{.isFromZero = columnsFromZero_};
  for (int i = 0; i < model_->columnCount(); ++i) {
    const int savedAs = columnsFromZero_ ? i : i + 1;
    layout.columns.push_back({savedAs, ownWidth(i), !isColumnHidden(i), model_->columns()[i].alwaysShown});
    layout.order.push_back(horizontalHeader()->logicalIndex(i));
  }
  return layout;
}

QString GridView::columnLayout() const { return SaveColumnLayout(layoutNow()); }

void GridView::restoreColumnLayout(const QString& text) {
  QHeaderView* heads = horizontalHeader();
  ColumnLayout layout = layoutNow();
  RestoreColumnLayout(layout, text, zoom());
  for (int visual = 0; visual < int(layout.order.size()); ++visual) {
    const int i = layout.order[visual];
    heads->moveSection(heads->visualIndex(i), visual);
    heads->setSectionHidden(i, !layout.columns[i].shown);
    widths_->setOwn(i, layout.columns[i].width);
  }
  widths_->arrange();
}

int GridView::widthOfHead(int column) const {
  const QFontMetrics font(horizontalHeader()->font());
  const int arrow = column == model_->sortColumn() ? 9 : 0;
  return font.horizontalAdvance(model_->columns()[column].title.text()) + 11 + arrow;
}

void GridView::fitColumns() {
  for (int i = 0; i + 1 < model_->columnCount(); ++i)
    if (!isColumnHidden(i)) setColumnWidth(i, std::max(widthOfHead(i), sizeHintForColumn(i)));
}

// Looks at the rows in sight and those below them.
void GridView::forEachCell(int column, const std::function<void(const CellLook&)>& look) const {
  const int from = std::max(0, verticalScrollBar()->value());
  const int first = std::max(0, std::min(from, model_->rowCount() - kMeasuredRows));
  const int last = std::min(model_->rowCount(), first + kMeasuredRows);
  for (int row = first; row < last; ++row)
    if (const void* record = model_->record(row)) look(model_->cell(record, column));
}

int GridView::sizeHintForColumn(int column) const {
  int width = 0;
  forEachCell(column, [&](const CellLook& cell) { width = std::max(width, painter_->widthOf(cell)); });
  return width;
}

void GridView::measure(int column) {
  ColumnWidths::Texts texts = widths_->textsOf(column);
  forEachCell(column, [&](const CellLook& cell) {
    int& widest = painter_->canBeCut(cell, column) ? texts.words : texts.whole;
    widest = std::max(widest, painter_->widthOf(cell));
  });
  widths_->setTexts(column, texts);
}

void GridView::setActionsLocked(bool locked) {
  model_->setLocked(locked);
  viewport()->update();
}

std::vector<int> GridView::selectedRows() const {
  std::vector<int> rows;
  for (const QItemSelectionRange& range : selectionModel()->selection())
    for (int row = range.top(); row <= range.bottom(); ++row) rows.push_back(row);
  std::sort(rows.begin(), rows.end());
  rows.erase(std::unique(rows.begin(), rows.end()), rows.end());
  return rows;
}

int GridView::currentColumn() const {
  const QHeaderView* heads = horizontalHeader();
  int column = currentIndex().column();
  for (int visual = 0; visual < heads->count() && (column < 0 || isColumnHidden(column)); ++visual)
    column = heads->logicalIndex(visual);
  return column;
}

void GridView::choose(int row) {
  chooseInPlace({row});
  // A row that can be read already is not scrolled to: the rows stay under the mouse.
  const int top = rowViewportPosition(row), bottom = top + rowHeight(row);
  if (!isReadable(std::min(bottom, viewport()->height()) - std::max(top, 0), rowHeight(row))) scrollTo(currentIndex());
}

void GridView::chooseAsBefore(const std::vector<int>& rows) {
  platform::isUserActing() ? choose(rows.front()) : chooseInPlace(rows);
}

void GridView::chooseInPlace(const std::vector<int>& rows) {
  using enum QItemSelectionModel::SelectionFlag;
  setAutoScroll(false);
  selectionModel()->setCurrentIndex(model_->index(rows.front(), currentColumn()), ClearAndSelect | Rows);
  for (const int row : rows) selectionModel()->select(model_->index(row, 0), Select | Rows);
  setAutoScroll(true);
}

QString GridView::whyIncomplete() {
  const bool wasIncomplete = missing_.isSaid();
  const QString reason = missing_.reason(isEmpty(), [this] { viewport()->update(); });
  if (wasIncomplete && !missing_.isSaid()) QMetaObject::invokeMethod(this, &GridView::completed, Qt::QueuedConnection);
  return reason;
}

void GridView::chooseFirstIfNone() {
  if (isEmpty() || !selectedRows().empty()) return;
  {
    const QScopedValueRollback byItself(refilling_, true);
    choose(0);
  }
  gap_.reset();
  choice_.setByUser(false);
  emit selectionMoved();
}

QStringList GridView::csvLines() const {
  QStringList lines{csvHeads(model_->columns())};
  for (const void* record : model_->records())
    if (model_->isLinked(record)) lines << csvLine(model_->columns(), record);
  return lines;
}
