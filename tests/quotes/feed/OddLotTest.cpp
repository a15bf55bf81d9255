// The odd-lot book, and trading against it by hand and automatically.
#include "controls/edit/CFloatEdit.h"
#include "quotes/feed/FeedFixture.h"
#include "quotes/oddlot/AutoTradeBar.h"
#include "quotes/oddlot/BoardPrices.h"
#include "quotes/oddlot/COddLotEnquiryView.h"
#include "quotes/panels/CodeEdit.h"

using namespace Qt::StringLiterals;

namespace {

struct OddLotWindow : FeedFixture {
  COddLotEnquiryView* view = nullptr;
  quint32 nominal = 2'000;

  void openOnFive(bool isAutomatic) {
    app.m_bOddLotExtended = isAutomatic;
    knowSymbol("Symbol='00005' Exchange='HKG' SymbolShortName='ORIENT'");
    feed.requests.clear();
    view = &openQuotes<COddLotEnquiryView>(WindowKind::OddLotEnquiryView);
    enterCode(*view, u"5"_s);
    ASSERT_TRUE(hears(feed, "DFREGISTER", u"5 O OMDC, 5 B OMDC"_s));
    catchUp();
  }
  void put(BookSide side, quint64 id, quint32 price, quint32 quantity, int code = 5) {
    feed.send(OddLotOrderRecord{code, id, price, quantity, 1234, quint16(side == BookSide::Ask)});
  }
  // Until the window shows all that was sent: it then has the new nominal price, too.
  void catchUp() {
    feed.send(BoardPricesRecord{.code = 5, .nominal = ++nominal});
    ASSERT_TRUE(waitFor([&] { return prices().shownNominal() == nominal; }));
  }
  BoardPrices& prices() const { return *partsOf<BoardPrices>(*view)[0]; }
  GridView& list(BookSide side) const { return *partsOf<GridView>(*view)[size_t(side)]; }
  QString rows(BookSide side) const { return cellsOf(list(side), {1, 2}); }
  void pressAuto(BookSide side, const OddLotLimits& limits) {
    AutoTradeBar& bar = *partsOf<AutoTradeBar>(*view)[size_t(side)];
    const auto edits = partsOf<CFloatEdit>(bar);
    edits[0]->SetValue(limits.price);
    edits[1]->SetValue(limits.lowestQuantity);
    edits[2]->SetValue(limits.highestQuantity);
    bar.findChild<QAbstractButton*>()->click();
  }
  std::string takeOrders() { return std::exchange(counter.orders, {}).join(u", ").toStdString(); }
};

}  // namespace

TEST_F(OddLotWindow, TheBestAndLargestComeFirstAndEachOnce) {
  using enum BookSide;
  openOnFive(false);
  put(Bid, 1, 500, 100), put(Bid, 2, 500, 300), put(Bid, 3, 510, 50), put(Bid, 3, 510, 50), put(Bid, 9, 600, 9, 700);
  put(Ask, 1, 1'234'500, 100), put(Ask, 5, 510, 80), put(Ask, 6, 510, 200);
  EXPECT_TRUE(comesTo([&] { return rows(Ask); }, u"0.510|200; 0.510|80; 1,234.500|100"_s));
  EXPECT_EQ(rows(Bid), u"0.510|50; 0.500|300; 0.500|100");
  feed.send(OddLotGoneRecord{5, 77, 0});
  feed.send(OddLotGoneRecord{5, 1, 0});
  EXPECT_TRUE(comesTo([&] { return rows(Bid); }, u"0.510|50; 0.500|300"_s));
  EXPECT_EQ(list(Ask).model()->rowCount(), 3) << "the offer with the same id stays";

  enterCode(*view, u"700"_s);
  EXPECT_EQ(rows(Bid) + rows(Ask), u"");
  EXPECT_TRUE(hears(feed, "DFUNREGISTER", u"5 B OMDC"_s));
}

TEST_F(OddLotWindow, WithoutTheRightPricesMoveOnlyByRefresh) {
  openOnFive(false);
  feed.send(BoardPricesRecord{.code = 5, .nominal = 3'000});
  put(BookSide::Bid, 1, 500, 100);
  ASSERT_TRUE(comesTo([&] { return rows(BookSide::Bid); }, u"0.500|100"_s));
  EXPECT_EQ(prices().shownNominal(), 2'001u);
  EXPECT_FALSE(says(*view, u"Best Bid"_s) || says(*view, u"Ask Price"_s));
  buttonOf(*view, u"Refresh"_s).click();
  EXPECT_EQ(prices().shownNominal(), 3'000u);
}

TEST_F(OddLotWindow, ARowsButtonTradesOnceAndOnlyWhatWasSentCounts) {
  openOnFive(true);
  put(BookSide::Ask, 9'000'000'001, 490, 200);
  put(BookSide::Bid, 2, 480, 30);
  catchUp();
  counter.isLinkUp = false;
  clickCell(list(BookSide::Ask), 0, 0);
  counter.isLinkUp = true;
  for (const int column : {1, 0, 0}) clickCell(list(BookSide::Ask), 0, column);
  clickCell(list(BookSide::Bid), 0, 0);
  EXPECT_EQ(takeOrders(), "B 200@0.49 #9000000001 from 1234, S 30@0.48 #2 from 1234");
}

TEST_F(OddLotWindow, AutomaticTradingTakesEachOnceAndNeverBeyondItsLimits) {
  using enum BookSide;
  const struct {
    const char* what;
    BookSide side;
    OddLotLimits limits;
    std::vector<std::pair<quint32, quint32>> book;  // price and quantity; ids count from 1
    const char* taken;
  } cases[] = {
      {"price and both quantities",
       Ask,
       {0.5, 100, 400},
       {{490, 200}, {500, 400}, {510, 200}, {490, 500}, {490, 99}, {490, 100}},
       "1 2 6"},
      {"selling goes the other way", Bid, {0.5, 100, 400}, {{490, 200}, {500, 400}, {510, 200}, {510, 401}}, "2 3"},
      {"two equal offers are two", Ask, {0.5, 0, 400}, {{490, 200}, {490, 200}}, "1 2"},
      {"no highest quantity", Ask, {0.5, 0, 0}, {{490, 200}}, ""},
      {"a price below zero sells to nobody", Bid, {-0.5, 0, 400}, {{490, 200}}, ""},
      {"an offer without a price", Ask, {0.5, 0, 400}, {{0, 200}, {0xFFFF'FFFF, 200}}, ""},
      {"no price", Bid, {0, 0, 400}, {{490, 200}}, ""},
      {"a limit that a double has only nearly", Bid, {1.001, 0, 400}, {{1000, 10}, {1001, 10}}, "2"},
  };
  for (const auto& c : cases)
    for (const bool isThereFirst : {true, false}) {
      openOnFive(true);
      if (!isThereFirst) pressAuto(c.side, c.limits);
      for (const bool isRepeated : {false, true}) {
        for (size_t i = 0; i < c.book.size(); ++i) put(c.side, i + 1, c.book[i].first, c.book[i].second);
        put(c.side == Bid ? Ask : Bid, 99, 500, 200);
        catchUp();
        if (isThereFirst && !isRepeated) pressAuto(c.side, c.limits);
      }
      QStringList ids;
      for (const QString& order : std::exchange(counter.orders, {})) ids << order.section(u' ', 2, 2).mid(1);
      ids.sort();
      EXPECT_EQ(ids.join(u' ').toStdString(), c.taken) << c.what;
      view->GetParentFrame()->closeFrame();
    }
}

TEST_F(OddLotWindow, AutoBuyStartsOnlyBelowTheNominalPriceAndStopsAtAClick) {
  openOnFive(true);
  put(BookSide::Ask, 1, 490, 200);
  catchUp();
  pressAuto(BookSide::Ask, {nominal / 1000.0, 0, 400});
  EXPECT_EQ(takeOrders(), "");
  EXPECT_TRUE(says(*view, u"Auto Buy starts only with a price below the nominal price."_s));
  pressAuto(BookSide::Ask, {(nominal - 1) / 1000.0, 0, 400});
  EXPECT_EQ(takeOrders(), "B 200@0.49 #1 from 1234");
  EXPECT_FALSE(view->findChild<CodeEdit*>()->isEnabled());

  nominal = 100;
  catchUp();
  buttonOf(*view, u"Stop Auto Buy"_s).click();
  put(BookSide::Ask, 2, 490, 200);
  catchUp();
  EXPECT_EQ(takeOrders(), "");
  EXPECT_TRUE(view->findChild<CodeEdit*>()->isEnabled());
}

TEST_F(OddLotWindow, WhatIsBoughtAutomaticallyUnderAConfirmationIsNotBoughtAgain) {
  openOnFive(true);
  put(BookSide::Ask, 1, 490, 200);
  catchUp();
  counter.underConfirmation = [&] { pressAuto(BookSide::Ask, {0.5, 0, 400}); };
  clickCell(list(BookSide::Ask), 0, 0);
  EXPECT_EQ(takeOrders(), "B 200@0.49 #1 from 1234");
}

TEST_F(OddLotWindow, WhatHasGoneUnderItsConfirmationIsNotBought) {
  openOnFive(true);
  put(BookSide::Ask, 1, 490, 200);
  catchUp();
  counter.underConfirmation = [&] {
    feed.send(OddLotGoneRecord{5, 1, 1});
    catchUp();
  };
  clickCell(list(BookSide::Ask), 0, 0);
  EXPECT_EQ(takeOrders(), "");
}

TEST_F(OddLotWindow, TwoWindowsOnOneStockDoNotBothTakeAnOffer) {
  openOnFive(true);
  pressAuto(BookSide::Ask, {0.5, 0, 400});
  put(BookSide::Ask, 1, 490, 200);
  catchUp();
  COddLotEnquiryView* first = view;
  openOnFive(true);
  pressAuto(BookSide::Ask, {0.6, 0, 400});
  put(BookSide::Ask, 1, 490, 200), put(BookSide::Ask, 2, 480, 10);
  catchUp();
  first->GetParentFrame()->closeFrame();
  put(BookSide::Ask, 3, 550, 20);
  catchUp();
  EXPECT_EQ(takeOrders(), "B 200@0.49 #1 from 1234, B 10@0.48 #2 from 1234, B 20@0.55 #3 from 1234");
}

TEST_F(OddLotWindow, AfterACutOnlyWhatStillStandsIsListedAndNothingIsBoughtTwice) {
  openOnFive(true);
  put(BookSide::Ask, 1, 490, 200), put(BookSide::Ask, 2, 600, 50);
  catchUp();
  pressAuto(BookSide::Ask, {0.5, 0, 400});
  cutAndMend(feed, *view, [&] {
    clickCell(list(BookSide::Ask), 1, 0);
    EXPECT_TRUE(isGrey(list(BookSide::Ask), 1, 1));
  });
  EXPECT_TRUE(prices().isStale());
  ASSERT_TRUE(hears(feed, "DFREGISTER", u"5 O OMDC, 5 B OMDC"_s));
  put(BookSide::Ask, 1, 490, 200), put(BookSide::Ask, 3, 495, 10);
  catchUp();
  EXPECT_EQ(rows(BookSide::Ask), u"0.490|200; 0.495|10");
  EXPECT_FALSE(prices().isStale() || isGrey(list(BookSide::Ask), 1, 1));
  EXPECT_EQ(takeOrders(), "B 200@0.49 #1 from 1234, B 10@0.495 #3 from 1234");
}

TEST_F(OddLotWindow, ComesBackWithItsStock) {
  openOnFive(false);
  view->GetParentFrame()->closeFrame();
  feed.requests.clear();
  view = &openQuotes<COddLotEnquiryView>(WindowKind::OddLotEnquiryView);
  EXPECT_EQ(view->findChild<CodeEdit*>()->text(), "00005");
  EXPECT_TRUE(hears(feed, "DFREGISTER", u"5 O OMDC, 5 B OMDC"_s));
}

TEST_F(OddLotWindow, ACodeOfTheMainlandNamesNoOtherInstrument) {
  openOnFive(false);
  enterCode(*view, u"000005"_s);
  EXPECT_TRUE(hears(feed, "DFUNREGISTER", u"5 B OMDC"_s)) << "the prices of 00005 would stand there";
  enterCode(*view, u"554321"_s);
  EXPECT_EQ(view->findChild<CodeEdit*>()->text(), "554321") << "55432 can be bought here";
}

TEST_F(OddLotWindow, EnterLeadsFromTheCodeToTheLimits) {
  openOnFive(true);
  EXPECT_TRUE(partsOf<CFloatEdit>(*partsOf<AutoTradeBar>(*view)[0])[0]->hasFocus());
}

TEST_F(OddLotWindow, ACodeStaysSubscribedUntilItsLastWindowCloses) {
  openOnFive(false);
  COddLotEnquiryView* first = view;
  openOnFive(false);
  list(BookSide::Bid).setColumnWidth(1, 99);
  view->GetParentFrame()->closeFrame();
  EXPECT_EQ(setting("HV_ODDLOT_BID_COLWIDTH"), u"0|50,1|99,2|60,3|70,4|120,-1|0,");
  view = first;
  put(BookSide::Bid, 1, 500, 100);
  EXPECT_TRUE(comesTo([&] { return rows(BookSide::Bid); }, u"0.500|100"_s));
  view->GetParentFrame()->closeFrame();
  EXPECT_TRUE(waitFor([&] { return !feed.last; }));
  EXPECT_TRUE(hears(feed, "DFUNREGISTER", u"5 B OMDC"_s));
}
