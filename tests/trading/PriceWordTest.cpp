#include "trading/PriceWord.h"

#include <gtest/gtest.h>

namespace {

using Key = MarketPriceRequestContext;

TEST(PriceWords, SaySideDepthAndWhetherTheOrderIsSent) {
  const std::pair<const char*, Key> known[] = {
      {"BBESTBID", {.NoOfSpread = 0, .Side = "B", .IsBid = true}},
      {"B2NDASK", {.NoOfSpread = 1, .Side = "B"}},
      {"BBESTBIDP2", {.NoOfSpread = -2, .Side = "B", .IsBid = true}},
      {"SBESTASKM1SEND", {.NoOfSpread = -1, .Side = "S", .IsSend = true}},
      {"SH5THBIDSEND", {.NoOfSpread = 4, .Side = "S", .IsBid = true, .IsSellHold = true, .IsSend = true}}};
  for (const auto& [word, key] : known) EXPECT_EQ(parsePriceWord(word), key) << word;
  for (const char* other :
       {"SHBESTBIDP1", "BBESTBIDP10", "BBESTASKP1", "B2NDBIDP1", "6THBID", "BBESTBIDSENDX", "BUY", ""})
    EXPECT_FALSE(parsePriceWord(other)) << other;
}

TEST(PriceWords, EachSetHasExactlyItsWords) {
  QStringList spelled;
  for (const QString trader : {"B", "S", "SH"})
    for (const QString level : {"BEST", "2ND", "3RD", "4TH", "5TH"})
      for (const QString book : {"BID", "ASK"})
        for (const QString offset : {"", "P1", "P2", "P8", "P10", "M1", "M2", "M8", "M10"})
          for (const QString ending : {"", "SEND", "SLSEND"}) spelled << trader + level + book + offset + ending;
  for (const auto& [set, count] :
       {std::pair{PriceWords::Basic, 76}, {PriceWords::WithTenTicks, 94}, {PriceWords::All, 96}}) {
    const auto isKnown = [known = set](const QString& word) { return parsePriceWord(word, known).has_value(); };
    EXPECT_EQ(std::ranges::count_if(spelled, isKnown), count);
  }
  EXPECT_EQ(parsePriceWord("SBESTBIDM8SEND", PriceWords::All)->NoOfSpread, 8);
}

}  // namespace
