// The mini quote, from the distributor's records to what it shows and hands on.
#include <QMenu>
#include <QToolTip>

#include "core/Deployment.h"
#include "net/records/MarketRecords.h"
#include "quotes/feed/FeedFixture.h"
#include "quotes/hk/CMiniQuoteView.h"
#include "quotes/hk/MarketPanel.h"
#include "quotes/panels/BookPanels.h"
#include "quotes/panels/CodeEdit.h"
#include "quotes/panels/SummaryTable.h"
#include "quotes/panels/TradeTable.h"
#include "resources/Text.h"
#include "shell/windows/PriceAlertWindow.h"

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

namespace {

struct ListeningAlertForm : CProcessorView, PriceAlertWindow {
  explicit ListeningAlertForm(QStringList& presets) : presets(presets) {}
  void PresetAlert(const InstrumentKey& stock, const QString& type, double price) override {
    presets << stock.code + (type == u"0" ? u" at %1"_s.arg(price) : u" by change"_s);
  }
  QStringList& presets;
};

struct MiniQuote : FeedFixture {
  CMiniQuoteView* view = nullptr;
  QuoteRecord quote{.code = 5, .nominal = 12'500, .bid = 10'020, .ask = 10'040, .high = 12'600, .low = 9'900};

  void beginMarket() {
    ASSERT_TRUE(waitFor([&] { return distributor.hasSeen("DFLOGON"); }));
    distributor.send(MarketStatusRecord{.market = u"MAIN"_s, .isReady = true});
    ASSERT_TRUE(waitFor([&] { return distributor.seen("DFREGISTER").contains(u"NASD T OMDC"_s); }));
  }
  void openOnFive() {
    knowSymbol("Symbol='00005' Exchange='HKG' SpreadTableCode='1'");
    view = &openQuotes<CMiniQuoteView>(WindowKind::MiniQuoteView);
    beginMarket();
    enterCode(*view, u"5"_s);
    ASSERT_TRUE(comesTo([&] { return stocksAsked(); }, u"5"_s));
    distributor.send(
        StockRecord{.code = "5", .shortName = "ORIENT", .lotSize = 400, .spreadTable = 1, .previousClose = 12});
    send();
    ASSERT_TRUE(comesTo([&] { return figure("Nominal"); }, u"12.500"_s));
  }
  void send() {
    ++quote.sequence;
    distributor.send(quote);
  }
  QString stocksAsked() const {
    return distributor.seen("DFREGISTER").filter(u" E ").replaceInStrings(u" E OMDC", u"").join(u' ');
  }
  QString figure(const char* label) const { return figureOf(*view, QLatin1String(label)); }
  BestPrice& best(BookSide side) const { return *partsOf<BestPrice>(*view)[size_t(side)]; }
  DepthTable& depth(BookSide side) const { return *partsOf<DepthTable>(*view)[size_t(side)]; }
};

}  // namespace

TEST_F(MiniQuote, ShowsWhatTheRecordsSay) {
  quote.bids[0] = {3, 12'345};
  quote.asks[9] = {1, 1'234'567};
  quote.turnover = 9'999;
  for (quint16 i = 0; i < 20; ++i) quote.trades.push_back({quint16(570 + i), 400u * (i + 1u), 12'500, 'P', 'A'});
  for (quint16 i = 0; i < 45; ++i) quote.bidQueue.push_back({quint16(1000 + i), 'B'});
  quote.askQueue = {{7, 'S'}, {1799, 'B'}};
  openOnFive();

  for (const auto& [label, text] : {std::pair("Change", "+0.500"),
                                    {"Change %", "+4.167%"},
                                    {"Pre. Close", "12.000"},
                                    {"Open Price", "N/A"},
                                    {"Turnover", "9999"},
                                    {"Lot Size", "400"},
                                    {"Spread", "0.020/0.020"},
                                    {"IEP", "0.000"}})
    EXPECT_EQ(figure(label), QLatin1String(text)) << label;
  EXPECT_TRUE(says(*view, u"ORIENT"_s));
  EXPECT_EQ(rowOf(depth(BookSide::Bid), 0), u"12.3K|(3)");
  EXPECT_EQ(rowOf(depth(BookSide::Ask), 9), u"1.23M|(1)");
  const TradeTable& trades = *partsOf<TradeTable>(*view)[0];
  EXPECT_EQ(rowOf(trades, 0), u"09:49 P|8000|12.500|A");
  EXPECT_EQ(rowOf(trades, 14), u"09:35 P|2400|12.500|A");
  const auto queues = partsOf<QueueTable>(*view);
  EXPECT_EQ(rowOf(*queues[0], 0), u"1000|1020");
  EXPECT_EQ(rowOf(*queues[0], 19), u"1019|1039");
  EXPECT_EQ(rowOf(*queues[1], 0), u"+7s|");
  EXPECT_TRUE(queues[1]->cell(1, 0).isBold) << "the brokerage's own number";
}

TEST_F(MiniQuote, TilingLeavesItsRowsLegible) {
  openOnFive();
  view->GetParentFrame()->setPlace({0, 0, 600, 160});
  settle();
  for (const QuoteTable* table : view->findChildren<QuoteTable*>()) {
    const int letters = table->fontMetrics().ascent();
    EXPECT_GE(table->cellRect(1, 0).top() - table->cellRect(0, 0).top(), letters);
  }
}

TEST_F(MiniQuote, AnAuctionAddsItsRowsWhileItLasts) {
  quote.auction = {
      .kind = 'V', .lowerLimit = 11'000, .upperLimit = 13'000, .coolingOffStart = 34'200, .coolingOffEnd = 34'500};
  openOnFive();
  EXPECT_EQ(figure("VCM Upper Limit") + figure("VCM Low Limit"), u"13.00011.000");
  EXPECT_EQ(figure("Cool Off Start") + figure("Cool Off End"), u"09:30:0009:35:00");
  quote.auction = {.kind = 'C', .imbalanceSide = 'S', .imbalance = 12'000};
  send();
  EXPECT_TRUE(comesTo([&] { return figure("Ord Imbalance") + figure("Ord Imbalance Side"); }, u"12,000Sell"_s));
  quote.auction = {};
  send();
  EXPECT_TRUE(comesTo([&] { return figure("Ord Imbalance"); }, u"no such row"_s));
}

TEST_F(MiniQuote, ShowsTheIndexWithItsContractsAndTheTurnover) {
  openOnFive();
  distributor.send(IndexRecord{.index = u"0000100"_s, .value = 250'001'200, .change = -123'400});
  distributor.send(IndexContractRecord{.contract = 1, .price = 24'980});
  distributor.send(TurnoverRecord{.market = u"MAIN"_s, .turnover = 123'456'789'000'000});
  const MarketPanel& panel = *partsOf<MarketPanel>(*view)[0];
  EXPECT_TRUE(comesTo([&] { return rowOf(panel, 1); }, u"T/O (MAIN)|123.457 B||HSIF2|||"_s));
  EXPECT_EQ(rowOf(panel, 0), u"HSI|25,000.12|-12.34|HSIF|24,980|Dis|-20");
  app.m_pLogonInfo->Language = 1;
  app.mainFrame().RefreshLanguage();
  EXPECT_TRUE(comesTo([&] { return panel.cell(1, 1).text; }, u"1,234.568 "_s + app.GetText(Text::HundredMillion)));
}

TEST_F(MiniQuote, AMovedPriceStandsOutForAMoment) {
  openOnFive();
  const auto ground = [&] { return best(BookSide::Bid).cell(0, 0).ground.name(); };
  const QuoteTable& figures = *partsOf<SummaryTable>(*view)[0];
  EXPECT_EQ(ground(), look::kPaper.name()) << "the first price is no move";
  quote.bid = 10'000;
  quote.nominal = 12'480;
  send();
  ASSERT_TRUE(comesTo(ground, look::kBuyText.name()));
  clock.advance(2s);
  EXPECT_TRUE(comesTo(ground, look::kPaper.name()));
  EXPECT_TRUE(figures.cell(2, 1).ground.isValid());
  clock.advance(1s);
  EXPECT_TRUE(waitFor([&] { return !figures.cell(2, 1).ground.isValid(); }));
}

TEST_F(MiniQuote, ADoubleClickFillsAPadForTheStockThatIsShown) {
  openOnFive();
  const auto doubleClick = [](QWidget& price, const QPoint& at) {
    QTest::mouseClick(&price, Qt::LeftButton, {}, at);  // the second click counts only where the first has been
    QTest::mouseDClick(&price, Qt::LeftButton, {}, at);
  };
  for (const BookSide side : {BookSide::Bid, BookSide::Ask}) {
    doubleClick(best(side), best(side).rect().center());
    doubleClick(depth(side), depth(side).cellRect(2, 0).center());
  }
  EXPECT_EQ(takeFills().join(u", ").toStdString(),
            "ZoneA HKG 00005 S 10.02, ZoneA HKG 00005 B 9.99, ZoneA HKG 00005 B 10.04, ZoneA HKG 00005 S 10.08");
}

TEST_F(MiniQuote, ADoubleClickThatWasAimedAtTheStockBeforeFillsNoPad) {
  openOnFive();
  knowSymbol("Symbol='00700' Exchange='HKG'");
  app.ShowSymbolInQuotes(u"00700"_s);
  settle();
  const auto doubleClick = [&] {
    QTest::mouseClick(&best(BookSide::Bid), Qt::LeftButton);
    QTest::mouseDClick(&best(BookSide::Bid), Qt::LeftButton);
    QTest::mouseRelease(&best(BookSide::Bid), Qt::LeftButton);
    return takeFills().join(u", ").toStdString();
  };
  clock.advance(400ms);
  EXPECT_EQ(doubleClick(), "");
  EXPECT_EQ(QToolTip::text(), look::plainTip(textOf(Text::RowsHaveMoved)));
  clock.advance(1s);
  EXPECT_EQ(doubleClick(), "ZoneA HKG 00700 S 0");
}

TEST_F(MiniQuote, TheMenuOfAPriceLeadsToAnAlert) {
  QStringList presets;
  app.m_windows.provide(WindowKind::TriggerPriceInput, [&] { return new ListeningAlertForm(presets); });
  openOnFive();
  QuoteTable* figures = partsOf<SummaryTable>(*view)[0];
  for (const auto& [table, row] :
       {std::pair(figures, 0), {figures, 3}, {figures, 5}, {figures, 6}, {&depth(BookSide::Ask), 1}}) {
    const QPoint place = table->cellRect(row, 1).center();
    QContextMenuEvent click(QContextMenuEvent::Mouse, place, table->mapToGlobal(place));
    QCoreApplication::sendEvent(table, &click);
    if (auto* menu = qobject_cast<QMenu*>(QApplication::activePopupWidget())) {
      menu->actions().first()->trigger();
      menu->close();
    }
  }
  EXPECT_EQ(presets.join(u", ").toStdString(), "00005 at 12.6, 00005 by change, 00005 at 10.06");
}

TEST_F(MiniQuote, ARecordThatIsShorterThanItsCountsChangesNothing) {
  openOnFive();
  quote.sequence = 9;
  quote.nominal = 1;
  quote.trades.resize(1);
  QByteArray bytes = writeRecord(quote, 'A');
  bytes[359] = 100;  // trades
  distributor.sendRaw(bytes);
  distributor.send(StockRecord{.code = "5", .shortName = "AFTER IT"});
  ASSERT_TRUE(waitFor([&] { return says(*view, u"AFTER IT"_s); }));
  EXPECT_EQ(figure("Nominal"), u"12.500");
}

TEST_F(MiniQuote, AnotherCodeReplacesTheFirstAndEmptiesTheWindow) {
  openOnFive();
  enterCode(*view, u"007001"_s);
  EXPECT_EQ(figure("Nominal") + best(BookSide::Bid).text(), u"");
  clock.advance(9s);
  EXPECT_FALSE(says(*view, u"No quotes received for this symbol"_s));
  clock.advance(1s);
  EXPECT_TRUE(says(*view, u"No quotes received for this symbol"_s));
  knowSymbol("Symbol='00700' Exchange='HKG' SymbolShortName='TENFOLD'");
  clock.advance(1s);
  EXPECT_TRUE(waitFor([&] { return says(*view, u"TENFOLD"_s); })) << "it exists, without quotes";
  enterCode(*view, u"700"_s);
  view->GetParentFrame()->closeFrame();
  EXPECT_TRUE(hears(distributor, "DFUNREGISTER", u"700 E OMDC"_s));
  EXPECT_TRUE(hears(distributor, "DFREGISTER_REPLACE", u"700 E OMDC"_s));
  EXPECT_TRUE(waitFor([&] { return !distributor.last; })) << "the last window takes the line with it";

  distributor.requests.clear();
  view = &openQuotes<CMiniQuoteView>(WindowKind::MiniQuoteView);
  beginMarket();
  EXPECT_TRUE(waitFor([&] { return stocksAsked().contains(u"700"); })) << "it remembers its code";
  EXPECT_EQ(view->findChild<CodeEdit*>()->selectedText(), u"00700") << "the next one takes its place";
}

TEST_F(MiniQuote, ACodeThatIsLeftHalfTypedDoesNotStandBesideAnotherStock) {
  openOnFive();
  auto& code = *view->findChild<CodeEdit*>();
  code.setFocus();
  QTest::keyClicks(&code, u"7"_s);
  depth(BookSide::Bid).setFocus();
  EXPECT_EQ(code.text() + figure("Nominal"), u"00007");
  code.setFocus();
  QTest::keyClick(&code, Qt::Key_Backspace);
  depth(BookSide::Bid).setFocus();
  EXPECT_EQ(code.text(), u"00007");
}

TEST_F(MiniQuote, ALowWindowKeepsItsPricesReadable) {
  openOnFive();
  view->GetParentFrame()->resize(700, 170);
  settle();
  EXPECT_FALSE(best(BookSide::Bid).geometry().intersects(depth(BookSide::Bid).geometry()));
}

TEST_F(MiniQuote, ShowsACutAndComesBackByItself) {
  openOnFive();
  cutAndMend(distributor, *view, [&] { EXPECT_TRUE(depth(BookSide::Bid).isStale()); });
  beginMarket();
  ASSERT_TRUE(comesTo([&] { return stocksAsked(); }, u"5"_s));
  EXPECT_TRUE(depth(BookSide::Bid).isStale()) << "the line is back, but its prices are still the old ones";
  const QPoint at = depth(BookSide::Bid).cellRect(2, 0).center();
  QTest::mouseClick(&depth(BookSide::Bid), Qt::LeftButton, {}, at);
  QTest::mouseDClick(&depth(BookSide::Bid), Qt::LeftButton, {}, at);
  EXPECT_EQ(takeFills(), QStringList(u"ZoneA HKG 00005 B 9.99 uncertain"_s));
  quote.sequence = 0;  // a server that has started anew
  quote.nominal = 13'000;
  send();
  EXPECT_TRUE(comesTo([&] { return figure("Nominal"); }, u"13.000"_s));
  EXPECT_FALSE(depth(BookSide::Bid).isStale());
}

TEST_F(MiniQuote, OneOfTwoFollowsThePadsOfHongKong) {
  auto& first = openQuotes<CMiniQuoteView>(WindowKind::MiniQuoteView);
  beginMarket();
  auto& second = openQuotes<CMiniQuoteView>(WindowKind::MiniQuoteView);
  EXPECT_FALSE(app.OpenWindow(WindowKind::MiniQuoteView));
  const auto follow = [&](const char* code) {
    app.ShowSymbolInQuotes(QLatin1String(code));
    settle();
    return first.findChild<CodeEdit*>()->text() + u'/' + second.findChild<CodeEdit*>()->text();
  };
  EXPECT_EQ(follow("00005"), u"00005/");
  EXPECT_EQ(follow("ACRN"), u"00005/");
  buttonOf(second, u"Follow the symbol of the order pad"_s).click();
  EXPECT_EQ(follow("00700"), u"00005/00700");
  enterCode(second, u"5"_s);
  QTest::keyClicks(second.findChild<CodeEdit*>(), u"001"_s);
  EXPECT_EQ(follow("00700"), u"00005/001") << "the next one is being typed";
  second.GetParentFrame()->closeFrame();
  EXPECT_TRUE(first.isLinked());
}

TEST_F(MiniQuote, SaysSoWhenNoDistributorIsNamed) {
  setSetting("HV_OPT_MINIQUOTE_ADDRESS", u"127.0.0.1:0"_s);
  EXPECT_TRUE(says(openQuotes<CMiniQuoteView>(WindowKind::MiniQuoteView), u"Please input server name and port."_s));
}

TEST_F(MiniQuote, AnotherAddressCountsAtOnce) {
  const QString real = distributor.address();
  openOnFive();
  setSetting("HV_OPT_MINIQUOTE_ADDRESS", u"127.0.0.1:0"_s);
  ASSERT_TRUE(waitFor([&] { return says(*view, u"Please input server name and port."_s); }));
  EXPECT_TRUE(depth(BookSide::Bid).isStale());

  distributor.requests.clear();
  setSetting("HV_OPT_MINIQUOTE_ADDRESS", real);
  beginMarket();
  ASSERT_TRUE(comesTo([&] { return stocksAsked(); }, u"5"_s));
  quote.nominal = 13'000;
  send();
  EXPECT_TRUE(comesTo([&] { return figure("Nominal"); }, u"13.000"_s));
  EXPECT_FALSE(depth(BookSide::Bid).isStale());
}

TEST_F(MiniQuote, TheAddressOfThePreferencesGoesBeforeThatOfTheDeployment) {
  const QString real = distributor.address();
  for (const auto& [own, deployed] : {std::pair{real, u"127.0.0.1:0"_s}, {u":"_s, real}}) {
    setSetting("HV_OPT_MINIQUOTE_ADDRESS", own);
    Deployment::use({.distributorServer = deployed});
    auto& view = openQuotes<CMiniQuoteView>(WindowKind::MiniQuoteView);
    EXPECT_FALSE(says(view, u"Please input server name and port."_s)) << own.toStdString();
    view.GetParentFrame()->closeFrame();
    settle();
  }
}
