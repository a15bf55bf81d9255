// Every list of the program. What it shows comes from a table of columns and from records that live elsewhere; views
// use it through RecordGrid, which knows the records' type.
//
// Sorted columns, selected records and the place in the list outlive a refill. The keyboard reaches everything: arrows,
// Home and End move the selection, Left and Right the cell that Space acts on. Alt with Up or Down sorts by that cell's
// column. The menu key opens the row's menu, and with Ctrl that of the columns.
//
// While the user's hand is at work in the list's window (platform/windows/Hand.h), it is held: the rows stay where they
// are. Figures change in place, new rows come last, and those that have no place here any more linger. What the user
// does to the list themselves, as by sorting it, shows at once.
#pragma once

#include <QTableView>

#include <chrono>
#include <optional>
#include <set>

#include "controls/grid/CellPainter.h"
#include "controls/grid/GridModel.h"
#include "platform/Clock.h"
#include "platform/UsersTurn.h"

class ColumnWidths;
struct ColumnLayout;

// Why a list is empty, where its first rows would be.
void paintInPlaceOfRows(QPainter& painter, const QRect& room, const QString& sentence);

class GridView : public QTableView {
  Q_OBJECT
 public:
  // Zoom levels S, M and L are 0, 1 and 2. Widths grow with the text.
  void setZoom(int level);
  // The heads and two rows.
  QSize minimumSizeHint() const override;
  int zoom() const { return painter_->zoom; }
  // The same as the layout part of a window tells it: -1, 20 and 25 stand for S, M and L.
  void SetFontScale(int cellFontHeight, double factor);

  // Every second row wears the band of the window around it, or this one.
  void setBands(const QColor& band);

  // Columns are named by their ids.
  void sortBy(int id, Qt::SortOrder order);
  int sortId() const;  // -1: as given
  Qt::SortOrder sortOrder() const { return model_->sortOrder(); }
  void setHeaderSorting(bool on) { headerSorting_ = on; }
  // Texts in another language: heads now, cells as they are painted.
  void retranslate();
  void setColumnShown(int id, bool shown);  // the last one stays
  // To their contents and heads; the last column keeps its width.
  void fitColumns();
  // What a column has of its own, in pixels of level S; on screen it may be wider. A hidden column keeps it.
  int ownWidth(int column) const;
  void setOwnWidth(int column, int width);
  // Account settings number the columns of this list from 0, unlike those of others.
  void saveColumnsFromZero() { columnsFromZero_ = true; }
  // The layout as account settings keep it. Set the zoom level before an early layout is restored: its widths are those
  // of the level at which it was saved.
  QString columnLayout() const;
  void restoreColumnLayout(const QString& text);
  void resetColumns();

  // While locked, traits draw the buttons that would act on a row without life.
  void setActionsLocked(bool locked);
  // A press that is held and moved selects the rows on its way.
  void setDragSelects(bool on) { dragSelects_ = on; }

  // Which row has come to a place: longer than elsewhere, since the hand may have set out from another window.
  static constexpr std::chrono::milliseconds kTimeToSee{1500};

  std::vector<int> selectedRows() const;  // from top to bottom
  void choose(int row);                   // selects it alone and shows it
  // With so much of its height in sight.
  static bool isReadable(int part, int row) { return part * 3 >= row * 2; }
  // What the user has selected here before. When they turn to it, as by a tab, it is the first row alone, and is shown.
  // When the rows have come again by themselves, it is all of them, and the list stays under the hand.
  void chooseAsBefore(const std::vector<int>& rows);
  void scrollTo(const QModelIndex& index, ScrollHint hint = EnsureVisible) override;
  // The user may mean another row than the selected one: another stood there as they reached for it, or their last
  // click here was lost. What acts on it asks first.
  bool isChoiceDoubtful() const { return isDoubtful_; }
  void trustChoice() { isDoubtful_ = false; }  // they have been asked
  // The user has selected what is selected, if anything is, and chooseFirstIfNone has not.
  bool isChosenByUser() const { return isChosenByUser_; }
  // For a list that has just come up, and after what the user has done to the selected row. When that goes by itself,
  // nothing is selected in its place: the next key would act on what nobody has chosen. Rows that come above push this
  // one down: what is new stays in sight, until the user selects something.
  void chooseFirstIfNone();
  // Rows whose records are gone go by themselves when they are next painted; this does it at once.
  void dropUnlinked();
  // Holds the rows no longer: all that has waited shows.
  void settle();
  bool isEmpty() const { return model_->rowCount() == 0; }

  // What stands in place of the rows while there are none, so that a list that has not come does not look like one
  // without entries. Asked whenever the empty list is painted; empty: there is really nothing.
  void explainEmptiness(std::function<QString()> reason) { whyEmpty_ = std::move(reason); }
  // The same while only some of the rows have come again after that, or when the answer to a refresh takes its time: it
  // stands below the rows.
  void explainGaps(std::function<QString()> reason) { whyIncomplete_ = std::move(reason); }
  QString whyIncomplete();
  QString whyEmpty() const { return isEmpty() ? emptinessReason() : QString(); }

  // Heads, then every row in the order in which it was given, hidden columns too. Fields are joined by commas, and
  // lose their own.
  QStringList csvLines() const;

 signals:
  // A button that cannot act is not clicked. `id` is the column's.
  void cellClicked(int row, int id);
  void cellDoubleClicked(int row, int id);
  void cellTicked(int row, int id, bool on);
  void menuRequested(int row, int id, const QPoint& globalPos);
  // Another selection, or the same one after a refill: by hand or by code.
  void selectionMoved();
  void sorted();
  // The last rows have come: see explainGaps.
  void completed();

 protected:
  explicit GridView(QWidget* parent);

  GridModel& rows() { return *model_; }
  const GridModel& rows() const { return *model_; }
  // For lists whose rows stand there without data, too.
  QString emptinessReason() const { return whyEmpty_ ? whyEmpty_() : QString(); }
  void setColumns(std::vector<GridColumn> columns);
  void setRecords(std::vector<void*> records, GridModel::IsLinked isLinked);
  void applyChanges(std::vector<void*> changed, const GridModel::Belongs& belongs);
  // The user has just made it: that its row moves the others surprises nobody.
  void expect(const void* record) { expected_ = record; }
  // The user has put it away: its row does not linger.
  void letGo(const void* record) { letGo_.insert(record); }
  // Gives each row its colour, and parts them with thin white lines.
  void setRowColours(std::function<QColor(const void*)> colour);
  virtual bool canSortBy(int column) const;
  virtual void applyFonts();  // after a change of the zoom level or of the language

  void dataChanged(const QModelIndex& first, const QModelIndex& last, const QList<int>& roles) override;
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
  void keepingPlace(const std::function<void()>& change);
  void chooseAgain(const std::vector<const void*>& records, const void* current, int column);
  void holdWhileHandIsHere();
  void settleOnceHandHasLeft();
  bool staysForUser(const void* record) const;
  void linger(void* record);
  std::vector<const void*> rowsInSight() const;
  void noteMovedRows();
  bool hasJustMoved(int row) const;
  void headClicked(int section);
  void showColumnMenu(const QPoint& pos);
  CellRef refOf(const QModelIndex& cell) const;
  CellLook::Kind kindOf(const CellRef& cell) const;
  void point(CellRef& which, const CellRef& cell);
  void act(const CellRef& cell);
  void pointAgain();
  void aim(const QPoint& hand);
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
  std::function<QString()> whyEmpty_, whyIncomplete_;
  bool hasGaps_ = false;
  std::chrono::milliseconds incompleteSince_{};
  platform::Timer showsGaps_;
  std::set<int> cut_;  // columns that were found too narrow while they were painted
  bool columnsFromZero_ = false;
  bool headerSorting_ = true;
  bool dragSelects_ = false;
  bool refilling_ = false;
  bool isSeen_ = false;  // until it is painted, its window arranges itself

  bool isHeld_ = false;
  std::vector<void*> lingering_;
  std::set<const void*> letGo_;
  bool isChosenByUser_ = false;        // what is selected: it stays in sight when others push it away
  std::optional<int> gap_;             // where it stood, when it has gone: the arrows go on from there
  int topBefore_ = 0;                  // the row at the top before all went by themselves
  std::vector<const void*> rowsSeen_;  // those in sight before the last change, or before all went
  const void* expected_ = nullptr;
  std::vector<std::chrono::milliseconds> movedAt_;  // when another row has come to each place in sight by itself
  bool isDoubtful_ = false;
  struct {
    QPoint hand, spot;  // on the screen: where the mouse is, and where it came to rest
    const void* record = nullptr;
  } aim_;  // the row that has stood there then
};
