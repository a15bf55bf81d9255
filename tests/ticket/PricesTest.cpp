#include "model/LotMath.h"
#include "orders/ticket/FeeEstimate.h"
#include "orders/ticket/FillRules.h"
#include "orders/ticket/MarketPrices.h"
#include "orders/ticket/MaxQuantities.h"
#include "orders/ticket/ReferenceBand.h"
#include "resources/Text.h"
#include "ticket/TicketTest.h"

namespace {

class PricesTest : public TicketTest {};

TEST_F(PricesTest, PriceKeysFindTheirPrice) {
  const struct {
    MarketPriceRequestContext key;
    double price;
  } cases[] = {{{.NoOfSpread = 0, .IsBid = true}, 12},     {{.NoOfSpread = 1, .IsBid = true}, 11.98},
               {{.NoOfSpread = -1, .IsBid = true}, 12.02}, {{.NoOfSpread = 1, .IsBid = false}, 12.04},
               {{.NoOfSpread = -1, .IsBid = false}, 12},   {{.NoOfSpread = 4, .IsBid = true}, 11.92}};
  for (const auto& [key, price] : cases) {
    EXPECT_DOUBLE_EQ(priceOf(key, *bank, 12, 12.02), price) << key.NoOfSpread << key.IsBid;
    EXPECT_EQ(priceOf(key, *bank, 0, 0), 0) << "in an empty book";
  }
}

TEST_F(PricesTest, WithoutTheListsOfFeesNobodyKnowsWhatAnOrderCosts) {
  const OrderRequestRecord order{
      .AccountID = "H1", .AccountType = "M", .Exchange = "HKG", .Symbol = "00005", .quantity = 1000, .price = 12};
  const auto sums = [&] { return FeeEstimate(order).totalText() + u' ' + FeeEstimate(order).netText(); };
  EXPECT_EQ(sums(), textOf(Text::NotAvailable) + u' ' + textOf(Text::NotAvailable));
  file("GENERALSETTINGS_LISTSELECTED",
       "<ANSWERS><ROW SettingName='DefaultAccountClassID' SettingCategory='SYSTEM' SettingValue='STD'/></ANSWERS>");
  file("EXCHANGE_LISTALL", "<ANSWERS><ROW Exchange='HKG' Zone='ZoneA'/></ANSWERS>");
  file("FEES_LISTALL", "<ANSWERS><ROW FeeID='COM' Value1='80' FeeMethod='9' ApplySide='N'/></ANSWERS>");
  file("ACCOUNTCLASSFEES_LISTALL",
       "<ANSWERS><ROW AccountClassID='STD' Exchange='HKG' Currency='' TradeType='R' FeeID='COM'/></ANSWERS>");
  EXPECT_EQ(sums(), "80.00 12,080.00");
}

TEST_F(PricesTest, TheLargestQuantitiesLeaveRoomForFeesAndAreNeverRoundedUp) {
  const auto flat = [](double fees) { return [fees](double) { return fees; }; };
  EXPECT_EQ(largestPurchase(100'000, 1, 9.5, 100, flat(250)), 10'500);
  EXPECT_EQ(largestPurchase(100'000, 1, 9.5, 100, flat(260)), 10'400);
  EXPECT_EQ(largestPurchase(100'000, 0.5, 9.5, 100, flat(5000)), 5'200);
  EXPECT_EQ(largestPurchase(1'000, 1, 9.5, 100, flat(100)), 0);
  EXPECT_EQ(largestPurchase(-5'000, 1, 9.5, 100, flat(0)), 0);
  EXPECT_EQ(largestPurchase(100'000, 1, 9.5, 0, flat(0)), 0);
  int tries = 0;
  EXPECT_EQ(largestPurchase(1e8, 1, 0.01, 1, [&](double) { return ++tries, 1e6; }), 9.9e9);
  EXPECT_LT(tries, 50);

  EXPECT_EQ(largestSale(1999, *bank), 1000);
  EXPECT_EQ(largestSale(50.5, *shanghai), 50);
}

TEST_F(PricesTest, OnlyPricesFarFromTheMarketAreOutsideTheBand) {
  const ReferenceBand band(*bank, 12, 11, {});
  EXPECT_TRUE(band.contains(bank->TickUp(12, 24)));
  EXPECT_FALSE(band.contains(bank->TickUp(12, 25)));
  EXPECT_FALSE(band.contains(bank->TickDown(12, 25)));
  const ReferenceBand percent(*bank, 12, 10, {.percentExchanges = {QStringLiteral("HKG")}});
  EXPECT_TRUE(percent.contains(11));
  EXPECT_FALSE(percent.contains(11.02));
  EXPECT_TRUE(ReferenceBand(*bank, 0, 0, {}).contains(12)) << "nothing is known to compare with";
}

TEST(LotMath, StepsAndCutsInLots) {
  EXPECT_EQ(lotUp(1500, 1000), 2500);
  EXPECT_EQ(lotDown(2500, 1000), 1500);
  EXPECT_EQ(lotDown(1000, 1000), 1000);
  EXPECT_EQ(downToWholeLots(12345, 1000), 12000);
  EXPECT_EQ(downToWholeLots(12345, 0), 12345);
  EXPECT_TRUE(isWholeLots(3e9, 1000));
  EXPECT_EQ(timesPowerOfTen(5, 3), 5000);
  EXPECT_EQ(timesPowerOfTen(timesPowerOfTen(5, 9), 9), kLargestQuantity);
}

}  // namespace
