#include <gtest/gtest.h>

#include <QApplication>
#include <QHeaderView>
#include <QScrollBar>
#include <QTest>

#include "controls/list/CMultilineList.h"

namespace {

struct Quiz : testing::Test {
  Quiz() {
    list.SetSize(3, 20);
    list.SetColumn(0, "Question", CMultilineList::Text, 200);
    list.SetColumn(1, "Yes", CMultilineList::Option, 70);
    list.SetColumn(2, "Do", CMultilineList::Button, 70);
    for (int row = 0; row < 20; ++row) {
      list.SetItemText(0, row, row == 3 ? QString(" long question").repeated(12) : "Short?");
      list.SetItemText(1, row, "Yes");
    }
    list.SetItemText(2, 0, "Go");
    list.resize(400, 160);
    list.show();
    QApplication::processEvents();
    QObject::connect(&list, &CMultilineList::linkClicked,
                     [this](int row, int column) { clicked << QString("%1,%2").arg(row).arg(column); });
  }
  void click(int row, int column, QPoint off = {}) {
    const QPoint at = list.visualRect(list.model()->index(row, column)).center() + off;
    QTest::mouseClick(list.viewport(), Qt::LeftButton, {}, at);
  }
  CMultilineList list;
  QStringList clicked;
};

}  // namespace

TEST_F(Quiz, RowsAreAsHighAsTheirText) {
  EXPECT_EQ(list.rowHeight(0), list.rowHeight(1));
  EXPECT_GT(list.rowHeight(3), 3 * list.fontMetrics().height());
  const int before = list.rowHeight(3);
  list.setColumnWidth(0, 600);  // as by dragging the head
  QApplication::processEvents();
  EXPECT_LT(list.rowHeight(3), before);
}

TEST_F(Quiz, ClicksActOnWhatIsDrawn) {
  click(0, 0);
  click(0, 2);
  click(1, 1, {-32, 0});  // beside the option
  EXPECT_EQ(list.currentRow(), 1);
  EXPECT_EQ(clicked.join(' '), "0,2");
  list.verticalScrollBar()->setValue(list.verticalScrollBar()->maximum());
  click(18, 1);
  EXPECT_EQ(list.currentRow(), 18);
  QTest::keyClick(&list, Qt::Key_Space);
  EXPECT_EQ(clicked.join(' '), "0,2 18,1 18,1");
}

TEST_F(Quiz, TheSameHeadingLeavesTheColumnAsItIs) {
  list.SetColumn(0, "Question", CMultilineList::Text, 90);
  EXPECT_EQ(list.columnWidth(0), 200);
  list.SetColumn(0, "Other", CMultilineList::Text, 90);
  EXPECT_EQ(list.columnWidth(0), 90);
}

TEST_F(Quiz, ForgetsWhatIsCutOff) {
  list.SetItemCheck(1, 2, true);
  EXPECT_TRUE(list.GetItemCheck(1, 2));
  list.SetItemText(1, 2, "Yes");
  EXPECT_TRUE(list.GetItemCheck(1, 2));
  list.SetItemText(1, 2, "No");
  EXPECT_FALSE(list.GetItemCheck(1, 2));

  list.SetItemCheck(1, 2, true);
  list.SetItemData(19, 5);
  list.SetSize(1, 10);
  EXPECT_FALSE(list.GetItemData(19).isValid());
  list.SetSize(3, 20);
  EXPECT_FALSE(list.GetItemCheck(1, 2));
  EXPECT_EQ(list.columnWidth(2), 100);
  click(0, 2);
  EXPECT_TRUE(clicked.isEmpty());
}
