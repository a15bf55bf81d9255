#include <gtest/gtest.h>

#include <QApplication>
#include <QHeaderView>
#include <QMenu>

#include "controls/grid/orders/CGridOrderBook.h"
#include "controls/grid/orders/OrderTraits.h"
#include "core/XmlNode.h"
#include "model/storages/CMainStorage.h"
#include "support/FakeModelHost.h"

namespace {

enum { First = 7, Side = 3, Ordered = 28 };

struct OrderGridTest : testing::Test, COrderBookList {
  OrderGridTest() {
    CApiReplyData reply;
    reply.API = "ORDERS_LISTBYACCOUNTID";
    reply.element = XmlNode::parse(QByteArray(R"(<ANSWERS>
        <ROW OrderNo="1" Side="B" Status="301" OrderDateTime="20261228100000"/>
        <ROW OrderNo="2" Side="S" Status="801" OrderDateTime="20261227100000"/></ANSWERS>)"));
    model.RouteApiMessage(reply);
    buy = model.orders.GetOrder("1");
    sell = model.orders.GetOrder("2");
    grid.setColumns({{.id = First, .trait = CGridColumnTraitOrderSide{}},
                     {.id = Side, .trait = CGridColumnTraitOrderSide{}},
                     {.id = Ordered, .trait = CGridColumnTraitOrdersDateTime{Ordered}}});
    grid.setRecords({buy, sell});
    grid.resize(400, 100);
    grid.show();
  }
  QString GetCellText(const COrders&, int) const override { return {}; }
  void runAction(const QString& word) override {
    if (word == u"CANCEL") cancelled = grid.selectedRecords();
  }

  QMenu* menuOf(int row) {
    grid.choose(row);
    emit grid.menuRequested(row, Side, {});
    return qobject_cast<QMenu*>(QApplication::activePopupWidget());
  }

  FakeModelHost host;
  CMainStorage model;
  COrders *buy, *sell;
  CGridOrderBook grid{*this};
  std::vector<COrders*> cancelled;
};

}  // namespace

TEST_F(OrderGridTest, RowsWearTheirSideAndSortByWhatIsBehindTheText) {
  const QImage picture = grid.viewport()->grab().toImage();
  EXPECT_EQ(picture.pixelColor(200, 10), QColor(190, 240, 255));
  EXPECT_EQ(picture.pixelColor(200, 30), QColor(230, 158, 150));

  emit grid.horizontalHeader()->sectionClicked(0);  // the first column never sorts
  EXPECT_EQ(grid.record(0), buy);
  for (const int column : {1, 2}) {
    emit grid.horizontalHeader()->sectionClicked(column);
    EXPECT_EQ(grid.record(0), sell) << column;
  }
  EXPECT_EQ(GetColumnAt(3), Ordered);
  EXPECT_EQ(GetColumnAt(4), -1);
  EXPECT_EQ(FindColumn(Side), 2);
}

TEST_F(OrderGridTest, TheMenuOffersWhatTheOrderAllowsAndNeverActsOnAnother) {
  QMenu* menu = menuOf(1);
  ASSERT_TRUE(menu);
  EXPECT_FALSE(menu->actions()[1]->isEnabled());  // it is filled
  menu->close();

  menu = menuOf(0);
  grid.setRecords({sell, buy});
  ASSERT_TRUE(menu->isVisible());
  menu->actions()[1]->trigger();
  EXPECT_EQ(cancelled, std::vector{buy});
  grid.setRecords({sell});
  EXPECT_FALSE(menu->isVisible());

  grid.setRecords({sell, buy});
  grid.selectAll();
  emit grid.menuRequested(1, Side, {});
  menu = qobject_cast<QMenu*>(QApplication::activePopupWidget());
  ASSERT_TRUE(menu);
  for (const auto& [entry, isOffered] : {std::pair(0, false), {1, true}, {2, false}})
    EXPECT_EQ(menu->actions()[entry]->isEnabled(), isOffered) << "of the entries, only Cancel is for several orders";
}
