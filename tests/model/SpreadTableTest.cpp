#include "model/records/CSpreadTable.h"

#include <gtest/gtest.h>

namespace {

struct Band {
  double from, to, tick;
};

CSpreadTable tableOf(std::initializer_list<Band> bands) {
  CSpreadTable table;
  for (const Band& band : bands)
    table.AddRow(CSpread::CreateFromXml(XmlNode::parse(
        QStringLiteral("<ROW Exchange='HKG' SpreadTableCode='1' FromPrice='%1' ToPrice='%2' SpreadValue='%3'/>")
            .arg(band.from, 0, 'g', 17)
            .arg(band.to, 0, 'g', 17)
            .arg(band.tick, 0, 'g', 17))));
  return table;
}

const CSpreadTable small = tableOf({{0.01, 0.25, 0.001}, {0.25, 0.5, 0.005}});

TEST(CSpreadTable, ClimbsTheWholeTableAndComesBackOverTheSamePrices) {
  const CSpreadTable table = tableOf({{0.01, 0.25, 0.001},
                                      {0.25, 0.5, 0.005},
                                      {0.5, 10, 0.01},
                                      {10, 20, 0.02},
                                      {20, 100, 0.05},
                                      {100, 200, 0.1},
                                      {200, 500, 0.2},
                                      {500, 1000, 0.5},
                                      {1000, 2000, 1},
                                      {2000, 5000, 2},
                                      {5000, 9995, 5}});
  std::vector<double> up = {0.01};
  while (up.back() < 9995 && up.size() < 20000) up.push_back(table.TickUp(up.back()));
  EXPECT_EQ(up.size(), 10340u);
  for (const double price : up) {
    ASSERT_TRUE(table.IsOnTick(price)) << price;
    ASSERT_EQ(price, QString::number(price, 'f', 3).toDouble()) << "as users write it";
  }
  std::vector<double> down = {9995};
  while (down.back() > 0.01 && down.size() < 20000) down.push_back(table.TickDown(down.back()));
  std::reverse(down.begin(), down.end());
  EXPECT_EQ(down, up);
}

TEST(CSpreadTable, MovesAcrossItsEdges) {
  const struct {
    double price, up, down;
  } cases[] = {{0.249, 0.25, 0.248}, {0.25, 0.255, 0.249}, {0.01, 0.011, 0.01}, {0.001, 0.01, 0.01},
               {0.5, 0.5, 0.495},    {0.7, 0.5, 0.495},    {0.495, 0.5, 0.49},  {0.2495, 0.255, 0.249},
               {0.498, 0.5, 0.493},  {-1, 0.01, 0.01}};
  for (const auto& c : cases) {
    EXPECT_DOUBLE_EQ(small.TickUp(c.price), c.up) << c.price;
    EXPECT_DOUBLE_EQ(small.TickDown(c.price), c.down) << c.price;
  }
}

TEST(CSpreadTable, KnowsWhatIsOnATick) {
  EXPECT_TRUE(small.IsOnTick(0.5)) << "the top is valid";
  EXPECT_EQ(small.GetSpread(0.5), 0);
  EXPECT_FALSE(small.IsOnTick(0.501));
  EXPECT_FALSE(small.IsOnTick(0.009));
  EXPECT_FALSE(small.IsOnTick(0.251));
  EXPECT_FALSE(small.IsOnTick(0.2495));
  EXPECT_EQ(small.GetSpread(0.25), 0.005);
  EXPECT_EQ(small.GetMinPrice(), 0.01);
  EXPECT_TRUE(tableOf({{0.5, 10, 0.01}}).IsOnTick(0.57));
  EXPECT_TRUE(tableOf({{0.5, 10, 0.00005}}).IsOnTick(0.5712));
  EXPECT_FALSE(CSpreadTable().IsOnTick(1));
  EXPECT_EQ(CSpreadTable().TickUp(1) + CSpreadTable().TickDown(1) + CSpreadTable().GetSpread(1), 2);
}

TEST(CSpreadTable, StaysSaneWithAnyTickSize) {
  const struct {
    double tick;
    int scale;
  } scales[] = {{0.001, 1000}, {0.005, 1000}, {0.25, 100},   {0.05, 100},  {0.5, 10},
                {1, 1000},     {10, 1000},    {0.007, 1000}, {0.07, 100},  {0.0003, 10000},
                {12.5, 10},    {0, 1000},     {-0.1, 1000},  {1e18, 1000}, {0.00025, 100000}};
  for (const auto& c : scales) EXPECT_EQ(tableOf({{1, 2, c.tick}}).GetRows()[0].RoundingScale, c.scale) << c.tick;

  for (const double tick : {0.007, 0.0003, 1.0 / 3, 1e-9, 1e-300, 0.0, -1.0, 1e12, 1e300}) {
    const CSpreadTable table = tableOf({{1, 2, tick}, {2, 1.5, tick}, {3, 4, 0.5}});
    for (double price : {-1.0, 0.0, 1.0, 1.2345, 1.999999, 2.0, 2.5, 3.0, 4.0, 1e300}) {
      table.IsOnTick(price);
      for (int move = 0; move < 10; ++move) {
        price = table.TickUp(price);
        ASSERT_TRUE(price >= 1 && price <= 4) << tick;
      }
      for (int move = 0; move < 10; ++move) {
        price = table.TickDown(price);
        ASSERT_TRUE(price >= 1 && price <= 4) << tick;
      }
    }
  }
}

}  // namespace
