#include "controls/grid/GridView.h"
#include "orders/ChangeFixture.h"
#include "orders/UsMarket.h"
#include "orders/change/CFillAvgView.h"
#include "orders/change/COrderModifyGlobalDlg.h"

namespace {

class ChangeGlobalOrderTest : public ChangeFixture {
 protected:
  ChangeGlobalOrderTest() {
    for (const auto& [request, answer] : kUsMarket) file(request, answer);
    setUsOrder();
    gate.requests.clear();
  }
  COrders& setUsOrder(Terms terms = {}) {
    terms.merge(Terms{{"Exchange", "USEX"}, {"Symbol", "AAPL"}, {"OrdType", "PL"}, {"Price", "214.36"}});
    return setOrder(terms);
  }
  static void confirm(QWidget& dialog) { button(dialog, "Confirm").click(); }
};

TEST_F(ChangeGlobalOrderTest, HasFixedKeysAndSendsWithoutATrigger) {
  bindKey("F5", "ORDSUBMIT");
  COrderModifyGlobalDlg dialog(setUsOrder({{"StatusFlag", "NNN1"}, {"TriggerPx", "210"}}), {});
  dialog.setModal(true);
  show(dialog);
  EXPECT_FALSE(has(dialog, "New Trigger Px"));
  CFloatEdit& quantity = field(dialog, "Quantity");
  pressIn(dialog, Qt::Key_Up, Qt::ControlModifier);
  EXPECT_EQ(field(dialog, "Price").text(), "214.3700");
  pressIn(dialog, Qt::Key_Return);
  for (const auto& [key, value] : {std::pair(Qt::Key_M, 1e6), {Qt::Key_K, 1e3}}) {
    quantity.SetValue(1);
    pressIn(dialog, key);
    EXPECT_EQ(quantity.value(), value);
  }
  pressIn(dialog, Qt::Key_F5);
  EXPECT_TRUE(gate.requests.isEmpty());
  confirm(dialog);
  EXPECT_EQ(lastRequest("ORDERS_REQUEST_MODIFY"),
            R"(<ORDERS_REQUEST_MODIFY OrderNo="88216" Qty="1000" Price="214.3700" Channel="1" PreRiskCheck="0" )"
            R"(RiskReason="" Skill="N" Priority="5" />)");
}

TEST_F(ChangeGlobalOrderTest, TheKeyThatSendsOrdersElsewhereStepsNoPrice) {
  setOption("HV_KEYSTROKE_GLOBAL_ORDERENTRY", "Num +,ORDSUBMIT;");
  COrderModifyGlobalDlg dialog(setUsOrder(), {});
  show(dialog);
  pressIn(dialog, Qt::Key_Plus, Qt::KeypadModifier);
  EXPECT_EQ(field(dialog, "Price").value(), 214.36);
}

TEST_F(ChangeGlobalOrderTest, RefusesWhatTheExchangeWould) {
  app.m_nUserLevel = 2;
  setOption("HV_OPT_ALLOW_INC_QTY", "Y");
  file("GENERALSETTINGS_LISTSELECTED",
       "<ANSWERS><ROW SettingName='HV_AllowIncrementQty' SettingCategory='SYSTEM' SettingValue='Y'/></ANSWERS>");
  const struct {
    double price, quantity;
    const char* text;
  } cases[] = {
      {214.36, 2000, "No change in new Price and Quantity"},
      {214.36, 400, "New Qty cannot less than Executed Quantity"},
      {214.36, 2100, "Not allow to increase Quantity"},
      {214.365, 2000, "Price not on spread"},
      {0, 2000, "Please fill-in Price"},
      {214.36, 1250, "Quantity is not a multiple of lot size"},
  };
  COrderModifyGlobalDlg dialog(order(), {});
  show(dialog);
  for (const auto& c : cases) {
    field(dialog, "Price").SetValue(c.price);
    field(dialog, "Quantity").SetValue(c.quantity);
    EXPECT_EQ(told([&] { confirm(dialog); }), c.text);
  }
  EXPECT_TRUE(gate.requests.isEmpty());
}

TEST_F(ChangeGlobalOrderTest, TheTwoPricesOfTheOtherLegAreChangedApart) {
  const std::string flags = "NNN0" + std::string(43, 'N') + "S";
  COrderModifyGlobalDlg dialog(setUsOrder({{"StatusFlag", flags}, {"OCOPx", "1200"}, {"OCOTrigPx", "1201"}}), {});
  show(dialog);
  dialog.findChildren<StepField*>()[2]->step(true);
  confirm(dialog);
  EXPECT_TRUE(
      lastRequest("ORDERS_REQUEST_MODIFY").endsWith(R"(TriggerPx="" OCOPx="1200.0000" OCOTrigPx="1201.0100" />)"));
}

TEST_F(ChangeGlobalOrderTest, OpensWithWhatCanBeSent) {
  const struct {
    Terms terms;
    const char *price, *quantity;
    bool isLocked;
  } cases[] = {
      {{{"Exchange", "SGEX"}}, "214.36", "2,000", false},
      {{{"OrdType", "SMO"}}, "0.0000", "2,000", true},
      {{{"OrderQty", "12.5"}, {"CumQty", "0"}}, "214.3600", "12.5", false},
  };
  for (const auto& c : cases) {
    COrderModifyGlobalDlg dialog(setUsOrder(c.terms), {});
    EXPECT_EQ(field(dialog, "Price").text(), c.price);
    EXPECT_EQ(field(dialog, "Quantity").text(), c.quantity);
    EXPECT_EQ(field(dialog, "Price").isReadOnly(), c.isLocked);
  }
}

TEST_F(ChangeGlobalOrderTest, AStopOrderIsShownWithItsStopPrice) {
  COrderModifyGlobalDlg dialog(setUsOrder({{"OrdType", "SLO"}, {"TriggerPx", "210"}}), {});
  EXPECT_TRUE(dialog.findChild<GridView*>()->csvLines().contains("Stop Price,210.0000"));
}

TEST_F(ChangeGlobalOrderTest, AnOrderWithoutAPriceCanBeMadeSmaller) {
  COrderModifyGlobalDlg dialog(setUsOrder({{"OrdType", "SMO"}, {"Price", "0"}}), {});
  show(dialog);
  field(dialog, "Quantity").SetValue(1000);
  EXPECT_EQ(told([&] { confirm(dialog); }), "");
  EXPECT_TRUE(lastRequest("ORDERS_REQUEST_MODIFY").contains(R"(Qty="1000" Price="0.0000")"));
}

TEST_F(ChangeGlobalOrderTest, AFractionOfAShareStaysOrderedWhenOnlyThePriceChanges) {
  COrderModifyGlobalDlg dialog(setUsOrder({{"OrderQty", "12.5"}, {"CumQty", "0"}}), {});
  show(dialog);
  EXPECT_EQ(told([&] { confirm(dialog); }), app.GetText(Text::PriceAndQuantityUnchanged));
  field(dialog, "Quantity").SetValue(11.5);
  EXPECT_EQ(told([&] { confirm(dialog); }), app.GetText(Text::NotWholeLots));
  field(dialog, "Quantity").SetValue(12.5);
  field(dialog, "Price").SetValue(214);
  EXPECT_EQ(told([&] { confirm(dialog); }), "");
  EXPECT_TRUE(lastRequest("ORDERS_REQUEST_MODIFY").contains(R"(Qty="12.5" Price="214.0000")"));
}

TEST_F(ChangeGlobalOrderTest, AveragePricesAreSummedInUsDollars) {
  gate.answers["ORDERS_AVERAGEPRICE_BYACCOUNT"] =
      "<ANSWERS><ROW Exchange='USEX' Symbol='AAPL' Side='B' TotalQty='0.46648' TotalValue='5000' XRate='1'/>"
      "<ROW Exchange='SGEX' Symbol='D05' Side='S' TotalQty='10' TotalValue='1000' XRate='0.128'/>"
      "<ROW Exchange='HKG' Symbol='00728' Side='S' TotalQty='10' TotalValue='1000' XRate='1'/></ANSWERS>";
  CFillAvgGlobalView dialog(0);
  EXPECT_EQ(gate.requests.last(), R"(<ORDERS_AVERAGEPRICE_BYACCOUNT AccountID="G1" Zone="ZoneB" />)");
  settleAll();
  const auto lists = dialog.findChildren<GridView*>();
  EXPECT_EQ(lists[0]->csvLines().mid(1),
            QStringList({"AAPL,APPLE,B,0.0000,0.46648,5000.00,", "D05,,S,0.0000,10,1000.00,"}));
  EXPECT_EQ(lists[1]->csvLines().mid(2),
            QStringList({"Net Amount (USD),-5000.00,128.00,-4872.00", "Turnover (USD),,,5128.00"}));
}

}  // namespace
