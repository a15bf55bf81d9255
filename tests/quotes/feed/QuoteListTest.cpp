// The lists of Shanghai and Shenzhen and of the US, and the tiles.
#include <QComboBox>

#include "controls/text/CScrollerCtrl.h"
#include "core/AppMessages.h"
#include "core/Deployment.h"
#include "quotes/connect/CMultiQuoteView.h"
#include "quotes/connect/CQuoteSSEView.h"
#include "quotes/feed/FeedFixture.h"
#include "quotes/lists/QuoteColumns.h"
#include "quotes/panels/CodeEdit.h"
#include "quotes/us/CUSQuoteView.h"
#include "quotes/us/UsFigures.h"
#include "resources/Text.h"

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

namespace {

struct ConnectList : FeedFixture {
  CMultiQuoteView* view = nullptr;

  void openList() { view = &openQuotes<CMultiQuoteView>(WindowKind::MultiQuoteView); }
  GridView& grid() const { return *view->findChild<GridView*>(); }
  QString symbols() const { return cellsOf(grid(), {1}); }
  void answer(int code) {
    ASSERT_TRUE(waitFor([&] { return feed.seen("DFREGISTER").contains(u"%1 E OMDCC"_s.arg(code)); })) << code;
    feed.send(StockRecord{.code = QString::number(code),
                          .market = code < 600000 ? "ASZR" : "ASHR",
                          .englishName = "Name ",
                          .previousClose = 7},
              'B');
    feed.send(QuoteRecord{.code = code, .nominal = 7'140, .bid = 7'130, .ask = 1'234'500, .turnover = 5'000'000}, 'B');
  }
  void add(int code) {
    const int before = grid().model()->rowCount();
    enterCode(*view, QString::number(code).rightJustified(6, u'0'));
    answer(code);
    ASSERT_TRUE(comesTo([&] { return grid().model()->index(before, 3).data().toString(); }, u"7.140"_s));
  }
  CQuoteSSEView& tile() { return *app.mainFrame().findChild<CQuoteSSEView*>(); }
};

struct UsList : FeedFixture {
  CUSQuoteView* view = nullptr;

  GridView& grid() const { return *view->findChild<GridView*>(); }
  void send(quint32 price, bool isDelayed) {
    feed.send(UsQuoteRecord{.phase = 2,
                            .timeliness = isDelayed ? 'D' : 'R',
                            .symbol = "RVLT",
                            .regular = {.bid = price, .ask = price + 10}},
              'N');
  }
};

}  // namespace

TEST_F(ConnectList, ARowComesWithTheFeedsAnswerAndItsPricesFillAPad) {
  openList();
  add(2), add(600519);
  EXPECT_EQ(cellsOf(grid(), {1, 2, 9, 10, 15}), u"000002|Name|+0.140|+2.00%|5,000; 600519|Name|+0.140|+2.00%|5,000");
  clickCell(grid(), 0, 4);
  clickCell(grid(), 1, 5);
  clickCell(grid(), 1, 3);
  EXPECT_EQ(takeFills().join(u", ").toStdString(), "ZoneA SZSE 000002 S 7.13, ZoneA SSE 600519 B 1234.5");

  feed.send(QuoteRecord{.code = 2}, 'B');
  EXPECT_TRUE(comesTo(
      [&] {
        return cellsOf(grid(), {3, 9});
      },
      u"0.000|+0.140; 7.140|+0.140"_s))
      << "no trade is no loss";
  clickCell(grid(), 0, 0);
  EXPECT_EQ(symbols(), u"600519");
  EXPECT_TRUE(hears(feed, "DFUNREGISTER", u"2 E OMDCC"_s));
}

TEST_F(ConnectList, ADoubleClickRemovesOneStockAndSelectsNoOther) {
  openList();
  add(2), add(600519), add(600036);
  const QPoint remove = grid().visualRect(grid().model()->index(0, 0)).center();
  clickCell(grid(), 0, 0);
  QTest::mouseDClick(grid().viewport(), Qt::LeftButton, {}, remove);
  buttonOf(*view, u"Down"_s).click();
  EXPECT_EQ(symbols(), u"600519; 600036");
}

TEST_F(ConnectList, SaysWhichCodesTheFeedDoesNotKnow) {
  openList();
  const auto said = [&] { return partsOf<ErrorLine>(*view).front()->text(); };
  add(2), add(5);
  clickCell(grid(), 1, 0);
  clock.advance(10s);
  EXPECT_EQ(said(), u"") << "one was removed";
  enterCode(*view, u"999"_s);
  add(600519);
  enterCode(*view, u"009999"_s);
  enterCode(*view, u"3"_s);
  QTest::keyClicks(view->findChild<CodeEdit*>(), u"600"_s);    // the next one
  platform::send(view->targetId(), WM_APP_QUOTE_ADD_CODE, 2);  // from an order pad
  clock.advance(10s);
  EXPECT_EQ(said(), u"No quotes received for this symbol: 999, 009999, 3");
  EXPECT_EQ(view->findChild<CodeEdit*>()->text(), u"600");
  answer(3);
  EXPECT_TRUE(comesTo(said, u"No quotes received for this symbol: 999, 009999"_s));
  enterCode(*view, u"4"_s);
  EXPECT_EQ(said(), u"");
}

TEST_F(ConnectList, EachRowIsGreyFromACutUntilItsNextQuote) {
  openList();
  add(2), add(600519);
  const auto greyCells = [&](int row) {
    int count = 0;
    for (int column = 0; column < grid().model()->columnCount(); ++column) count += isGrey(grid(), row, column);
    return count;
  };
  const int all = grid().model()->columnCount();
  EXPECT_EQ(greyCells(0), 0);
  cutAndMend(feed, *view, [&] { EXPECT_TRUE(waitFor([&] { return greyCells(0) == all; })); });
  answer(2);
  EXPECT_TRUE(waitFor([&] { return greyCells(0) == 0; }));
  EXPECT_EQ(greyCells(1), all);
}

TEST_F(ConnectList, AServerThatTakesTheCallAndSaysNothingIsNotConnected) {
  openList();
  add(2);
  feed.greeting.clear();
  feed.requests.clear();
  feed.last->abort();
  awaitLine(*view, false);
  clock.advance(15s);
  ASSERT_TRUE(hears(feed, "DFREGISTER", u"2 E OMDCC"_s));
  settle();
  EXPECT_TRUE(says(*view, u"Quotes cut off"_s));
  answer(2);
  awaitLine(*view, true);
}

TEST_F(ConnectList, TakesItsCodesAlongToAnotherServer) {
  TestFeedServer second;
  second.greeting = kGreeting;
  Deployment::use({.feedServers = feed.address() + u';' + second.address()});
  setSetting("HV_MULTIQUOTE_1", u"2"_s);
  openList();
  QComboBox& servers = *view->findChild<QComboBox*>();
  const bool isAtFirst = servers.currentText() == feed.address();
  TestFeedServer &left = isAtFirst ? feed : second, &chosen = isAtFirst ? second : feed;
  ASSERT_TRUE(hears(left, "DFREGISTER", u"2 E OMDCC"_s));

  QTest::keyClick(&servers, isAtFirst ? Qt::Key_Down : Qt::Key_Up);
  awaitLine(*view, false);
  clock.advance(5s);
  EXPECT_TRUE(hears(chosen, "DFREGISTER", u"2 E OMDCC"_s));
  awaitLine(*view, true);
  EXPECT_EQ(servers.currentText(), chosen.address());
  EXPECT_TRUE(waitFor([&] { return !left.last; }));
}

TEST_F(ConnectList, KeepsItsCodesInTheirOrderEvenThoseThatTheFeedHasNotAnsweredYet) {
  setSetting("HV_MULTIQUOTE_1", u"1,2,3"_s);
  openList();
  answer(3), answer(1);
  ASSERT_TRUE(comesTo([&] { return symbols(); }, u"000001; 000003"_s));
  enterCode(*view, u"999"_s);  // there is no such stock
  grid().choose(1);
  buttonOf(*view, u"Up"_s).click();
  buttonOf(*view, u"Up"_s).click();
  EXPECT_EQ(symbols(), u"000003; 000001");
  grid().setColumnWidth(2, 222);
  view->GetParentFrame()->closeFrame();
  EXPECT_TRUE(gate.requests.join(u"").contains(u"SettingName=\"HV_MULTIQUOTE_1\" SettingValue=\"3,2,1\""));
  EXPECT_TRUE(waitFor([&] { return !feed.last; }));
  openList();
  EXPECT_EQ(grid().columnWidth(2), 222);
}

TEST_F(ConnectList, IsSavedWhileItIsOpenWithWhatATileHasBorrowed) {
  const auto saved = [&] {
    clock.advance(1s);
    return gate.requests.join(u'\n').section(u"\"HV_MULTIQUOTE_1\" "_s, -1);  // the program asks for notices, too
  };
  openList();
  add(2), add(3), add(4);
  EXPECT_TRUE(saved().startsWith(u"SettingValue=\"2,3,4\""));
  clickCell(grid(), 1, 1);
  clickCell(grid(), 0, 0);
  EXPECT_EQ(symbols(), u"000004");
  EXPECT_TRUE(saved().startsWith(u"SettingValue=\"3,4\""));
  tile().GetParentFrame()->closeFrame();
  answer(3);
  ASSERT_TRUE(waitFor([&] { return grid().model()->rowCount() == 2; }));
  for (int row = 1; row >= 0; --row) {
    clock.advance(1s);
    clickCell(grid(), row, 0);
  }
  EXPECT_TRUE(saved().startsWith(u"SettingValue=\"\""));
}

TEST_F(ConnectList, HiddenColumnsAndWidthsOutliveTheWindowAtEveryLevel) {
  openList();
  grid().setZoom(2);
  grid().setColumnWidth(3, 140);
  grid().setColumnShown(quoteColumn::BidQueue, false);
  grid().horizontalHeader()->moveSection(4, 1);
  view->GetParentFrame()->closeFrame();
  openList();
  EXPECT_EQ(grid().horizontalHeader()->logicalIndex(1), 4);
  EXPECT_EQ(grid().horizontalHeader()->logicalIndex(2), 1);
  EXPECT_EQ(grid().ownWidth(3), 80);
  EXPECT_TRUE(grid().isColumnHidden(6));
  EXPECT_EQ(grid().ownWidth(4), 70);
}

TEST_F(ConnectList, WidthsOfAnEarlyVersionWereThoseOfWhateverLevelItHad) {
  openList();
  QList<int> first;
  for (int column = 0; column < grid().model()->columnCount(); ++column) first << grid().ownWidth(column);
  view->GetParentFrame()->closeFrame();
  for (const int level : {0, 1, 2}) {
    QString early = u"3|%1,6|0,"_s.arg(90 * look::kSizes[level].text / 12);
    for (int column = 0; column < first.size(); ++column)
      if (column != 3 && column != 6)
        early += u"%1|%2,"_s.arg(column).arg(first[column] * look::kSizes[level].text / 12);
    setSetting("HV_MULTIQUOTE_COLWIDTH", early);
    openList();
    EXPECT_NEAR(grid().ownWidth(3), 90, 1) << level;
    EXPECT_NEAR(grid().ownWidth(2), first[2], 1) << level;
    EXPECT_TRUE(grid().isColumnHidden(6)) << level;
    view->GetParentFrame()->closeFrame();
  }
}

TEST_F(ConnectList, RowsAndTilesShareALimitOfTen) {
  openList();
  for (int code = 1; code <= 6; ++code) add(code);
  for (int i = 0; i < 5; ++i) app.m_commands.run(opening(WindowKind::QuoteSSEView));
  enterCode(*view, u"7"_s);
  platform::send(view->targetId(), WM_APP_QUOTE_ADD_CODE, 8);
  EXPECT_EQ(alerts.take(), QStringList(2, u"Reach maximum number of quote."_s));
  EXPECT_EQ(app.m_quotesSSE.frames().size(), 4u);
  view->GetParentFrame()->closeFrame();
  EXPECT_TRUE(waitFor([&] { return feed.hasSeen("DFUNREGISTER", 6); }));
  EXPECT_EQ(feed.seen("DFREGISTER").size(), 6);
  app.m_commands.run(opening(WindowKind::QuoteSSEView));
  EXPECT_EQ(app.m_quotesSSE.frames().size(), 5u);
}

TEST_F(ConnectList, ATileBorrowsAStockAndGivesItBack) {
  openList();  // of which the trading server has not told yet
  add(2);
  feed.requests.clear();
  clickCell(grid(), 0, 1);
  EXPECT_EQ(symbols(), u"");
  answer(2);
  ASSERT_TRUE(waitFor([&] { return says(tile(), u"1,234.500"_s); }));
  EXPECT_EQ(tile().windowTitle(), u"Name");
  EXPECT_EQ(tile().findChild<CodeEdit*>()->selectedText(), u"000002") << "another one can be typed";
  buttonOf(tile(), u"Quick Sell"_s).click();
  buttonOf(tile(), u"Quick Buy"_s).click();
  EXPECT_EQ(takeFills().join(u", ").toStdString(), "ZoneA SZSE 000002 S 7.13, ZoneA SZSE 000002 B 1234.5");

  feed.requests.clear();
  tile().GetParentFrame()->closeFrame();
  answer(2);
  EXPECT_TRUE(comesTo([&] { return symbols(); }, u"000002"_s));
}

TEST_F(ConnectList, ATileWithAnotherStockShowsNoOldPriceAndComesBackAfterACut) {
  openList();
  add(2), add(3);
  clickCell(grid(), 0, 1);
  answer(2);
  ASSERT_TRUE(waitFor([&] { return says(tile(), u"7.130"_s); }));
  enterCode(tile(), u"600036"_s);
  EXPECT_FALSE(says(tile(), u"7.130"_s));
  cutAndMend(feed, tile());
  EXPECT_TRUE(hears(feed, "DFREGISTER", u"3 E OMDCC, 600036 E OMDCC"_s));
  tile().GetParentFrame()->closeFrame();
  settle();
  add(4);
  EXPECT_FALSE(feed.seen("DFREGISTER").contains(u"2 E OMDCC"_s)) << "it has nothing to give back";
}

TEST_F(ConnectList, ATileSaysThatThereIsNoSuchStock) {
  app.m_commands.run(opening(WindowKind::QuoteSSEView));
  awaitLine(tile(), true);
  const auto line = [&] { return partsOf<CScrollerCtrl>(tile()).front()->accessibleName(); };
  enterCode(tile(), u"2"_s);
  answer(2);
  EXPECT_TRUE(comesTo([&] { return tile().windowTitle(); }, u"Name"_s));
  clock.advance(10s);
  EXPECT_EQ(line(), u"Pre. Close: 7.000");
  enterCode(tile(), u"60051"_s);
  EXPECT_EQ(tile().findChild<CodeEdit*>()->text() + line(), u"060051");
  cutAndMend(feed, tile());
  clock.advance(9s);
  EXPECT_EQ(line(), u"");
  clock.advance(1s);
  EXPECT_EQ(line(), u"No quotes received for this symbol");
}

TEST_F(ConnectList, YesterdaysPricesGoAfterMidnight) {
  clock.setWall(QDateTime(QDate(2026, 12, 28), QTime(22, 30)));
  openList();
  add(2);
  clock.advance(1h);
  EXPECT_EQ(cellsOf(grid(), {3}), u"7.140");
  clock.advance(1h);
  EXPECT_TRUE(comesTo([&] { return cellsOf(grid(), {1, 2, 3, 8}); }, u"000002|Name|0.000|0.000"_s));
}

TEST_F(UsList, ShowsOnlyTheKindOfPricesThatItsLineNamesAndFillsAGlobalPad) {
  gate.answers["SYMBOL_LISTSINGLE"] = "<ANSWER Symbol='RVLT' Exchange='USEX' SymbolShortName='RIVULET'/>";
  app.USQuoteDelay = true;
  view = &openQuotes<CUSQuoteView>(WindowKind::USQuoteView);
  enterCode(*view, u"rvlt"_s);
  ASSERT_TRUE(hears(feed, "DFREGISTER", u"RVLT E NLS"_s));
  feed.send(UsSymbolRecord{u"RVLT"_s}, 'N');
  send(8'400, true), send(9'999, false);
  ASSERT_TRUE(comesTo([&] { return cellsOf(grid(), {4}); }, u"0.8400"_s));
  answerAll();
  EXPECT_EQ(cellsOf(grid(), {1, 2}), u"RVLT|RIVULET");
  EXPECT_TRUE(says(*view, app.GetText(Text::UsDelayedSubscribe)) &&
              buttonOf(*view, u"Subscription"_s).isVisibleTo(view));

  gate.answers["CLIENTRTQ_GET_RENEWAL"] = "<ANSWER USQuoteDelay='N' USQuoteRenewal='N'/>";
  view->SendRequest(u"<CLIENTRTQ_GET_RENEWAL />"_s);
  answerAll();
  EXPECT_TRUE(says(*view, app.GetText(Text::UsRealTimeSource)) &&
              !buttonOf(*view, u"Subscription"_s).isVisibleTo(view));
  ASSERT_TRUE(hears(feed, "DFREGISTER", u"RVLT E NLS, RVLT E NLS"_s));
  EXPECT_TRUE(waitFor([&] { return isGrey(grid(), 0, 4); })) << "a late price does not pass for a live one";
  send(8'412, false), send(7'777, true);
  ASSERT_TRUE(comesTo([&] { return cellsOf(grid(), {4}); }, u"0.8412"_s));
  EXPECT_FALSE(isGrey(grid(), 0, 4));
  clickCell(grid(), 0, 4);
  EXPECT_EQ(takeFills(), QStringList(u"ZoneB USEX RVLT S 0.8412"_s));
  clickCell(grid(), 0, 0);
  EXPECT_TRUE(hears(feed, "DFUNREGISTER", u"RVLT E NLS"_s));
}

TEST(UsFigures, AreThoseOfTheDaysPhase) {
  UsQuoteRecord quote{.before = {.nominal = 10'000, .averagePrice = 100'000'000, .change = -1'000},
                      .regular = {.nominal = 20'000, .averagePrice = 200'000'000, .change = -2'000},
                      .after = {.nominal = 30'000, .averagePrice = 300'000'000, .change = -3'000},
                      .high = 50'000,
                      .volume = 10};
  const struct {
    char phase;
    double nominal, change, high, turnover;
  } cases[] = {{1, 1, -0.1, 0, 10}, {2, 2, -0.2, 5, 20}, {3, 3, -0.3, 5, 30}, {4, 3, -0.2, 5, 30}};
  for (const auto& c : cases) {
    quote.phase = c.phase;
    const QuoteFigures f = figuresOf(quote);
    EXPECT_EQ(std::tie(f.nominal, f.change, f.high, f.turnover), std::tie(c.nominal, c.change, c.high, c.turnover));
  }
}
