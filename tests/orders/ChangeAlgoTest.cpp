#include <QCheckBox>
#include <QComboBox>

#include "orders/ChangeFixture.h"
#include "orders/change/COrderAlgoDlg.h"
#include "orders/change/COrderModifyAutoAlgoDlg.h"
#include "support/AlertWatch.h"

namespace {

class AlgoConditionsTest : public ChangeFixture {
 protected:
  AlgoConditionsTest() { gate.answers["ORDERS_ALGO_INSERT"] = gate.answers["ORDERS_ALGO_CANCEL"] = "<ANSWER/>"; }
  static QCheckBox& tick(const QWidget& dialog, const char* word) { return button<QCheckBox>(dialog, word); }
  // The new price of the condition in this row, counted from 0.
  static CFloatEdit& newPrice(const QWidget& dialog, int condition) {
    QList<CFloatEdit*> edits;
    for (CFloatEdit* edit : dialog.findChildren<CFloatEdit*>())
      if (edit->accessibleName() == u"Modify Price") edits << edit;
    return *edits.at(condition);
  }
};

TEST_F(AlgoConditionsTest, AConditionStartsFromTheMarketAndNeedsANewPrice) {
  COrderAlgoDlg dialog(order());
  show(dialog);
  EXPECT_EQ(told([&] { button(dialog, "Apply Modify").click(); }), "No Trigger Condition Selected");
  tick(dialog, "Best Bid").click();
  EXPECT_EQ(sent(), QStringList("SYMBOL_GET_MARKETPRICE"));
  settleAll();
  CFloatEdit& bid = field(dialog, "Best Bid");
  EXPECT_EQ(bid.value(), 41.25) << "the nominal price, without a quote service";
  EXPECT_EQ(dialog.focusWidget(), &bid);

  EXPECT_EQ(told([&] { button(dialog, "Apply Modify").click(); }), "No change in new Price");
  newPrice(dialog, 0).SetValue(41.3);
  EXPECT_EQ(told([&] { button(dialog, "Apply Modify").click(); }), "No Condition Selected");
  auto* comparator = dialog.findChild<QComboBox*>();
  EXPECT_EQ(dialog.focusWidget(), comparator);
  comparator->setCurrentIndex(3);
  EXPECT_TRUE(sent().isEmpty());
  EXPECT_EQ(told([&] { button(dialog, "Apply Modify").click(); }), "");
  const QString request = lastRequest("ORDERS_ALGO_INSERT");
  EXPECT_TRUE(request.startsWith(
      R"(<ORDERS_ALGO_INSERT OrderNo="88214" BestBid="41.2500" Comparator1="-1" ActPx1="41.3000" BestAsk="0.0000")"))
      << qPrintable(request);
  EXPECT_TRUE(request.endsWith(R"(StatusFlag="YNNNNN" />)")) << qPrintable(request);
  settleAll();
  EXPECT_EQ(dialog.result(), QDialog::Accepted);
}

TEST_F(AlgoConditionsTest, ALatePriceLeavesTheKeyboardWhereTheUserTypes) {
  COrderAlgoDlg dialog(order());
  show(dialog);
  tick(dialog, "Best Bid").click();
  CFloatEdit& wanted = newPrice(dialog, 0);
  wanted.setFocus();
  QTest::keyClicks(&wanted, "41");
  settleAll();
  EXPECT_EQ(field(dialog, "Best Bid").value(), 41.25);
  EXPECT_EQ(dialog.focusWidget(), &wanted);
}

TEST_F(AlgoConditionsTest, WhatIsNotTickedIsSentAsNothing) {
  COrderAlgoDlg dialog(order());
  show(dialog);
  tick(dialog, "Bid Price").click();
  settleAll();
  tick(dialog, "Bid Price").click();
  tick(dialog, "Ask Price").click();
  tick(dialog, "Ask Price").click();
  settleAll();
  EXPECT_EQ(field(dialog, "Ask Price").value(), 0) << "an answer that comes too late";
  tick(dialog, "Traded Qty (B) >=").click();
  settleAll();
  EXPECT_EQ(told([&] { button(dialog, "Apply Modify").click(); }), "Please fill-in Quantity");
  field(dialog, "Traded Qty (B) >=").SetValue(10000);
  newPrice(dialog, 4).SetValue(41.3);
  button(dialog, "Apply Modify").click();
  const QString request = lastRequest("ORDERS_ALGO_INSERT");
  for (const char* part : {R"(Comparator1="0")", R"(BidPx="0.0000" AtBestBid="N" BidQty="0" Comparator3="-1")",
                           R"(TradeQtyBid="10000" ActPx5="41.3000")", R"(StatusFlag="NNNNYN")"})
    EXPECT_TRUE(request.contains(QLatin1String(part))) << part << '\n' << qPrintable(request);
}

TEST_F(AlgoConditionsTest, EnterLeadsThroughAllThatAConditionNeedsAndOnToApply) {
  COrderAlgoDlg dialog(order());
  show(dialog);
  const struct {
    const char* condition;
    std::vector<QWidget*> stops;
  } cases[] = {
      {"Best Bid", {dialog.findChild<QComboBox*>(), &newPrice(dialog, 0)}},
      {"Bid Price", {&field(dialog, "Bid (Q) Qty <="), &newPrice(dialog, 2)}},
      {"Traded Qty (A) >=", {&newPrice(dialog, 5), &button(dialog, "Apply Modify")}},
  };
  for (const auto& c : cases) {
    tick(dialog, c.condition).click();
    settleAll();
    for (const QWidget* stop : c.stops) {
      pressIn(dialog, Qt::Key_Return);
      EXPECT_EQ(dialog.focusWidget(), stop) << c.condition;
      if (dialog.focusWidget() != stop) break;  // on a button, Enter would act
    }
  }
}

TEST_F(AlgoConditionsTest, AWaitingConditionIsShownAndCanBeEnded) {
  pushOrder("PUSH_ORD_ALG_NEW",
            "SeqNo='3' Status='0' StatusFlag='NNYNNN' BidPx='41.1' BidQty='20000' AtBestBid='Y' ActPx3='41.5'");
  ASSERT_TRUE(order().GetActiveAlgo());
  COrderAlgoDlg dialog(order());
  show(dialog);
  EXPECT_TRUE(tick(dialog, "Bid Price").isChecked());
  EXPECT_FALSE(tick(dialog, "Bid Price").isEnabled());
  EXPECT_TRUE(tick(dialog, "At Best Bid").isChecked());
  EXPECT_EQ(field(dialog, "Bid (Q) Qty <=").value(), 20000);
  EXPECT_TRUE(field(dialog, "Bid Price").isReadOnly());
  button(dialog, "Terminate").click();
  EXPECT_EQ(lastRequest("ORDERS_ALGO_CANCEL"), R"(<ORDERS_ALGO_CANCEL OrderNo="88214" SeqNo="3" />)");
}

TEST_F(AlgoConditionsTest, AfterTheServersRefusalItIsClosed) {
  gate.answers["ORDERS_ALGO_CANCEL"] = "<ERRORS><ROW ErrNo='1' ErrDesc='too late'/></ERRORS>";
  pushOrder("PUSH_ORD_ALG_NEW", "SeqNo='3' Status='0' StatusFlag='NNNNYN' TradeQtyBid='500' ActPx5='41.5'");
  COrderAlgoDlg dialog(order());
  show(dialog);
  button(dialog, "Terminate").click();
  AlertWatch alerts;
  settleAll();
  EXPECT_TRUE(alerts.take().join(u' ').contains(u"too late"));
  EXPECT_FALSE(dialog.isVisible());
}

class AutoAlgoTest : public ChangeFixture {
 protected:
  AutoAlgoTest() {
    app.m_nUserLevel = 2;
    gate.answers["ORDERS_MODIFY_AUTO_ALGO"] = "<ANSWER/>";
    // Automatic, without a loop
    setOrder({{"StatusFlag", "NNN0" + std::string(20, 'N') + "PNNNNNY"}, {"SSpd", "3"}, {"MxLp", "0"}});
  }
  static constexpr char kBuySpread[] = "Buy Spread relative to the last sold price";
  static constexpr char kSellSpread[] = "Sell Spread relative to the last bought price";
  static constexpr char kLoop[] = "Loop (max 99)";
};

TEST_F(AutoAlgoTest, NothingIsSentWithoutAChange) {
  COrderModifyAutoAlgoDlg dialog(order());
  show(dialog);
  button(dialog, "Confirm").click();
  EXPECT_FALSE(dialog.isVisible());
  EXPECT_EQ(dialog.result(), QDialog::Rejected);
  EXPECT_TRUE(gate.requests.isEmpty());
}

TEST_F(AutoAlgoTest, EnterLeadsPastATickBoxOnToConfirm) {
  platform::TestClock clock;
  COrderModifyAutoAlgoDlg dialog(order());
  show(dialog);
  field(dialog, kSellSpread).setFocus();
  for (int i = 0; i < 9 && dialog.focusWidget() != &button(dialog, "Confirm"); ++i) pressIn(dialog, Qt::Key_Return);
  EXPECT_EQ(dialog.focusWidget(), &button(dialog, "Confirm"));
}

TEST_F(AutoAlgoTest, ALoopNeedsBothSpreads) {
  COrderModifyAutoAlgoDlg dialog(order());
  show(dialog);
  CFloatEdit &buy = field(dialog, kBuySpread), &sell = field(dialog, kSellSpread), &loops = field(dialog, kLoop);
  EXPECT_FALSE(buy.isEnabled()) << "it is bought once";
  button<QCheckBox>(dialog, kLoop).click();
  EXPECT_EQ(loops.value(), 2);
  const struct {
    double buy, sell, loops;
    const char* text;
    CFloatEdit* field;
  } cases[] = {{0, 3, 5, "Buy Spread cannot be zero", &buy},
               {1, 0, 5, "Sell Spread cannot be zero", &sell},
               {25, 3, 5, "Buy Spread cannot greater than 24", &buy},
               {1, 25, 5, "Sell Spread cannot greater than 24", &sell},
               {1, 3, 1, "Loop cannot less than 2", &loops},
               {1, 3, 100, "Loop cannot greater than 99", &loops}};
  for (const auto& c : cases) {
    buy.SetValue(c.buy);
    sell.SetValue(c.sell);
    loops.SetValue(c.loops);
    EXPECT_EQ(told([&] { button(dialog, "Confirm").click(); }), c.text);
    EXPECT_EQ(dialog.focusWidget(), c.field) << c.text;
  }
  loops.SetValue(0);
  loops.setFocus();
  for (int i = 0; i < 3; ++i) pressIn(dialog, Qt::Key_Up);
  pressIn(dialog, Qt::Key_Down);
  pressIn(dialog, Qt::Key_Down);
  EXPECT_EQ(loops.value(), 2) << "one round is no loop";
  button(dialog, "Confirm").click();
  EXPECT_EQ(lastRequest("ORDERS_MODIFY_AUTO_ALGO"),
            R"(<ORDERS_MODIFY_AUTO_ALGO OrderNo="88215" BuySpread="1" SellSpread="3" PartialFill="N" Loop="Y" )"
            R"(MaxLoop="2" AlgoBestPx="0.0000" AlgoModifyPx="0.0000" />)");
}

TEST_F(AutoAlgoTest, PartialFillsExcludeALoop) {
  COrderModifyAutoAlgoDlg dialog(order());
  show(dialog);
  button<QCheckBox>(dialog, "Partial Fill").click();
  EXPECT_FALSE(button<QCheckBox>(dialog, kLoop).isEnabled());
  button<QCheckBox>(dialog, "Best Bid").click();
  EXPECT_EQ(field(dialog, "Best Bid").value(), 41.2) << "a tick below the order's price";
  EXPECT_EQ(field(dialog, "Modify Px").value(), 41.25);
  button(dialog, "Confirm").click();
  EXPECT_TRUE(lastRequest("ORDERS_MODIFY_AUTO_ALGO")
                  .contains(R"(PartialFill="Y" Loop="N" MaxLoop="1" AlgoBestPx="41.2000" AlgoModifyPx="41.2500")"));
}

}  // namespace
