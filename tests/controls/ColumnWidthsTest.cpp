// Who gets how much of a list's width.
#include <gtest/gtest.h>

#include <QApplication>
#include <QHeaderView>

#include "controls/grid/GridTraits.h"
#include "controls/grid/RecordGrid.h"

namespace {

struct Holding {
  QString code, name, value;
};

enum { CodeColumn, NameColumn, ValueColumn };

std::vector<ColumnSpec<Holding>> holdingColumns() {
  return {{.id = CodeColumn, .title = QStringLiteral("Code"), .width = 50, .text = &Holding::code},
          {.id = NameColumn, .title = QStringLiteral("Name"), .width = 80, .text = &Holding::name},
          {.id = ValueColumn,
           .title = QStringLiteral("Value"),
           .width = 60,
           .align = Qt::AlignRight,
           .text = &Holding::value}};
}

class ColumnWidthsTest : public testing::Test {
 protected:
  ColumnWidthsTest() {
    grid.setColumns(holdingColumns());
    resize(300);
    grid.show();
  }

  void resize(int width) {
    grid.resize(width, 200);
    grid.grab();
  }
  void show(const Holding& holding) {
    grid.setValues({holding});
    grid.grab();
  }
  int needed(int column) const { return static_cast<const QAbstractItemView&>(grid).sizeHintForColumn(column); }
  std::vector<int> widths() const {
    return {grid.columnWidth(CodeColumn), grid.columnWidth(NameColumn), grid.columnWidth(ValueColumn)};
  }

  RecordGrid<Holding> grid;
};

const QString kLongName = QStringLiteral("PEARL RIVER POWER AND LIGHT COMPANY");

}  // namespace

TEST_F(ColumnWidthsTest, OnlyWordsAreCutShort) {
  resize(200);
  show({"GRNG7A123000", kLongName, "123,456,789.00"});
  EXPECT_EQ(widths(), (std::vector{needed(CodeColumn), 80, needed(ValueColumn)}));
  EXPECT_GT(needed(NameColumn), 80);
  show({"1", "A", "1"});
  EXPECT_GT(grid.columnWidth(ValueColumn), 60) << "it does not shrink under the eyes of the reader";
}

TEST_F(ColumnWidthsTest, ANameTakesTheRoomThatIsLeftButNoMore) {
  show({"1", kLongName, "1"});
  EXPECT_EQ(widths(), (std::vector{50, 300 - 50 - 60, 60}));
  resize(900);
  EXPECT_EQ(widths(), (std::vector{50, needed(NameColumn), 60}));
  resize(200);
  EXPECT_EQ(widths(), (std::vector{50, 90, 60}));
  EXPECT_EQ(grid.columnLayout(), "Col_0,1,50;Col_1,2,80;Col_2,3,60;Level,S;");
}

TEST_F(ColumnWidthsTest, WhatIsKeptIsTheSameAtEveryLevel) {
  show({"1", kLongName, "123,456,789.00"});
  grid.setColumnWidth(CodeColumn, 70);
  const QString kept = grid.columnLayout();
  for (const int level : {2, 1, 0, 2}) {
    grid.setZoom(level);
    grid.grab();
    EXPECT_EQ(grid.columnLayout(), kept) << level;
    grid.restoreColumnLayout(kept);
    EXPECT_EQ(grid.columnLayout(), kept) << level;
  }
  EXPECT_EQ(grid.columnWidth(CodeColumn), 70 * 21 / 12 + 1);
}

TEST_F(ColumnWidthsTest, AnEarlyLayoutHasTheWidthsOfItsLevel) {
  grid.setZoom(2);
  grid.restoreColumnLayout("Col_0,1,105;Col_1,3,140;");
  EXPECT_EQ(grid.columnWidth(CodeColumn), 105);
  EXPECT_EQ(grid.columnWidth(ValueColumn), 140);
  grid.setZoom(0);
  EXPECT_EQ(grid.columnLayout(), "Col_0,1,60;Col_1,3,80;Level,S;");
}

TEST_F(ColumnWidthsTest, AHeadIsWholeUntilTheUserWantsItNarrower) {
  auto columns = holdingColumns();
  columns[ValueColumn].title = QStringLiteral("Market value");
  grid.setColumns(columns);
  resize(100);
  const int head = grid.columnWidth(ValueColumn);
  EXPECT_GT(head, 70);
  grid.setZoom(1);
  EXPECT_GT(grid.columnWidth(ValueColumn), head);
  grid.setZoom(0);
  EXPECT_EQ(grid.columnWidth(ValueColumn), head);
  EXPECT_EQ(grid.ownWidth(ValueColumn), 60);
  grid.setColumnWidth(ValueColumn, 70);
  grid.setZoom(0);
  EXPECT_EQ(grid.columnWidth(ValueColumn), 70);
}
