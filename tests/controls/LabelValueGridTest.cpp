#include <gtest/gtest.h>

#include <QScrollBar>

#include "controls/grid/LabelValueGrid.h"

namespace {

struct Balance {
  QString currency, ledger;
};
const std::vector<LabelValue<Balance>> kFields = {{QString("Currency"), &Balance::currency},
                                                  {QString("A rather long word for the ledger"), &Balance::ledger}};
const Balance kDollars{"HKD", "-1,234,567,890.00"}, kYuan{"CNY", "5.00"};

TEST(LabelValueGrid, HasAColumnForEachRecordAndNeverCutsAFigure) {
  LabelValueGrid grid;
  grid.setRecords(kFields, std::vector{&kDollars, &kYuan});
  grid.show();
  EXPECT_EQ(grid.model()->index(0, 2).data(), "CNY");
  for (const int width : {600, 300, 150}) {
    grid.resize(width, 200);
    EXPECT_GE(grid.columnWidth(1), static_cast<QAbstractItemView&>(grid).sizeHintForColumn(1)) << width;
  }
  grid.resize(600, 200);
  grid.setRecords(kFields, std::vector{&kYuan});
  EXPECT_EQ(grid.model()->columnCount(), 2);
  EXPECT_EQ(grid.columnWidth(0) + grid.columnWidth(1), grid.viewport()->width());
}

TEST(LabelValueGrid, InAFormItIsAsHighAsItsRowsAtEveryZoomLevel) {
  LabelValueGrid grid;
  grid.fitToRows();
  grid.setRecords(kFields, std::vector{&kYuan});
  grid.setZoom(2);
  grid.resize(grid.sizeHint());
  grid.show();
  EXPECT_EQ(grid.viewport()->height(), grid.rowHeight(0) + grid.rowHeight(1));
}

}  // namespace
