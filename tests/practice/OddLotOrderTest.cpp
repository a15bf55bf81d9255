// Orders that name the odd lot they are meant for.
#include "practice/QuietMarket.h"

TEST_F(QuietMarket, AnOddLotTradesOnceAndOnlyOnItsOwnTerms) {
  const quint64 id = market.run([](PracticeMarket& m) {
    return m.feed.oddLots().add(*m.instruments.find("HKG", "00728"),
                                {.isBuy = false, .price = toPrice(41), .quantity = 30, .broker = 1485});
  });
  const struct {
    double quantity;
    const char* outcome;
  } attempts[] = {{20, "PUSH_ORD_REJ"}, {30, "PUSH_ORD_FIL"}, {30, "PUSH_ORD_REJ"}};
  for (const auto& [quantity, outcome] : attempts) {
    const QString number = place(
        wish("00728", "B", quantity, 41).attr("MatchingRefNo", QString::number(id)).attr("CounterPartyID", "1485"));
    EXPECT_TRUE(push(outcome, number)) << quantity << " " << outcome;
  }
}
