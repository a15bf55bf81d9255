// The row that stands for all the orders that a big one was split into.
#include "ModelTest.h"

using namespace Qt::StringLiterals;

class CombinedOrderTest : public ModelTest {
 protected:
  CombinedOrderTest() {
    load();
    model.orders.Clear();
    model.orders.SetGroupingEnabled(true);
  }
  void add(int number, const QString& terms) {
    file(
        "ORDERS_LISTBYACCOUNTID",
        u"<ANSWERS><ROW OrderNo='%1' ROrderNo='7' Exchange='HKG' Side='B' StatusFlag='%2Y' VersionNo='1' %3/></ANSWERS>"_s
            .arg(number)
            .arg(QString(23, u'N'), terms)
            .toUtf8());
  }
  std::string listed() const {
    QStringList numbers;
    for (const COrders* order : model.orders.GetZoneOrders("ZoneA"))
      numbers << (order->IsGroupSummary ? u'*' + order->OrderNo : order->OrderNo);
    return numbers.join(u' ').toStdString();
  }
  const COrders& whole() const { return *model.orders.GetOrderGroup("7")->Summary; }
};

TEST_F(CombinedOrderTest, TheStepsOfAnAutomatedOrderAreChangedPartByPart) {
  const QString automated = QString(23, u'N') + u"YPNNNNNY"_s;
  file("ORDERS_LISTBYACCOUNTID",
       u"<ANSWERS><ROW OrderNo='7' Exchange='HKG' Status='301' StatusFlag='%1'/></ANSWERS>"_s.arg(automated).toUtf8());
  EXPECT_TRUE(model.orders.GetOrder("7")->CanModifyAutoAlgo);
  EXPECT_FALSE(whole().CanModifyAutoAlgo);
}

TEST_F(CombinedOrderTest, ItsStatusIsThatOfThePartThatHasComeFurthest) {
  const struct {
    const char* parts[2];
    int status;
    double price, quantity;
    bool canCancel;
  } cases[] = {
      {{"Status='301' Price='5' OrderQty='300'", "Status='601' Price='6' OrderQty='500' CumQty='100'"},
       601,
       6,
       800,
       true},
      {{"Status='801' Price='5' OrderQty='300' CumQty='300'", "Status='301' Price='6' OrderQty='500'"},
       601,
       6,
       800,
       true},
      {{"Status='801' Price='5' OrderQty='300' CumQty='300'", "Status='311' Price='6' OrderQty='500'"},
       611,
       6,
       800,
       true},
      {{"Status='402' Price='5' OrderQty='300'", "Status='321' Price='6' OrderQty='500'"}, 321, 6, 500, true},
      {{"Status='402' Price='5' OrderQty='300'", "Status='801' Price='6' OrderQty='500' CumQty='500'"},
       801,
       6,
       500,
       false},
      {{"Status='402' Price='5' OrderQty='300'", "Status='401' Price='6' OrderQty='500'"}, 401, 6, 800, false},
  };
  for (const auto& c : cases) {
    model.orders.Clear();
    for (int i = 0; i < 2; ++i) add(7 + i, QLatin1String(c.parts[i]));
    EXPECT_EQ(whole().Status, c.status) << c.parts[0] << c.parts[1];
    EXPECT_EQ(whole().Price, c.price);
    EXPECT_EQ(whole().OrderQty, c.quantity);
    EXPECT_EQ(whole().CanCancel, c.canCancel);
  }
}

TEST_F(CombinedOrderTest, ASecondReductionStartsFromWhatTheFirstHasLeft) {
  add(7, u"Status='301' Price='5' OrderQty='15000' LeaveQty='15000'"_s);
  add(8, u"Status='301' Price='5' OrderQty='1000' LeaveQty='1000'"_s);
  const CombinedOrder& group = *model.orders.GetOrderGroup("7");
  EXPECT_EQ(group.PlanQtyReduction(500), (std::vector<QtyPlanEntry>{{"7", 0, 0}, {"8", 500, 5}}));
  push("<ANSWER API='PUSH_ORD_MOD_APP' OrderNo='7' VersionNo='2' Status='402' Price='5' OrderQty='15000'/>");
  push(
      "<ANSWER API='PUSH_ORD_MOD_APP' OrderNo='8' VersionNo='2' Status='301' Price='5' OrderQty='500' "
      "LeaveQty='500'/>");
  EXPECT_EQ(whole().OrderQty, 500);
  EXPECT_EQ(group.PlanQtyReduction(400), (std::vector<QtyPlanEntry>{{"8", 400, 5}}));
}

TEST_F(CombinedOrderTest, ARefusalOfOnePartIsSeenInItsRow) {
  add(7, u"Status='301' OrderQty='300'"_s);
  add(8, u"Status='201' OrderQty='500'"_s);
  push("<ANSWER API='PUSH_ORD_REJ' OrderNo='8' VersionNo='2' Status='401' OrderQty='500' RejectReason='NO'/>");
  EXPECT_TRUE(whole().NeedsAttention);
  EXPECT_EQ(whole().RejectReason, "NO");
  EXPECT_EQ(whole().Status, 301);
}

// The first part may have ended on an earlier day, so that the server does not list it any more.
TEST_F(CombinedOrderTest, StandsInTheListWhileAnyPartDoesAndWheneverTheyAreCombined) {
  add(9, u"Status='301' OrderQty='300'"_s);
  add(8, u"Status='301' OrderQty='500'"_s);
  add(20, u"Status='301' ROrderNo='20'"_s);
  EXPECT_EQ(listed(), "*8 *20");
  EXPECT_EQ(model.orders.GetDisplayOrder("8"), &whole());
  EXPECT_EQ(model.orders.GetDisplayOrder("7"), &whole());
  model.orders.SetGroupingEnabled(false);
  EXPECT_EQ(listed(), "9 8 20");
  EXPECT_EQ(model.orders.GetDisplayOrder("8"), model.orders.GetOrder("8"));
  model.orders.SetGroupingEnabled(true);
  EXPECT_EQ(listed(), "*8 *20");
}
