// Every list of the program. What it shows comes from a table of columns and from records that live elsewhere; views
// use it through RecordGrid, which knows the records' type.
//
// Sorted columns, selected records and the place in the list outlive a refill. The keyboard reaches everything: arrows,
// Home and End move the selection, Left and Right the cell that Space acts on. Alt with Up or Down sorts by that cell's
// column. The menu key opens the row's menu, and with Ctrl that of the columns.
//
// While the user's hand is at work in the list's window (platform/windows/Hand.h), the list is held: its rows stay
// where they are. Figures change in place, new rows come last, and rows that have no place here any more stay
// (HeldRows.h). What the user does to the list themselves, as by sorting it, shows at once.
//
// GridRows.cpp has the changes of rows, GridInput.cpp the mouse and the keyboard.
#pragma once

#include <QTableView>

#include <optional>
#include <set>

#include "controls/grid/CellPainter.h"
#include "controls/grid/GridModel.h"
#include "controls/grid/HeldRows.h"
#include "controls/grid/MissingRows.h"
#include "controls/grid/RowChoice.h"

class ColumnWidths;
struct ColumnLayout;

// Writes why a list is empty where its first rows would be.
void paintInPlaceOfRows(QPainter& painter, const QRect& room, const QString& sentence);

class GridView : public QTableView {
  Q_OBJECT
 public:
  // Zoom levels S, M and L are 0, 1 and 2. Widths grow with the text.
  void setZoom(int level);
  // Room for the heads and two rows.
  QSize minimumSizeHint() const override;
  int zoom() const { return painter_->zoom; }
  // The zoom level as saved layouts have it: a height of -1, 20 or 25 stands for S, M or L.
  void SetFontScale(int cellFontHeight, double factor);

  // The colour of every second row, instead of the one that the window around the list gives it.
  void setBands(const QColor& band);

  // Columns are named by their ids.
  void sortBy(int id, Qt::SortOrder order);
  int sortId() const;  // -1: as given
  Qt::SortOrder sortOrder() const { return model_->sortOrder(); }
  void setHeaderSorting(bool on) { headerSorting_ = on; }
  // After a change of the language. Cells ask for their texts whenever they are painted.
  void retranslate();
  void setColumnShown(int id, bool shown);  // the last column that is shown can't be hidden
  // Makes each column as wide as its contents and its head, but for the last one.
  void fitColumns();
  // The width that a column was given, in pixels of level S. On screen it may be wider (ColumnWidths.h).
  int ownWidth(int column) const;
  void setOwnWidth(int column, int width);
  // Account settings number the columns of most lists from 1, but those of this one from 0.
  void saveColumnsFromZero() { columnsFromZero_ = true; }
  // The layout as account settings keep it. Set the zoom level before restoring one: widths in texts of early versions
  // are those of the level at which they were saved.
  QString columnLayout() const;
  void restoreColumnLayout(const QString& text);
  void resetColumns();

  // While locked, the buttons in the rows can't be used, and are drawn so by their traits.
  void setActionsLocked(bool locked);
  // Dragging the mouse over rows selects them.
  void setDragSelects(bool on) { dragSelects_ = on; }

  std::vector<int> selectedRows() const;  // from top to bottom
  void choose(int row);                   // selects this row alone, and scrolls to it
  // True when this part of a row's height is enough to read it.
  static bool isReadable(int part, int row) { return part * 3 >= row * 2; }
  // Selects rows that the user has selected in this list before. When the user has turned to it, as by a tab, that is
  // the first of them alone, and the list scrolls to it. When the rows have come again by themselves, it doesn't
  // scroll.
  void chooseAsBefore(const std::vector<int>& rows);
  void scrollTo(const QModelIndex& index, ScrollHint hint = EnsureVisible) override;
  RowChoice& choice() { return choice_; }  // tells whether the user means the selected row
  // For a list that has just come up, and after the user has made the selected row go. When that row goes by itself,
  // select nothing in its place: the next key would act on a row that the user has not chosen.
  void chooseFirstIfNone();
  // Removes rows whose records are gone. They go by themselves when they are next painted.
  void dropUnlinked();
  // Ends the holding of rows: sorts them, and removes those that have no place here any more.
  void settle();
  bool isEmpty() const { return model_->rowCount() == 0; }

  // `reason` tells why the list is empty, and stands in place of the rows. It returns nothing when there are really
  // none: then the place is left blank.
  void explainEmptiness(std::function<QString()> reason) { whyEmpty_ = std::move(reason); }
  // `reason` tells why rows are missing though others are there, and stands below them: the answer to a refresh takes
  // its time, or only a part of it has come. It returns nothing when the list is whole.
  void explainGaps(std::function<QString()> reason) { missing_.explain(std::move(reason)); }
  // The reason for missing rows that the list shows now. When it has just become empty, `completed` follows.
  QString whyIncomplete();
  QString whyEmpty() const { return isEmpty() ? emptinessReason() : QString(); }

  // The heads, then every record in the order in which it was given, with hidden columns. Commas inside a field are
  // left out.
  QStringList csvLines() const;

 signals:
  // `id` is the column's. Buttons that can't be used send nothing.
  void cellClicked(int row, int id);
  void cellDoubleClicked(int row, int id);
  void cellTicked(int row, int id, bool on);
  void menuRequested(int row, int id, const QPoint& globalPos);
  // Other rows are selected, or the rows have changed and the same ones were selected again.
  void selectionMoved();
  void sorted();
  // No row is missing any more: see explainGaps.
  void completed();

 protected:
  explicit GridView(QWidget* parent);

  GridModel& rows() { return *model_; }
  const GridModel& rows() const { return *model_; }
  // Why there are no data, also for lists that show rows without them.
  QString emptinessReason() const { return whyEmpty_ ? whyEmpty_() : QString(); }
  void setColumns(std::vector<GridColumn> columns);
  void setRecords(std::vector<void*> records, GridModel::IsLinked isLinked);
  void applyChanges(std::vector<void*> changed, const GridModel::Belongs& belongs);
  // The user has hidden this record or taken note of it: its row is not held when the server has done so.
  void doNotHold(const void* record) { held_.doNotHold(record); }
  // The ground of each row by its record. Thin white lines part the rows.
  void setRowColours(std::function<QColor(const void*)> colour);
  virtual bool canSortBy(int column) const;
  virtual void applyFonts();  // after a change of the zoom level or of the language

  void dataChanged(const QModelIndex& first, const QModelIndex& last, const QList<int>& roles) override;
  void currentChanged(const QModelIndex& current, const QModelIndex& previous) override;
  void selectionChanged(const QItemSelection& selected, const QItemSelection& deselected) override;
  QModelIndex moveCursor(CursorAction action, Qt::KeyboardModifiers modifiers) override;
  int sizeHintForColumn(int column) const override;
  bool viewportEvent(QEvent* event) override;
  void resizeEvent(QResizeEvent* event) override;
  void paintEvent(QPaintEvent* event) override;
  void changeEvent(QEvent* event) override;
  void keyPressEvent(QKeyEvent* event) override;
  void mousePressEvent(QMouseEvent* event) override;
  void mouseMoveEvent(QMouseEvent* event) override;
  void mouseReleaseEvent(QMouseEvent* event) override;
  void mouseDoubleClickEvent(QMouseEvent* event) override;
  void contextMenuEvent(QContextMenuEvent* event) override;
  void focusInEvent(QFocusEvent* event) override;
  void focusOutEvent(QFocusEvent* event) override;
  void keyboardSearch(const QString&) override {}  // letters are hotkeys, and must not move the selection
  void scrollContentsBy(int dx, int dy) override;

 private:
  void chooseInPlace(const std::vector<int>& rows);
  void goBackToSelection();
  void keepingPlace(const std::function<void()>& change);
  void chooseAgain(const std::vector<const void*>& records, const void* current, int column);
  void holdWhileHandIsHere();
  void settleOnceHandHasLeft();
  void headClicked(int section);
  void showColumnMenu(const QPoint& pos);
  CellRef refOf(const QModelIndex& cell) const;
  CellLook::Kind kindOf(const CellRef& cell) const;
  void highlight(CellRef& which, const CellRef& cell);
  void highlightUnderMouse();
  void clickCell(const CellRef& cell);
  void updateFocusLine();
  int shownColumns() const;
  int currentColumn() const;  // that of the current cell, else the first one that is shown
  ColumnLayout layoutNow() const;
  int widthOfHead(int column) const;
  void measureHeads();
  void forEachCell(int column, const std::function<void(const CellLook&)>& look) const;
  void measure(int column);

  GridModel* model_;
  CellPainter* painter_;
  ColumnWidths* widths_;
  RowChoice choice_;
  HeldRows held_;
  MissingRows missing_;
  std::function<QString()> whyEmpty_;
  std::set<int> cut_;  // columns that were found too narrow while they were painted
  bool columnsFromZero_ = false;
  bool headerSorting_ = true;
  bool dragSelects_ = false;
  bool refilling_ = false;
  bool isSeen_ = false;       // false until the list is first painted: before, its window still arranges itself
  std::optional<int> gap_;    // where the selected row stood before it went: Up and Down go on from there
  int topBeforeEmptied_ = 0;  // the row at the top before all rows went by themselves
};
