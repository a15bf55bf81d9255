#include "ModelTest.h"

class FeesTest : public ModelTest {
 protected:
  FeesTest() { load(); }

  // Each fee's name and amount, and the total.
  QString estimate(const FeeEnquiry& order) {
    COrdersFees fees = model.CalculateFees(order);
    model.system.FillFeeNames(fees);
    QString text;
    for (const auto& item : fees.items)
      if (!item.FeeID.isEmpty()) text += QStringLiteral("%1 %2, ").arg(item.FeeID).arg(item.Fee, 0, 'f', 4);
    return text + QString::number(fees.TotalFees, 'f', 4);
  }

  const FeeEnquiry buy = {.isBuy = true,
                          .accountId = "H1",
                          .accountType = "M",
                          .exchange = "HKG",
                          .symbol = "00005",
                          .tradeType = "R",
                          .price = 60,
                          .quantity = 400};
};

TEST_F(FeesTest, AreRightToTheCent) {
  FeeEnquiry sell = buy, oddLot = buy, byAmount = buy, unknown = buy;
  sell.isBuy = false;
  oddLot.quantity = 500;
  byAmount.amount = 100'000.01;
  unknown.symbol = "99999";
  EXPECT_EQ(estimate(buy), "COM 100.0000, STA 24.0000, LEV 0.6500, SEL 0.0000, 124.6500") << "at least 100";
  EXPECT_EQ(estimate(sell), "COM 100.0000, STA 24.0000, LEV 0.6500, SEL 5.0000, 129.6500");
  EXPECT_EQ(estimate(oddLot), "COM 100.0000, STA 30.0000, LEV 0.0000, SEL 0.0000, 130.0000");
  EXPECT_EQ(estimate(byAmount), "COM 250.0000, STA 101.0000, LEV 2.7000, SEL 0.0000, 353.7000");
  EXPECT_EQ(estimate(unknown), "0.0000");

  file("SYMBOL_LISTSINGLE", "<ANSWER Symbol='00005' Exchange='HKG' Currency='HKD' LotSize='400'/>");
  EXPECT_EQ(estimate(buy), "COM 100.0000, STA 0.0000, LEV 0.6500, SEL 0.0000, 100.6500") << "free of stamp duty";
}

TEST_F(FeesTest, FollowTheAccountBeforeItsClass) {
  const char list[] =
      "<ANSWERS><ROW AccountID='H1' AccountType='M' Exchange='HKG' Currency='HKD' TradeType='R'"
      " FeeID='%1'/></ANSWERS>";
  file("ACCOUNTEXCHANGEFEES_LISTBYACCOUNTID", QString(list).arg("OWN").toUtf8());
  EXPECT_EQ(estimate(buy), "OWN 9.0000, 9.0000");

  const QByteArray change =
      "<ANSWER API='PUSH_MST_CHG' TBL='AccountExchangeFees' K1='H1' K2='M' K3='HKG' K4='HKD' K5='R' K6='%1'/>";
  push(QByteArray(change).replace("%1", "OWN"));
  EXPECT_EQ(estimate(buy), "OWN 9.0000, 9.0000") << "never twice";
  push(QByteArray(change).replace("%1", "COM"));
  EXPECT_EQ(estimate(buy), "COM 100.0000, OWN 9.0000, 109.0000");
  push(QByteArray(change).replace("%1", "COM").replace("_CHG", "_DEL"));
  EXPECT_EQ(estimate(buy), "OWN 9.0000, 9.0000");

  file("ACCOUNTEXCHANGEFEES_LISTBYACCOUNTID", QString(list).arg("COM").toUtf8());
  EXPECT_EQ(estimate(buy), "COM 100.0000, 100.0000") << "a new list replaces the old one";

  // Fees outlive a reload of the list that defines them.
  file("FEES_LISTALL", "<ANSWERS><ROW FeeID='COM' FeeMethod='9' Value1='3' ApplySide='N'/></ANSWERS>");
  EXPECT_EQ(estimate(buy), "COM 3.0000, 3.0000");
}

TEST_F(FeesTest, KnowEveryMethod) {
  file("SYMBOL_LISTSINGLE",
       "<ANSWER Symbol='00005' Exchange='HKG' Currency='HKD' LotSize='400' FaceValue='2' IsStampDutyRequired='Y'/>");
  file("SYMBOL_LISTSINGLE", "<ANSWER Symbol='NOLOT' Exchange='HKG' Currency='HKD' LotSize='0'/>");
  file("ACCOUNTEXCHANGEFEES_LISTBYACCOUNTID",
       "<ANSWERS><ROW AccountID='H1' AccountType='M' Exchange='HKG' Currency='HKD' TradeType='R' FeeID='OWN'/>"
       "</ANSWERS>");
  FeeEnquiry noLot = buy;
  noLot.symbol = "NOLOT";
  // 400 shares at 60, one lot
  const struct {
    const char* fee;
    double ofLot, ofNoLot;
  } cases[] = {{"FeeMethod='1' Value1='0.1'", 24, 24},
               {"FeeMethod='2' Value1='3' Value2='1000'", 72, 72},
               {"FeeMethod='2' Value1='3' Value2='0' MinValue='8'", 0, 0},
               {"FeeMethod='3' Value1='2.5'", 2.5, 0},
               {"FeeMethod='7' Value1='2.5' MinValue='8'", 8, 0},
               {"FeeMethod='4' Value1='0.01'", 4, 4},
               {"FeeMethod='6' Value1='1'", 8, 0},
               {"FeeMethod='9' Value1='5.5' MaxValue='5'", 5, 5},
               {"FeeMethod='12' Value1='5'", 0, 0},
               {"", 0, 0}};
  for (const auto& c : cases) {
    file("FEES_LISTSINGLE", QByteArray("<ANSWER FeeID='OWN' ApplySide='N' ") + c.fee + "/>");
    EXPECT_DOUBLE_EQ(model.CalculateFees(buy).TotalFees, c.ofLot) << c.fee;
    EXPECT_DOUBLE_EQ(model.CalculateFees(noLot).TotalFees, c.ofNoLot) << c.fee;
  }
}

TEST(RoundFeeValue, RoundsWhatIsWrittenAndNotItsBinaryNeighbour) {
  const struct {
    double value;
    const char* method;
    int decimals;
    double rounded;
  } cases[] = {{12.3401, "U", 2, 12.35}, {12.34, "U", 2, 12.34}, {12.3499, "D", 2, 12.34}, {0.29, "D", 2, 0.29},
               {1.005, "F", 2, 1.01},    {1.0049, "F", 2, 1},    {151, "U", -2, 200},      {1.2345, "", 2, 1.2345},
               {0, "U", 2, 0},           {23.2, "U", 0, 24},     {1.004999995, "F", 2, 1}};
  for (const auto& c : cases)
    EXPECT_DOUBLE_EQ(RoundFeeValue(c.value, 0, 0, c.method, c.decimals), c.rounded) << c.value << c.method;
  for (int cents = 0; cents < 10'000; ++cents)
    for (const char* method : {"U", "D", "F"}) ASSERT_EQ(RoundFeeValue(cents / 100.0, 0, 0, method, 2), cents / 100.0);
}

TEST(RoundFeeValue, GivesTheCentThatWholeNumbersGive) {
  // Rates in hundred-thousandths of a percent, prices in thousandths: a fee is a number of hundred-millionths of a
  // cent.
  constexpr qint64 cent = 100'000'000;
  for (const qint64 rate : {15, 200, 270, 565, 10'000, 25'000})
    for (qint64 price = 1; price < 40'000; price += 3)
      for (const qint64 quantity : {1, 37, 500, 2'000'000}) {
        const double fee = rate / 1e5 * (price / 1e3 * quantity) / 100;
        ASSERT_EQ(RoundFeeValue(fee, 0, 0, "F", 2), (rate * price * quantity + cent / 2) / cent / 100.0)
            << rate << " " << price << " " << quantity;
      }
}
