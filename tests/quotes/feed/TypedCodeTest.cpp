// A code that is typed and not entered yet, and a click on what stands beside it. From then on, all that the window
// shows belongs to the typed code, and so does what leaves it.
#include "net/records/MarketRecords.h"
#include "net/records/OddLotRecords.h"
#include "quotes/feed/FeedFixture.h"
#include "quotes/panels/BookPanels.h"
#include "quotes/panels/CodeEdit.h"

using namespace Qt::StringLiterals;

namespace {

struct TypedCode : FeedFixture {
  // Opens on the first stock, whose bid of 7.13 can be clicked.
  void enter(QWidget& window, TestFeedServer& server, char source, int code) {
    enterCode(window, QString::number(code));
    const auto isAsked = [&] {
      return std::ranges::any_of(server.requests, [&](const XmlNode& request) {
        return request.name().startsWith(u"DFREGISTER") && request.attr("Code").toInt() == code;
      });
    };
    ASSERT_TRUE(waitFor(isAsked));
    server.send(StockRecord{.code = QString::number(code), .market = "ASHR", .shortName = "Name"}, source);
    server.send(QuoteRecord{.sequence = 1, .code = code, .nominal = 7'140, .bid = 7'130, .ask = 7'150}, source);
  }
  void showInTile(QWidget& tile) {
    enter(tile, feed, 'B', 600519);
    ASSERT_TRUE(waitFor([&] { return says(tile, u"7.130"_s); }));
  }
  void showInList(QWidget& list) {
    enter(list, feed, 'B', 600036);
    ASSERT_TRUE(comesTo([&] { return cellsOf(*list.findChild<GridView*>(), {4}); }, u"7.130"_s));
  }
  void showInMiniQuote(QWidget& mini) {
    ASSERT_TRUE(waitFor([&] { return distributor.hasSeen("DFLOGON"); }));
    distributor.send(MarketStatusRecord{.market = u"MAIN"_s, .isReady = true});
    enter(mini, distributor, 'A', 5);
    ASSERT_TRUE(comesTo([&] { return figureOf(mini, u"Nominal"_s); }, u"7.140"_s));
  }
  void showInOddLots(QWidget& book) {
    enter(book, feed, 'A', 5);
    feed.send(OddLotOrderRecord{5, 1, 7'130, 30, 1234, 0});
    ASSERT_TRUE(comesTo([&] { return cellsOf(*partsOf<GridView>(book)[0], {1}); }, u"7.130"_s));
  }

  static void quickSell(QWidget& tile) { QTest::mouseClick(&buttonOf(tile, u"Quick Sell"_s), Qt::LeftButton); }
  static void doubleClickBid(QWidget& mini) {
    QTest::mouseClick(partsOf<BestPrice>(mini)[0], Qt::LeftButton);
    QTest::mouseDClick(partsOf<BestPrice>(mini)[0], Qt::LeftButton);
  }
};

}  // namespace

TEST_F(TypedCode, IsWhatAClickBesideItIsAbout) {
  knowSymbol("Symbol='00005' Exchange='HKG'");
  const struct {
    const char* what;
    WindowKind kind;
    std::function<void(QWidget&)> showFirst;
    QString typed;
    std::function<void(QWidget&)> click;
    QString shown;
    const char* filled;
  } cases[] = {
      {"tile", WindowKind::QuoteSSEView, [this](QWidget& tile) { showInTile(tile); }, u"600018"_s, quickSell,
       u"600018"_s, "ZoneA SSE 600018 S 0"},
      {"empty tile", WindowKind::QuoteSSEView, {}, u"651"_s, quickSell, u"000651"_s, "ZoneA SZSE 000651 S 0"},
      {"tile without a code", WindowKind::QuoteSSEView, {}, {}, quickSell, {}, ""},
      {"mini quote", WindowKind::MiniQuoteView, [this](QWidget& mini) { showInMiniQuote(mini); }, u"700"_s,
       doubleClickBid, u"00700"_s, "ZoneA HKG 00700 S 0"},
      {"odd lots, where a click is an order", WindowKind::OddLotEnquiryView,
       [this](QWidget& book) { showInOddLots(book); }, u"700"_s,
       [](QWidget& book) { clickCell(*partsOf<GridView>(book)[0], 0, 0); }, u"00700"_s, ""},
      {"list, whose rows have codes of their own", WindowKind::MultiQuoteView,
       [this](QWidget& list) { showInList(list); }, u"600018"_s,
       [](QWidget& list) { clickCell(*list.findChild<GridView*>(), 0, 4); }, u"600018"_s, "ZoneA SSE 600036 S 7.13"},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    app.m_commands.run(opening(c.kind));
    QWidget& window = *app.mainFrame().desktop().activeFrame()->content();
    awaitLine(window, true);
    if (c.showFirst) c.showFirst(window);
    auto& code = *window.findChild<CodeEdit*>();
    code.setFocus();
    code.selectAll();
    QTest::keyClicks(&code, c.typed);
    c.click(window);
    EXPECT_EQ(code.text(), c.shown);
    EXPECT_EQ(takeFills().join(u", ").toStdString(), c.filled);
    EXPECT_EQ(counter.orders.join(u", "), u"");
  }
}
